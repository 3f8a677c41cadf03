using Bopster;
using Engine;
using Engine.UI;

namespace Playtest;

/// <summary>
/// Brings the run to its song and sees when it has reached its result: either it starts the song at once, or it presses
/// the very buttons that a player would press. Without a song those lead through all menus.
/// </summary>
internal sealed partial class MenuWalker(Options options, ScriptedInput input)
{
    /// <summary>A player looks at a new screen before pressing anything; its picture is taken meanwhile.</summary>
    private const double LookSeconds = 1.6;

    /// <summary>How long a button may take to appear.</summary>
    private const double Patience = 20;

    /// <summary>How long a first scene without a song is looked at.</summary>
    private const double FirstSceneSeconds = 3;

    /// <summary>The result is told line by line; it is looked at when it begins and again when all is said.</summary>
    private const double ToldSeconds = 5;
    private const double ResultSeconds = 7;

    /// <summary>An empty scene from which a song is entered as from any menu.</summary>
    private const string Doorstep = "Doorstep";

    /// <summary>Who has lost gives up, unless the player sings on: for free, then for a card.</summary>
    private const string GiveUp = "GIVE UP";
    private const string GoOn = "SING ON";
    private const string GoOnForCard = "WATCH A CARD, SING ON";

    /// <summary>Stands only on the panel at the end of a story week.</summary>
    private const string WeekIsClear = "SAIL ON";

    /// <summary>No button but a choice: unlocks the look that is shown, or puts it in use.</summary>
    private const string Take = "(take)";

    private static readonly string[] Walk =
    [
        "Back", "Enter", "Settings", "close", "OwnSong", "Around", "Looks", "juno", Take, "RIVAL", "saffron", Take, "FRIEND", "brine", Take,
        "STAGE", "Stage", "ShowStage", Take, "NOTES", "paper", Take, "CloseLooks",
        "Story", "NextWeek", "NextWeek", "PreviousWeek", "PreviousWeek", "CloseStory", "Badges", "CloseBadges",
        "FreePlay", "Boosts", "Health", "CloseBoosts", "Boosts", "CloseBoosts", "Juno", "ALL",
    ];

    private readonly Hand hand = new(input);

    /// <summary>Each is tried in every frame until it is done.</summary>
    private readonly Queue<Func<bool>> steps = new();
    private double nextStep;
    private double waitingSince;
    private double offerSeen;
    private double breathAt = double.NaN;
    private double doneAt = double.PositiveInfinity;
    private bool hasSeenWeek;
    private string lastPress = "";
    private string lastScene = "";

    public bool IsDone => Time.RealNow >= doneAt;

    public bool HasSeenResult { get; private set; }

    /// <summary>The scene, with the panel that was opened in it.</summary>
    public string ScreenName => lastPress.Length == 0 ? lastScene : $"{lastScene}-{lastPress}";

    private bool IsToWin => options.Player == Options.Comeback;

    private bool SingsOn => IsToWin || options.Person is not null;

    private DifficultyMode Difficulty => Enum.Parse<DifficultyMode>(options.Difficulty);

    /// <summary>Before the first frame.</summary>
    public void Prepare()
    {
        if (options.FromHome || options.IsRoad)
        {
            // The very first launch goes straight to the first song; every other one through the menus.
            if (options is not { Song: Song.TutorialId, IsStory: true })
            {
                PlayerStats.SetNumberTimePlayGame(Math.Max(1, PlayerStats.GetNumberTimePlayGame()));
            }

            // The cards of the other modes wait for a week of the story, or for having been announced.
            if (options.Mode.Card?.Notice is { } notice)
            {
                var badges = StorageRegistry.Instance.GetAchievementStore();
                badges.Collect(notice);
                badges.SetTold(notice);
            }

            // A locked song has no button to play it.
            Prefs.SetInt("unlock_song_" + RecordKey, 1);
            World.Current.Scenes.Load(SceneController.SCENE_HOME);
            PlanWay();
            return;
        }

        if (options.Song is not { } song)
        {
            World.Current.Scenes.Load(SceneController.SCENE_HOME);
            doneAt = FirstSceneSeconds;
            return;
        }

        World.Current.Scenes.Register(Doorstep, scene =>
        {
            Notices.Add(scene);
            scene.Add("Controller").Add<SceneController>();
        });
        World.Current.Scenes.Load(Doorstep);
        steps.Enqueue(() => EnterFromDoorstep(song));
    }

