using System.Globalization;

namespace Bopster;

/// <summary>What one of two players has sung, and how well. Units are notes, a held one for each note length of it.</summary>
public interface IBattlePlayerStats
{
    string Id { get; }

    string Name { get; }

    /// <summary>The face of the singer on this side; null when the stage has none.</summary>
    Sprite? Icon { get; }

    int MissCount { get; set; }

    /// <summary>Units hit, less one for each wrong press; it may fall below 0.</summary>
    int HitCount { get; set; }

    int PerfectCount { get; set; }

    int GoodCount { get; set; }

    int CoolCount { get; set; }

    int BadCount { get; set; }

    /// <summary>All units of the side.</summary>
    int TotalNotes { get; }

    /// <summary>All notes of the side, each once.</summary>
    int NoteCount { get; }

    int Score { get; }

    /// <summary>What a unit is worth in the balance, and a point of the score.</summary>
    float NoteScore { get; }

    float ScoreWeight { get; }

    /// <summary>Percent.</summary>
    float Accuracy { get; }

    float PerfectRate { get; }

    string Tag { get; }

    void Hit(int count, BoxState judgement);

    /// <summary>An empty lane was pressed.</summary>
    void Miss();
}

/// <inheritdoc cref="IBattlePlayerStats"/>
public sealed class BattlePlayerStats(string name, string tag, int totalNotes, int noteCount, Sprite? icon) : IBattlePlayerStats
{
    /// <summary>How much of a side's points its judgements can add.</summary>
    private const float ScoreShare = 0.25f;

    public string Id { get; } = Guid.NewGuid().ToString();

    public string Name { get; } = name;

    public string Tag { get; } = tag;

    public Sprite? Icon { get; } = icon;

    public int TotalNotes { get; } = totalNotes;

    public int NoteCount { get; } = noteCount;

    public int MissCount { get; set; }

    public int HitCount { get; set; }

    public int PerfectCount { get; set; }

    public int GoodCount { get; set; }

    public int CoolCount { get; set; }

    public int BadCount { get; set; }

    public float NoteScore { get; } = (float)GameSettings.BATTLE_SCORE_BASE / totalNotes;

    public float ScoreWeight { get; } = (float)GameSettings.BATTLE_SCORE_BASE / noteCount * ScoreShare;

    public int Score =>
        (PerfectCount * GameController.SCORE_TOUCHED_PERFECT) + (GoodCount * GameController.SCORE_TOUCHED_GOOD) + (CoolCount * GameController.SCORE_TOUCHED_COOL);

    public float Accuracy => PercentOf(HitCount, TotalNotes);

    public float PerfectRate => PercentOf(PerfectCount, NoteCount);

    public void Hit(int count, BoxState judgement)
    {
        HitCount += count;
        switch (judgement)
        {
            case BoxState.PERFECT:
                PerfectCount++;
                break;
            case BoxState.GOOD:
                GoodCount++;
                break;
            case BoxState.COOL:
                CoolCount++;
                break;
            case BoxState.BAD:
                BadCount++;
                break;
        }
    }

    public void Miss()
    {
        MissCount++;
        HitCount--;
    }

    public override string ToString() => string.Create(
        CultureInfo.InvariantCulture, $"miss: {MissCount}, hit: {HitCount}, perfect: {PerfectCount}, total notes: {TotalNotes}, note score: {NoteScore}");

    private static float PercentOf(int count, int total) => total == 0 ? 0 : Math.Clamp((float)count / total, 0, 1) * 100;
}
