using System.Globalization;

namespace Bopster;

/// <content>How well a note was hit, what it is worth, and what a miss costs.</content>
public partial class GameController
{
    /// <summary>Where new judgement texts stand, and how large.</summary>
    private static readonly Vector3 JudgementTextPlace = new(0, -2, 0);
    private const float JudgementTextScale = 1.3f;

    /// <summary>So much lower, as long as the letters of the keys are there to be learnt. In a wide window they stand below those anyway.</summary>
    private static readonly Vector3 BelowKeys = new(0, -0.24f, 0);
    private const int LowestTextOrder = 120;
    private const int TextOrders = 60;

    /// <summary>For words that stand where notes pass.</summary>
    protected const int OrderBehindNotes = 97;

    public int hitStreak;
    public int passedBoxCount;

    /// <summary>The player's notes that finished their way.</summary>
    public int countedPassCount;
    public bool isOpNoteSameWithPlayer;

    /// <summary>The judgement text of stages without their own.</summary>
    public Template? defaultTextScoreBonusEffect;
    public SpawnPool textTouchEffPool = new();
    public int textEffectOrder = LowestTextOrder;

    /// <summary>Items that help the player in this play; set by who brings them.</summary>
    public ILuckyItems? luckyItems;

    // The record counts; these are its figures under the names that everybody asks the play for.
    public int score { get => MatchRecorder.Score; set => MatchRecorder.Score = value; }

    public int perfectCount { get => MatchRecorder.PerfectCount; set => MatchRecorder.PerfectCount = value; }

    public int goodCount { get => MatchRecorder.GoodCount; set => MatchRecorder.GoodCount = value; }

    public int coolCount { get => MatchRecorder.CoolCount; set => MatchRecorder.CoolCount = value; }

    public int badCount { get => MatchRecorder.BadCount; set => MatchRecorder.BadCount = value; }

    public int missCount { get => MatchRecorder.MissCount; set => MatchRecorder.MissCount = value; }

    /// <summary>Newer words lie on older ones, and however many there were, all of them lie under the display and its panels.</summary>
    protected virtual int WordsOrder => LowestTextOrder + (textEffectOrder % TextOrders);

    /// <summary>The judgement by a note's distance from the perfect line.</summary>
    public virtual BoxState GetBoxTouchState(BoxBase box)
    {
        float distance = MathF.Abs(PassedLine(box));
        float window = GetJudgeWindow();
        return distance <= JUDGE_RATIO_PERFECT * window ? BoxState.PERFECT
            : distance <= JUDGE_RATIO_GOOD * window ? BoxState.GOOD
            : distance <= JUDGE_RATIO_COOL * window ? BoxState.COOL
            : BoxState.BAD;
    }

    /// <summary>Judges a hit, counts it and shows it with its offset in milliseconds: positive is late.</summary>
    public virtual BoxState PlayBoxTouchedEffectText(BoxBase box)
    {
        // While a lesson holds the song, a note's distance says nothing about the player's timing.
        bool isLesson = gameState == GameState.PAUSE_TUTORIAL;
        var state = isLesson ? BoxState.PERFECT : GetBoxTouchState(box);
        Count(state);
        float late = musicController.GetCurrentTimePlay() - touchAge - (box.noteStartTime + ArrivalDelay);
        ShowJudgement(state, isLesson ? "" : string.Create(CultureInfo.InvariantCulture, $"{(int)(late * 100000) / 100f}ms"));
        return state;
    }

    public void PlayBoxTouchedEffectTextByState(BoxState state)
    {
        Count(state);
        ShowJudgement(state, "");
    }

    /// <summary>A judgement text that is free.</summary>
    public virtual TextScoreBonusEffect GetTextScoreEffect()
    {
        if (textTouchEffPool.Get()?.Get<TextScoreBonusEffect>() is { } free)
        {
            return free;
        }

        var made = mapData.textScoreBonusEffect!.Create(worldGame);
        made.Transform.LocalScale = new(JudgementTextScale);
        textTouchEffPool.AddUsed(made);
        var text = made.Get<TextScoreBonusEffect>()!;
        text.SetPool(textTouchEffPool);
        return text;
    }

    /// <summary>What the judgement adds to a note's points. A perfect hit is worth more in a long streak.</summary>
    public int GetScoreTouchedBonus(BoxState state) => state switch
    {
        BoxState.PERFECT => hitStreak + SCORE_TOUCHED_PERFECT - 1,
        BoxState.GOOD => SCORE_TOUCHED_GOOD,
        BoxState.COOL => SCORE_TOUCHED_COOL,
        _ => 0,
    };

    public void AddScore(int points) =>
        updateScore(score + (luckyItems is null ? points : (int)(points * luckyItems.GetScoreBoost())));

    public virtual void updateScore(int total)
    {
        score = total;
        gameUI.UpdateScoreInfo();
    }

    /// <summary>A note was missed, or an empty lane pressed.</summary>
    public virtual void MissNote(int lane, int damage)
    {
        DecreaseHP(damage);
        mapData.myPlayer.Live()?.MissNote(lane);
        lanes.PutOut(lane);
        musicController.musicPlayer.SetVolume(isVoice: true, 0);
        missCount++;
        gameUI.UpdateScoreInfo();
        hitStreak = 0;
        onMissOrWrongTapBox?.Invoke(null);
    }

    /// <summary>The battle of two: a note that nobody pressed.</summary>
    public virtual void HandleMissNote(BoxBase box)
    {
    }

    /// <summary>A note has finished its way; the player's own count for the result.</summary>
    public void countBoxPass(bool isCounted)
    {
        passedBoxCount++;
        if (isCounted)
        {
            countedPassCount++;
        }
    }

    /// <summary>What a hit does to the player's health: the player's own gives some, the opponent's may take some.</summary>
    public virtual void HandleTouchSuccessNote(BoxBase box)
    {
        if (!box.isOpponent)
        {
            healthBar.Increase(1);
        }
        else if (mapData.enemyDamage > 0)
        {
            healthBar.Decrease(mapData.enemyDamage * bfDamageReceivedRatio, mapData.minHPRemainWhenEnemyDamage);
        }
    }

    public virtual bool IsOpNoteSameWithPlayer() => isOpNoteSameWithPlayer;

    public virtual void OnTouchedBox(BoxBase? box)
    {
        if (box.IsAlive())
        {
            onTouchBox?.Invoke(box);
        }
    }

    private void Count(BoxState state)
    {
        switch (state)
        {
            case BoxState.PERFECT:
                perfectCount++;
                break;
            case BoxState.GOOD:
                goodCount++;
                break;
            case BoxState.COOL:
                coolCount++;
                break;
            default:
                badCount++;
                break;
        }

        hitStreak++;
    }

    private void ShowJudgement(BoxState state, string offset)
    {
        textEffectOrder++;
        if (mapData.textScoreBonusEffect is null)
        {
            return;
        }

        foreach (var older in textTouchEffPool.usedObjects)
        {
            older.Get<TextScoreBonusEffect>()?.GiveWay();
        }

        var words = GetTextScoreEffect();
        words.Transform.Position = !PlayLayout.IsWide && Get<LaneKeyCaps>() is { AreBelowLanes: true } ? JudgementTextPlace + BelowKeys : JudgementTextPlace;
        words.PlayEffectByState(state, hitStreak.ToString(CultureInfo.InvariantCulture), offset, WordsOrder);
    }
}