    public void Step()
    {
        hand.Lift();
        string scene = World.Current.Scenes.Active.Name;
        if (scene != lastScene)
        {
            (lastScene, lastPress) = (scene, "");
            nextStep = Time.RealNow + LookSeconds;
        }

        if ((scene == SceneController.SCENE_GAME_RESULT || IsBattleTold) && !HasSeenResult)
        {
            SeeResult();
        }

        if (HasSeenResult && !options.IsTour)
        {
            LookAtResult();
        }

        if (GameController.THIS.IsAlive())
        {
            // A song takes its time.
            waitingSince = Time.RealNow;
        }

        if (TapOnInTalk() || TakeBreath() || FindLetter())
        {
            return;
        }

        AnswerOffer();
        if (steps.Count > 0 && Time.RealNow >= nextStep && steps.Peek()())
        {
            steps.Dequeue();
            nextStep = Time.RealNow + LookSeconds;
            waitingSince = nextStep;
        }
    }

    // Who is to win sings a lost song again.
    private void SeeResult()
    {
        if (IsToWin && DataTransaction.Instance.gameResult == GameResultType.LOSE)
        {
            SingAgain();
            return;
        }

        HasSeenResult = true;
        doneAt = options.IsTour ? doneAt : Time.RealNow + ResultSeconds;
    }

    // Whoever plays reads what is said, and taps on.
    private bool TapOnInTalk()
    {
        if (Time.RealNow < nextStep || World.Current.Scenes.Find<Dialog>() is not { } talk || Hand.Find("next-teal", talk.Object) is not { } next)
        {
            return false;
        }

        hand.Click(next);
        nextStep = Time.RealNow + LookSeconds;
        return true;
    }

    private bool TakeBreath()
    {
        if (options.Pause is not { } second || GameController.THIS is not { } game)
        {
            return false;
        }

        if (double.IsNaN(breathAt) && game.gameState == GameState.PLAYING && game.musicController.GetCurrentTimePlay() >= second)
        {
            breathAt = Time.RealNow;
            input.KeyDown(Key.Escape);
            input.KeyUp(Key.Escape);
        }
        else if (game.gameState == GameState.PAUSE && Time.RealNow >= breathAt + LookSeconds && Hand.Find(GoOn) is { } button)
        {
            breathAt = double.PositiveInfinity;
            hand.Click(button);
        }

        return !double.IsNaN(breathAt) && game.gameState == GameState.PAUSE;
    }

    // The offer to go on with a song that was lost: who sings on takes it as often as it comes.
    private void AnswerOffer()
    {
        if (Hand.Find(GiveUp) is null)
        {
            offerSeen = Time.RealNow;
        }
        else if (Time.RealNow >= offerSeen + LookSeconds && Press(!SingsOn ? GiveUp : Hand.Find(GoOn) is not null ? GoOn : GoOnForCard))
        {
            offerSeen = Time.RealNow;
        }
    }

    // The last song of a story week has a second result: that of the week.
    private void LookAtResult()
    {
        const double BeforeEnd = 0.3;
        if (Time.RealNow >= doneAt - BeforeEnd && !hasSeenWeek && LevelController.ins!.IsClearWeek() && Press("NEXT"))
        {
            hasSeenWeek = true;
            doneAt = Time.RealNow + ResultSeconds;
        }
        else if (Time.RealNow >= doneAt - ResultSeconds + ToldSeconds)
        {
            lastPress = hasSeenWeek ? "week" : "told";
        }
    }

