namespace Bopster;

/// <summary>The commands of the developer's console.</summary>
public sealed class DebugList : Singleton<DebugList>
{
    /// <summary>Exist only for tests, and are hidden from who plays.</summary>
    public List<SceneObject> listTestObjects = [];

    public DebugConsole console = null!;

    /// <summary>From 0 on the player can't lose any more; a number below takes it back.</summary>
    public static void NotDie(int value) => GameController.notDie = value >= 0;

    public static void UnlockStoryModeWeek(int week) => StorageRegistry.Instance.GetLoadoutStore().SetStoryWeekUnlock(week);

    public static void UnlockNoteUpModeWeek(int week) => StorageRegistry.Instance.GetLoadoutStore().SetNoteUpWeekUnlock(week);

    /// <summary>The player sings the other side: at once in a song, otherwise in the next one.</summary>
    public static void SwapCharacter()
    {
        LevelController.ins!.isSwapCharacter = !LevelController.ins.isSwapCharacter;
        GameController.THIS?.mapData?.SwapCharacter();
    }

    public static void UnlockAllChallenge() => StorageRegistry.Instance.GetChallengeStore().UnlockAll();

    protected override void Start()
    {
        listTestObjects.ForEach(static o => o.SetActive(false));
        Add("kc", "Khong chet", nameof(NotDie));
        Add("uw", "Unlock Story Mode", nameof(UnlockStoryModeWeek));
        Add("un", "Unlock Note Up Mode", nameof(UnlockNoteUpModeWeek));
        Add("sc", "Swap Character", nameof(SwapCharacter));
        Add("uac", "Unlock all Challenge", nameof(UnlockAllChallenge));

        void Add(string word, string description, string method) => console.AddCommand(word, description, method, typeof(DebugList));
    }
}
