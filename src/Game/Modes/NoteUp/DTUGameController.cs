namespace Bopster;

/// <summary>The same songs with notes that rise, to a line at the top of the picture. The lanes are pressed where they always are.</summary>
public class DTUGameController : GameController
{
    public DTUGameController() => isNoteDownToUp = true;

    public override Transform GetPerfectArea(bool isUpward) => tTapArea2!;

    public override void InitPerfectArea() => perfectArea = tTapArea2;
}