    // A boost that comes along is told on a card with a button of its own.
    private void SingAgain()
    {
        const string Card = "boost";
        if (Hand.Find("SING") is not null && lastPress != Card)
        {
            lastPress = Card;
            nextStep = Time.RealNow + LookSeconds;
        }

        if (Time.RealNow >= nextStep && Press(lastPress == Card ? "SING" : "SING AGAIN"))
        {
            nextStep = double.PositiveInfinity;
        }
    }

    private bool EnterFromDoorstep(string id)
    {
        if (SceneController.ins is not { } doorstep)
        {
            return false;
        }

        // The game asks for the scene of the mode before it sets the mode.
        LevelController.ins!.SetGameMode(options.Mode.Mode);
        if (LevelController.ins.GetSong(id) is not { } song)
        {
            Log.Error($"The mode has no song \"{id}\".");
            doneAt = Time.RealNow;
            return true;
        }

        LevelController.ins.currentWeek = song.week;
        ChooseSinger();
        doorstep.EnterGame(song, options.Mode.Mode, Difficulty, false);
        return true;
    }

    private void PlanWay()
    {
        if (options is { Services: not null, Song: null })
        {
            PlanServices();
            return;
        }

        if (options.IsEvent)
        {
            PlanEvent();
            return;
        }

        string[] names = WayToSong();
        steps.Enqueue(() => Press("Enter"));
        if (options.Services is Answers.Well or Answers.Slowly)
        {
            Go("CloseNotice");
        }

        if (names.Length > 0)
        {
            steps.Enqueue(CloseRestoredStory);
        }

        PressAll(names);
        if (options.IsRoad)
        {
            PlanRoad();
        }
        else if (options.OwnSong is { } file)
        {
            steps.Enqueue(() => DropOnHub(file));
            steps.Enqueue(() => ChooseDifficulty(World.Current.Scenes.Find<RhythmDataConverter>()?.selectMode));
            steps.Enqueue(() => Press("Next"));
        }
        else if (options.Song is null)
        {
            PlanEndOfWalk();
        }
        else if (names.Length > 0)
        {
            PlanSong();
        }
    }

    /// <summary>The buttons from the hub on. The story's first song comes by itself, and a song of one's own is dropped on the hub.</summary>
    private string[] WayToSong() => options switch
    {
        { OwnSong: not null } or { Song: Song.TutorialId, IsStory: true } => [],
        { IsRoad: true } => [options.Mode.Name],
        { Song: null } => Walk,
        { Mode.Mode: GameMode.FreePlayShottingGame } => [options.Mode.Name, .. Pickers],
        { Mode.Card: not null } => [options.Mode.Name],
        { IsStory: true } => ["Story"],
        _ => ["FreePlay"],
    };

    private void PlanSong()
    {
        if (options.IsStory)
        {
            steps.Enqueue(() => ChooseDifficulty(World.Current.Scenes.Find<SelectMode>()));
            steps.Enqueue(() => Press("StartWeek"));
            return;
        }

        if (options.Mode.Mode == GameMode.CharacterTest)
        {
            PlanTune();
            steps.Enqueue(PlayRow);
            return;
        }

        steps.Enqueue(ShowRow);
        if (options.Mode.Mode == GameMode.FreePlayNoteUp)
        {
            steps.Enqueue(TurnNotesUp);
        }

        steps.Enqueue(PlayRow);
        if (options.Mode.Mode == GameMode.TwoBopster)
        {
            PlanBattles();
        }
    }

    // The tour sings on the way: the first row of the list, and then a whole week of the story.
    private void PlanEndOfWalk()
    {
        if (options.IsTour)
        {
            steps.Enqueue(PlayFirstRow);
            steps.Enqueue(() => Press("home"));
        }

        steps.Enqueue(() => Press("Back"));
        if (options.IsTour)
        {
            PlanBadges();
            steps.Enqueue(() => Press("Story"));
            steps.Enqueue(() => Press("StartWeek"));
            steps.Enqueue(SingWeek);
            steps.Enqueue(WatchWeekOpen);
            steps.Enqueue(() => Press(WeekIsClear));
            steps.Enqueue(LeaveNextWeek);
        }

        steps.Enqueue(End);
    }

