namespace Bopster;

/// <summary>Someone who answers notes. Directions are 0 to 7; 4 to 7 mean the poses of 0 to 3 once more.</summary>
public interface ISinger
{
    void Sing(int direction);

    void SingLongStart(int direction);

    void SingLongEnd(int direction);

    void MissNote(int direction);
}
