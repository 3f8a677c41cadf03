namespace Bopster;

/// <summary>
/// Shows with the hand how a note is hit, from the first one that comes until the player has hit one. Who opens the game again sees it
/// anew.
/// </summary>
public abstract class FirstNoteHint : Component
{
    private static readonly PerRun<HashSet<Type>> Learnt = new(static () => []);

    protected HintHand Hand { get; private set; } = null!;

    protected static GameController Play => GameController.THIS!;

    protected override void OnWake()
    {
        Hand = Resources.Load<Template>(HintHand.Name)!.Create<HintHand>(Object);
        Hand.IsShown = false;
    }

    protected override void Start() => Play.onTouchBox += note =>
    {
        if (note is { isOpponent: false })
        {
            Learnt.Value.Add(GetType());
        }
    };

    // The last note stays shown while the hand goes.
    protected override void Update()
    {
        var next = Play.isPlaying() && !Learnt.Value.Contains(GetType()) ? FindNext() : null;
        Hand.IsShown = next is not null;
        if (next is not null)
        {
            Show(next);
        }
    }

    /// <summary>Moves the hand as the player's should move for a note that comes.</summary>
    protected abstract void Show(BoxBase note);

    private static BoxBase? FindNext()
    {
        BoxBase? next = null;
        foreach (var note in Play.Notes)
        {
            if (note is { isTouched: false, isShowNote: true } && Play.IsForTouch(note) && note.IsMustTouch()
                && Play.PassedLine(note) < GameSettings.HIT_LINE_TOLERANCE && (next is null || note.noteStartTime < next.noteStartTime))
            {
                next = note;
            }
        }

        return next;
    }
}
