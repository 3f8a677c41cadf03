namespace Bopster;

/// <summary>
/// Teaches the first story song while it is played: it stops the play at the moments worth a word, points at the lane,
/// and lets the play go on when the player has hit the late note, or has had the time to read the lesson.
/// </summary>
public sealed class TutorialController : Component
{
    /// <summary>Draws the note that a lesson is about above everything else.</summary>
    private const int TaughtNoteOrder = 200;

    /// <summary>A note is late when it has passed the line by this share of the hit window.</summary>
    private const float LateShare = 0.5f;

    /// <summary>A ribbon that is new waits a little before the line, in world units, so that no tap spoils it.</summary>
    private const float TapAhead = 0.3f;

    /// <summary>Who has held a ribbon for this share of its length knows what it is.</summary>
    private const float HeldShare = 0.7f;

    /// <summary>After a hit the hand is there for so long.</summary>
    private const float LeaveSeconds = 0.2f;

    /// <summary>Reading takes so many seconds a letter, and some to look up and back.</summary>
    private const float SecondsPerLetter = 0.07f;
    private const float LookSeconds = 1.2f;

    /// <summary>The hand or the warning on show.</summary>
    public SceneObject? pointer;
    public bool opponentNoteShown;
    public bool longNoteShown;
    public bool wrongTapShown;

    private GameController? game;
    private BoxBase? ribbon;
    private Dialog? lesson;
    private Action<bool>? markTold;
    private int line;
    private float lineSeconds;

    private bool IsTelling => lesson is { IsDestroyed: false, Object.IsActive: true };

    /// <summary>The song is about to start over. A lesson that was not read to its end will be told again.</summary>
    public void BreakOff()
    {
        if (IsTelling)
        {
            markTold?.Invoke(false);
            lesson!.Close();
        }

        ribbon = null;
        GoOn();
    }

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
        if (game is not { } play)
        {
            return;
        }

        // One way out at a time: a talk before the song and a lesson have their own.
        play.gameUI.gButtonSkipTutorial?.SetActive(!IsTelling && play.gameUI.gButtonSkip is not { ActiveSelf: true });
        if (IsTelling && !play.IsPauseOpen)
        {
            ReadOn(lesson!);
        }

        if (ribbon is { isTouchEnded: true } sung)
        {
            longNoteShown |= sung.heldLength >= sung.sizeY * HeldShare;
            ribbon = null;
            if (play.isPlaying())
            {
                GoOn();
            }
        }

        KeepOnLine(play);

