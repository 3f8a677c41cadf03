namespace Bopster;

public enum BattleResult
{
    Draw = 0,
    FirstPlayerWin = 1,
    SecondPlayerWin = 2,
}

/// <summary>A song that two people sing against each other. The first player is the one on the side of the stage's own player.</summary>
public interface IBattleMatch
{
    IBattlePlayerStats FirstPlayer { get; }

    IBattlePlayerStats SecondPlayer { get; }

    /// <summary>The outcome that was worked out last; a draw until then.</summary>
    BattleResult Result { get; }

    /// <summary>The first player's share, from 0 to 1 with two decimals.</summary>
    float GetBalance();

    BattleResult ComputeResult();

    void FirstPlayerHit(int count, BoxState judgement);

    void FirstPlayerMiss();

    void SecondPlayerHit(int count, BoxState judgement);

    void SecondPlayerMiss();
}

/// <inheritdoc cref="IBattleMatch"/>
public sealed class BattleMatch(IBattlePlayerStats firstPlayer, IBattlePlayerStats secondPlayer) : IBattleMatch
{
    private const float Even = 0.5f;

    public IBattlePlayerStats FirstPlayer { get; } = firstPlayer;

    public IBattlePlayerStats SecondPlayer { get; } = secondPlayer;

    public BattleResult Result { get; private set; }

    /// <summary>
    /// Both begin with the same points. What one hits is taken from the other, and judgements add to the player's own part alone.
    /// </summary>
    public float GetBalance()
    {
        if (FirstPlayer.TotalNotes == 0 || SecondPlayer.TotalNotes == 0)
        {
            return Even;
        }

        float start = GameSettings.BATTLE_BALANCE_BIAS;
        float firstHits = FirstPlayer.NoteScore * FirstPlayer.HitCount;
        float secondHits = SecondPlayer.NoteScore * SecondPlayer.HitCount;
        float first = firstHits + start - secondHits;
        float second = secondHits + start - firstHits;
        float firstBonus = FirstPlayer.ScoreWeight * FirstPlayer.Score;
        float secondBonus = SecondPlayer.ScoreWeight * SecondPlayer.Score;
        float share = (first + firstBonus) / (first + second + firstBonus + secondBonus);
        return (float)Round(Math.Clamp(share, 0, 1));
    }

    public BattleResult ComputeResult() => Result = GetBalance() switch
    {
        Even => BattleResult.Draw,
        < Even => BattleResult.SecondPlayerWin,
        _ => BattleResult.FirstPlayerWin,
    };

    public void FirstPlayerHit(int count, BoxState judgement) => FirstPlayer.Hit(count, judgement);

    public void FirstPlayerMiss() => FirstPlayer.Miss();

    public void SecondPlayerHit(int count, BoxState judgement) => SecondPlayer.Hit(count, judgement);

    public void SecondPlayerMiss() => SecondPlayer.Miss();

    /// <summary>To two decimals; halves go to the even one.</summary>
    public static double Round(float share) => Math.Round((double)share * 100) / 100;
}