    private bool End()
    {
        doneAt = Time.RealNow;
        return true;
    }

    private void PressAll(string[] names)
    {
        foreach (string name in names)
        {
            steps.Enqueue(() => name == Take ? TakeLook() : Press(name));
        }
    }

    // The hub opens where it was left.
    private bool CloseRestoredStory()
    {
        if (Hand.IsCovered() || World.Current.Scenes.Active.Name != SceneController.SCENE_MODE_SELECT)
        {
            return false;
        }

        return Hand.Find("CloseStory") is null || Press("CloseStory");
    }

    private bool TakeLook()
    {
        if (Hand.IsCovered())
        {
            return false;
        }

        // In an earlier run it may have been taken already.
        string? choice = Array.Find(["Unlock", "Use"], static name => Hand.Find(name) is not null);
        return choice is null || Press(choice);
    }

    private bool PlayFirstRow() =>
        Press("Play", World.Current.Scenes.Find<ListSongController>()?.scroller?.CellOf(0));

    // From result to result, until the week is cleared.
    private bool SingWeek()
    {
        if (Hand.Find(WeekIsClear) is not null)
        {
            return true;
        }

        if (Hand.Find("NEXT") is not null && Press("NEXT"))
        {
            nextStep = Time.RealNow + LookSeconds;
        }

        return false;
    }

    // The score is told line by line before the next lantern opens.
    private bool WatchWeekOpen()
    {
        const double Seconds = 7;
        if (Time.RealNow < waitingSince + Seconds)
        {
            return false;
        }

        lastPress = "opened";
        return true;
    }

    // The story goes on with the week after, or back to the hub when that was the last.
    private bool LeaveNextWeek()
    {
        if (Hand.Find("LEAVE") is not null)
        {
            Press("LEAVE");
        }
        else if (Hand.Find("pause") is not null)
        {
            Press("pause");
        }
        else if (!Hand.IsCovered() && World.Current.Scenes.Active.Name == SceneController.SCENE_MODE_SELECT)
        {
            return true;
        }

        nextStep = Time.RealNow + LookSeconds;
        return false;
    }

    private bool DropOnHub(string file)
    {
        if (Hand.IsCovered() || World.Current.Scenes.Active.Name != SceneController.SCENE_MODE_SELECT)
        {
            return false;
        }

        input.Drop(file);
        return true;
    }

    // A row that can't be seen has no cell: the list is brought there first.
    private bool ShowRow()
    {
        if (Hand.IsCovered() || World.Current.Scenes.Find<ListSongController>() is not { } list)
        {
            return false;
        }

        // Locked hard notes would ask a question first.
        LevelController.ins!.SetSongUnlockHardMode(options.Mode.Mode, options.Song!);
        list.scroller!.JumpTo(list.listSongs.FindIndex(s => s.id == options.Song));
        return true;
    }

    private bool PlayRow()
    {
        var row = World.Current.Scenes.FindAll<SongUI>().Find(c => c.songID == options.Song);
        return ChooseDifficulty(row?.selectMode) && Press("Play", row?.Object);
    }

    private bool ChooseDifficulty(SelectMode? selector)
    {
        if (selector is null || selector.currentDifficultMode == Difficulty)
        {
            return true;
        }

        // It changes when the button is let go.
        if (Press("NextMode", selector.Object))
        {
            nextStep = Time.RealNow + LookSeconds;
        }

        return false;
    }

    /// <summary>Presses a button as soon as it can be pressed. One that never comes is an error and the end.</summary>
    private bool Press(string name, SceneObject? within = null)
    {
        if (!Hand.IsCovered() && Hand.Find(name, within) is { } button)
        {
            hand.Click(button);
            lastPress = name;
            return true;
        }

        if (Time.RealNow - waitingSince > Patience)
        {
            Log.Error($"There is no button \"{name}\" in {ScreenName}.");
            doneAt = Time.RealNow;
        }

        return false;
    }
}
