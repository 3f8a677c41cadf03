using System.Collections;
using System.Globalization;

namespace Bopster;

/// <summary>Tells how a battle went, step by step and each with a click: who has won, then one player, then the other.</summary>
public sealed class TwoBopsterGameResult : Component
{
    /// <summary>Seconds under the loading picture until the song begins again.</summary>
    private const float ReplaySeconds = 1;

    private const float RibbonSeconds = 0.3f;

    private static readonly Color Beaten = new(0.5f, 0.5f, 0.5f);

    public SceneObject firstPlayerContainer = null!;
    public SceneObject secondPlayerContainer = null!;
    public SceneObject buttonContainer = null!;
    public ResultTable firstPlayerGameInformation = null!;
    public ResultTable secondPlayerGameInformation = null!;
    public Image firstPlayerIcon = null!;
    public Image secondPlayerIcon = null!;

    /// <summary>Each waits over the face of its player.</summary>
    public SceneObject firstPlayerCrown = null!;
    public SceneObject secondPlayerCrown = null!;

    /// <summary>The outcome, on a ribbon in the winner's colour.</summary>
    public Text gameResult = null!;
    public Image ribbon = null!;
    public SceneObject btnReplay = null!;
    public SceneObject btnUnlockAndReplay = null!;
    public Text txtNumAdsRemain = null!;

    /// <summary>Seconds between two steps.</summary>
    public float animTime = 0.5f;

    /// <summary>Lets the stage show it as well.</summary>
    public Action<IBattleMatch>? onShow;

    public void Show(IBattleMatch match)
    {
        Log.Info("FIRST PLAYER RESULT: " + match.FirstPlayer);
        Log.Info("SECOND PLAYER RESULT: " + match.SecondPlayer);
        var song = LevelController.ins!.GetCurrentSong();
        bool isOpen = SongUnlock.IsOpen(song);
        btnReplay.SetActive(isOpen);
        btnUnlockAndReplay.SetActive(!isOpen);
        SongUnlock.ShowRemaining(song, txtNumAdsRemain);
        Object.SetActive(true);
        onShow?.Invoke(match);
        if (match.Result != BattleResult.Draw)
        {
            AudioManager2.Instance.PlaySFX("cheeringppl");
        }

        StartRoutine(RevealResult(match));
    }

    public void OnClickBtnReplay()
    {
        var play = (TwoBopsterGameController)GameController.THIS!;
        play.delayLoadingTime = ReplaySeconds;
        play.OnReplayButtonClicked();
    }

    /// <summary>Every card seen to its end lets the players sing once more, also while others are missing.</summary>
    public void OnClickBtnUnlockAndReplay() => SongUnlock.Watch(LevelController.ins!.GetCurrentSong(), OnClickBtnReplay);

    private IEnumerator RevealResult(IBattleMatch match)
    {
        var (first, second, result, health) = (match.FirstPlayer, match.SecondPlayer, match.Result, match.GetBalance());
        var winner = result switch
        {
            BattleResult.FirstPlayerWin => first,
            BattleResult.SecondPlayerWin => second,
            _ => null,
        };
        gameResult.Content = winner is null ? "Draw" : "Win: " + winner.Name;
        ribbon.Sprite = Resources.Sprite("battle/ribbon-" + (winner is null ? "draw" : winner.Tag == "P1" ? "first" : "second"));
        Reveal(ribbon.Object);
        var rolledOut = ribbon.Transform.LocalScale;
        ribbon.Transform.LocalScale = rolledOut with { X = 0 };
        ribbon.Transform.ScaleTo(rolledOut, RibbonSeconds).With(Ease.OutBack);
        yield return Wait.Seconds(animTime);

        Tell(first, health, winner, firstPlayerGameInformation, firstPlayerIcon, firstPlayerCrown);
        Reveal(firstPlayerContainer);
        yield return Wait.Seconds(animTime);

        Tell(second, 1 - health, winner, secondPlayerGameInformation, secondPlayerIcon, secondPlayerCrown);
        Reveal(secondPlayerContainer);
        yield return Wait.Seconds(animTime);
        Reveal(buttonContainer);
    }

    private static void Reveal(SceneObject part)
    {
        part.SetActive(true);
        AudioManager2.Instance.PlaySFX("clickText");
    }

    private static void Tell(IBattlePlayerStats player, float health, IBattlePlayerStats? winner, ResultTable information, Image icon, SceneObject crown)
    {
        icon.Sprite = player.Icon;
        icon.Enabled = icon.Sprite is not null;
        icon.Color = winner is null || winner == player ? Color.White : Beaten;
        ImageUtils.FitHeightToSprite(icon);
        crown.SetActive(winner == player);
        information.Show([Written(health * 100), Written(player.Accuracy), Written(player.PerfectRate)]);

        static string Written(float value) => value.ToString("F2", CultureInfo.InvariantCulture) + "%";
    }
}
