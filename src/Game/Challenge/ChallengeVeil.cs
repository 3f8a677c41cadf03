namespace Bopster;

/// <summary>
/// Lies over a play whose result is known: nothing can be pressed any more. When a condition was broken it also gets dark, and the
/// slate with the conditions comes forward and shows which one it was.
/// </summary>
public sealed class ChallengeVeil : Component
{
    private const float Dusk = 0.8f;
    private const float DuskAfter = 0.1f;
    private const float DuskSeconds = 0.2f;
    private const float SlateScale = 1.25f;
    private const float SlateSeconds = 0.12f;
    private const float ShakeDegrees = 3;
    private const float ShakeSeconds = 0.07f;
    private const int Shakes = 3;

    public Image dusk = null!;
    public Canvas slateCanvas = null!;
    public Transform slate = null!;

    /// <summary>Stands over the line that was broken, with the mark at its end.</summary>
    public SceneObject mark = null!;

    /// <summary>From one line of the slate to the next.</summary>
    public float lineHeight;

    /// <summary>Above everything that a play shows.</summary>
    public int slateOrder;

    public void Cover() => Object.SetActive(true);

    public void ShowBroken(MatchRecorder matchRecorder)
    {
        dusk.FadeTo(Dusk, DuskSeconds).After(DuskAfter);
        slateCanvas.SortingOrder = slateOrder;
        slate.ScaleTo(SlateScale, SlateSeconds);
        var shake = Tween.Sequence();
        for (int i = 0; i < Shakes * 2; i++)
        {
            shake.Append(slate.TurnTo(new Vector3(0, 0, i % 2 == 0 ? ShakeDegrees : -ShakeDegrees), ShakeSeconds));
        }

        shake.Append(slate.TurnTo(new Vector3(0, 0, ShakeDegrees), ShakeSeconds));
        int line = BaseChallenge.PlayingChallengeAchievement?.GetCheckerFilters().TakeWhile(checker => !checker.IsBroke(matchRecorder)).Count() ?? 0;
        mark.Rect().AnchoredPosition -= new Vector2(0, line * lineHeight);
        mark.SetActive(true);
    }
}