        // One freeze at a time: what else is due is found again when the play goes on.
        if (play.isPlaying() && !HelpWithNote(play, play.boxSquarePool) && !HelpWithNote(play, play.boxSquareLongPool))
        {
            TeachOpponentNote(play);
        }
    }

    // A lesson goes on by itself, or the song would wait for nothing, but never before it can have been read.
    private void ReadOn(Dialog told)
    {
        if (line != told.lineIndex)
        {
            (line, lineSeconds) = (told.lineIndex, 0);
        }

        lineSeconds += Time.FrameSeconds;
        if (lineSeconds > LookSeconds + ((told.dialogText?.CharacterCount ?? 0) * SecondsPerLetter))
        {
            told.Skip();
        }
    }

    private float WaitingPlace(BoxBase note) =>
        note.IsLongNote() && !longNoteShown ? -TapAhead : GameSettings.HIT_LINE_TOLERANCE * LateShare;

    // Where the song may stop for a note, one has to see it where one presses.
    private static void KeepOnLine(GameController play)
    {
        foreach (var note in play.Notes)
        {
            bool isAwaited = !note.isOpponent && note.IsMustTouch() && !note.isTriggerMissed;
            note.DrawBack(isAwaited ? Math.Max(0, play.PassedLine(note)) : 0);
        }
    }

    // With a note that is late, and with every ribbon until one was held: there the song waits before a tap can spoil it.
    private bool HelpWithNote(GameController play, SpawnPool notes)
    {
        foreach (var used in notes.usedObjects)
        {
            if (used.Live()?.Get<BoxBase>() is { isTouched: false, isOpponent: false } note
                && play.IsBoxOverLine(note, WaitingPlace(note))
                && IsInReach(play, note))
            {
                PointAt(play, note);
                return true;
            }
        }

        return false;
    }

    // Over a note that the player is about to sing as well, so that what it says comes true at once.
    private void TeachOpponentNote(GameController play)
    {
        if (opponentNoteShown || GameSettings.SHOW_OPPONENT_NOTES_IN_TUTORIAL < 1)
        {
            return;
        }

        foreach (var used in play.boxSquarePool.usedObjects)
        {
            if (used.Live()?.Get<BoxBase>() is { isOpponent: true, isShowNote: true } note && play.IsBoxTouchLine(note) && IsRepeated(play, note))
            {
                Freeze(play, "tutorial-warning", note.Transform.Position.X);
                var icon = note.icon!;
                int order = icon.SortingOrder;
                icon.SortingOrder = TaughtNoteOrder;
                Tell("", told => opponentNoteShown = told, () => icon.SortingOrder = order);
                return;
            }
        }
    }

    private static bool IsRepeated(GameController play, BoxBase note)
    {
        foreach (var used in play.boxSquarePool.usedObjects)
        {
            if (used.Live()?.Get<BoxBase>() is { isOpponent: false, isTouched: false } own && own.lane == note.lane && own.noteStartTime > note.noteStartTime)
            {
                return true;
            }
        }

        return false;
    }

    // The hand invites to a press, which must be neither too early nor too late.
    private static bool IsInReach(GameController play, BoxBase note) =>
        play.getBoxTouched(note.Transform.Position, isHold: false, includeTouched: false).Contains(note);

    private void OnTouchBox(BoxBase? note)
    {
        if (note is { isOpponent: false })
        {
            // Who has found the lanes can look at the other singer's notes as well.
            GameSettings.SHOW_OPPONENT_NOTES_IN_TUTORIAL = 1;
        }

        bool isRibbon = note is { isOpponent: false } && note.IsLongNote();
        ribbon = isRibbon ? note : ribbon;
        if (game is not { gameState: GameState.PAUSE_TUTORIAL } || IsTelling)
        {
            return;
        }

        if (isRibbon)
        {
            // The hand stays down as long as the player's has to.
            game.ResumeTutorial();
            pointer?.Get<HintHand>()?.Move = HandMove.Press;
        }
        else
        {
            GoOn();
        }
    }

    private void OnMissOrWrongTap(BoxBase? note)
    {
        if (game is { gameState: GameState.PLAYING } && !wrongTapShown)
        {
            Freeze(game, "tutorial-warning", 0);
            Tell("tutorial-wrong-tap", told => wrongTapShown = told);
        }
    }

    // The hand covers the lane's own key cap.
    private void PointAt(GameController play, BoxBase note)
    {
        const float AboveHand = 0.98f, KeyScale = 1.3f, AboveKey = 0.42f;
        Freeze(play, HintHand.Name, note.Transform.Position.X);
        if (pointer?.Get<HintHand>() is { } hand)
        {
            hand.PointAt(pointer.Transform.Position, note.lane);
            hand.Move = note.IsLongNote() ? HandMove.Hold : HandMove.Tap;
            var key = LaneKeyCaps.Hang(pointer, LaneKeys.Letters[note.lane], new(0, AboveHand), TaughtNoteOrder + 1);
            key.Transform.LocalScale = new(KeyScale);
            if (note.IsLongNote())
            {
                Ui.Text(key.AddCanvas("word", new(0, AboveKey), TaughtNoteOrder + 2), "HOLD", 26, Palette.Paper).Outlined(4).Heavy();
            }
        }
    }

    private void Freeze(GameController play, string pointerTemplate, float x)
    {
        play.PauseTutorial();
        pointer.Live()?.Destroy();
        pointer = Resources.Load<Template>(pointerTemplate)?.Create();
        pointer?.Transform.Position = new(x, play.tTapArea?.Position.Y ?? 0, 0);
    }

    /// <summary>Opens a lesson, for which the song waits; without a text id the box brings its own.</summary>
    /// <param name="mark">Keeps in mind whether it was told.</param>
    private void Tell(string textId, Action<bool> mark, Action? onEnd = null)
    {
        void End()
        {
            onEnd?.Invoke();
            GoOn();
        }

        markTold = mark;
        mark(true);
        lesson = Resources.Load<Template>("tutorial-opponent-note")?.Create().Get<Dialog>();
        if (lesson is null)
        {
            End();
            return;
        }

        if (textId.Length > 0)
        {
            lesson.dialogTextId = textId;
        }

        line = -1;
        lesson.Load("", End);
    }

    private void GoOn()
    {
        game?.ResumeTutorial();
        if (pointer.Live()?.Get<HintHand>() is { } hand)
        {
            hand.IsShown = false;
            hand.Object.Find("key")?.Destroy();
            Tween.Call(LeaveSeconds, hand.Object.Destroy).On(hand.Object);
        }
        else
        {
            pointer.Live()?.Destroy();
        }

        pointer = null;
    }
}
