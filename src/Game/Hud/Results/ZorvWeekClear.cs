using System.Collections;

namespace Bopster;

/// <summary>The panel at the end of a story week: its score, and the week that opens now.</summary>
public sealed class ZorvWeekClear : Component
{
    private const float StepSeconds = 0.5f;
    private const float ScrollSeconds = 2 * StepSeconds;

    public ResultTable? txtResult;

    /// <summary>Counts up to the points of the week.</summary>
    public NumberRunning? score;
    public SceneObject? gUnlockWeek;

    /// <summary>Who waits in the next week, and the songs there.</summary>
    public Text? txtResult2;

    /// <summary>Shown when no week is left.</summary>
    public SceneObject? gStoryTold;
    public bool isInfoShown;
    public WeekProgressionUI? weekProgressionUI;

    protected override void OnEnable()
    {
        if (!isInfoShown)
        {
            StartRoutine(UpdateInfo());
        }
    }

    private static void Chime() => AudioManager2.Instance.PlaySFX("confirmMenu");

    private IEnumerator UpdateInfo()
    {
        yield return Wait.Seconds(StepSeconds);
        var level = LevelController.ins!;
        var song = level.GetCurrentSong();
        int best = Math.Max(level.weekScore, GameStatic.getHighScore(level.WeekScoreKey(level.currentWeek)));
        string[] info = [$"{song.singer} - {level.gameDifficultMode}".ToUpperInvariant()];
        string[] points = [best > level.weekScore ? StringUtils.getNumberDot(best) : "your best"];
        txtResult?.Show();
        score?.startRun(0, level.weekScore, 2 * StepSeconds, null);
        yield return Wait.Seconds(2 * StepSeconds);
        Chime();
        txtResult?.Show(info);
        yield return Wait.Seconds(StepSeconds);
        Chime();
        txtResult?.Show(info, points);
        yield return Wait.Seconds(StepSeconds);

        var next = level.GetWeekSong(song.week + 1);
        bool isWeekOpening = next.Count > 0 && song.week < level.GetMaxWeekLocal() && level.CanUnlockNextWeek();
        if (isWeekOpening)
        {
            Chime();
            txtResult2?.Content = $"<color=#FBEF73>{next[0].singer.ToUpperInvariant()}</color>\n{string.Join(" - ", next.Select(s => s.songName))}";
            gUnlockWeek?.SetActive(true);
        }
        else if (level.TellsStoryToEnd)
        {
            AudioManager2.Instance.PlaySFX("cheeringppl");
            gStoryTold?.SetActive(true);
        }

        if (weekProgressionUI.IsAlive())
        {
            weekProgressionUI.Object.SetActive(true);
            if (!level.IsTryWeek)
            {
                yield return Wait.Seconds(ScrollSeconds);
                weekProgressionUI.ScrollToCurrent(ScrollSeconds);
                yield return Wait.Seconds(ScrollSeconds);

                // A week that is sung again opens nothing.
                if (song.week >= LevelController.GetCurrentWeekUnlock())
                {
                    weekProgressionUI.PlayAnimUnlockNextWeek();
                }
            }
        }

        if (isWeekOpening)
        {
            yield return Wait.Seconds(StepSeconds);
        }

        isInfoShown = true;
    }
}
