namespace Bopster;

/// <summary>
/// Teaches the first story song while it is played: it stops the play at the moments worth a word, points at the lane,
/// and lets the play go on when the player has hit the note or read the lesson.
/// </summary>
public sealed class TutorialController : Component
{
    /// <summary>Draws the note that a lesson is about above everything else.</summary>
    private const int TaughtNoteOrder = 200;

    /// <summary>A note is late when it has passed the line by this share of the hit window.</summary>
    private const float LateShare = 0.5f;

    /// <summary>The hand or the warning on show.</summary>
    public SceneObject? pointer;
    public bool opponentNoteShown;
    public bool longNoteShown;
    public bool wrongTapShown;

    private GameController? game;
    private Dialog? lesson;

    protected override void Start()
    {
        game = GameController.THIS ?? Get<GameController>();
        if (game is not null)
        {
            game.onTouchBox += OnTouchBox;
            game.onMissOrWrongTapBox += OnMissOrWrongTap;
        }

        Object.GetOrAdd<LaneKeyCaps>();
        GameSettings.SHOW_OPPONENT_NOTES_IN_TUTORIAL = 0;
    }

    protected override void Update()
    {
        // One freeze at a time: what else is due is found again when the play goes on.
        if (game is { gameState: GameState.PLAYING } && !TeachShortNote(game))
        {
            TeachLongNote(game);
        }
    }

    private bool TeachShortNote(GameController play)
    {
        foreach (var used in play.boxSquarePool.usedObjects)
        {
            if (used.Live()?.Get<BoxBase>() is not { } note)
            {
                continue;
            }

            if (!note.isTouched && !note.isOpponent && play.IsBoxOverLine(note, GameSettings.HIT_LINE_TOLERANCE * LateShare)
                && IsInReach(play, note))
            {
                PointAt(play, note);
                return true;
            }

            if (!opponentNoteShown && GameSettings.SHOW_OPPONENT_NOTES_IN_TUTORIAL >= 1
                && note is { isOpponent: true, isShowNote: true } && play.IsBoxTouchLine(note))
            {
                opponentNoteShown = true;
                Freeze(play, "tutorial-warning", note.Transform.Position.X);
                var icon = note.icon!;
                int order = icon.SortingOrder;
                icon.SortingOrder = TaughtNoteOrder;
                Tell("", () => icon.SortingOrder = order);
                return true;
            }
        }

        return false;
    }

    private void TeachLongNote(GameController play)
    {
        if (longNoteShown)
        {
            return;
        }

        foreach (var used in play.boxSquareLongPool.usedObjects)
        {
            if (used.Live()?.Get<BoxBase>() is { isTouched: false, isOpponent: false } note && play.IsBoxTouchLine(note)
                && IsInReach(play, note))
            {
                longNoteShown = true;
                PointAt(play, note);
                Tell("tutorial-long-note", null, waits: true);
                return;
            }
        }
    }

    // The hand invites to a press, which must be neither too early nor too late.
    private static bool IsInReach(GameController play, BoxBase note) =>
        play.getBoxTouched(note.Transform.Position, isHold: false, includeTouched: false).Contains(note);

    private void OnTouchBox(BoxBase? note)
    {
        if (game is { gameState: GameState.PAUSE_TUTORIAL })
        {
            GoOn();
            lesson.Live()?.RunOn();
            GameSettings.SHOW_OPPONENT_NOTES_IN_TUTORIAL = 1;
        }
    }

    private void OnMissOrWrongTap(BoxBase? note)
    {
        if (game is { gameState: GameState.PLAYING } && !wrongTapShown)
        {
            wrongTapShown = true;
            Freeze(game, "tutorial-warning", 0);
            Tell("tutorial-wrong-tap", null);
        }
    }

    // The hand covers the lane's own key cap.
    private void PointAt(GameController play, BoxBase note)
    {
        const float AboveHand = 1.05f, KeyScale = 1.6f;
        Freeze(play, "tutorial-hand", note.Transform.Position.X);
        if (pointer is not null)
        {
            LaneKeyCaps.Hang(pointer, note.lane, AboveHand, TaughtNoteOrder + 1).Transform.LocalScale = new(KeyScale);
        }
    }

    private void Freeze(GameController play, string pointerTemplate, float x)
    {
        play.PauseTutorial();
        pointer.Live()?.Destroy();
        pointer = Resources.Load<Template>(pointerTemplate)?.Create();
        pointer?.Transform.Position = new(x, play.tTapArea?.Position.Y ?? 0, 0);
    }

    /// <summary>Opens a lesson; without a text id the box brings its own.</summary>
    /// <param name="waits">It asks for a press. Others go on by themselves when they are read, or the song would wait for nothing.</param>
    private void Tell(string textId, Action? onEnd, bool waits = false)
    {
        var own = pointer;
        void End()
        {
            onEnd?.Invoke();

            // A hit may have let the play go on while the lesson was still open, and another freeze may have begun.
            if (pointer == own)
            {
                GoOn();
            }
        }

        // One lesson at a time: the new one takes the place of one that is still open.
        lesson.Live()?.Close();
        lesson = Resources.Load<Template>("tutorial-opponent-note")?.Create().Get<Dialog>();
        if (lesson is null)
        {
            End();
            return;
        }

        lesson.autoRun = !waits;
        if (textId.Length > 0)
        {
            lesson.dialogTextId = textId;
        }

        lesson.Load("", End);
    }

    private void GoOn()
    {
        game?.ResumeTutorial();
        pointer.Live()?.Destroy();
        pointer = null;
    }
}
