namespace Bopster;

/// <summary>
/// Describes a stage, on the root of the stage's objects: its singers by side, what is played at the start and the end, its
/// notes and lanes, its sound, and how much health a play has and loses on it.
/// </summary>
public sealed partial class MapData : Component
{
    public Character? myPlayer;
    public Character? opPlayer;

    /// <summary>The companion in the background.</summary>
    public Character? girlFriendPlayer;

    /// <summary>Further singers of each side; notes with a tag find them by it.</summary>
    public List<Character> myPlayers = [];
    public List<Character> opPlayers = [];
    public List<Character> girlFriendPlayers = [];

    /// <summary>The stage's own judgement pop-up, with a <see cref="TextScoreBonusEffect"/> on its root.</summary>
    public Template? textScoreBonusEffect;

    public List<SceneObject> listStartAnimation = [];
    public List<SceneObject> listEndAnimation = [];
    public List<SceneObject> listLoseAnimation = [];

    /// <summary>Objects of the stage that hear the beat.</summary>
    public List<SceneObject> listTick = [];

    /// <summary>The lane buttons on the hit line.</summary>
    public Template? tapArea;
    public Template? perfectArea;
    public Template? shortNote;
    public Template? longNote;

    /// <summary>Shown where a note is hit, unless the note brings its own.</summary>
    public Template? tapEffect;

    /// <summary>Played with the start animations.</summary>
    public AudioClip? backgroundMusicStart;

    /// <summary>Played with the animations of the end, won or lost.</summary>
    public AudioClip? backgroundMusicEnd;

    /// <summary>The song itself; without it the song's sound files are played.</summary>
    public AudioClip? musicInst;
    public AudioClip? musicVoice;

    /// <summary>The stage's own charts: easy, normal, hard. Empty, or one for every difficulty that can be chosen.</summary>
    public TextAsset[] noteDatas = [];

    public NoteMappingData? noteMappingData;

    /// <summary>The stage's film, if it has one.</summary>
    public VideoPlayer? videoPlayer;

    /// <summary>The film is only a picture; the song has its own sound.</summary>
    public bool isYoutubeVideoOnly;

    /// <summary>Health lost when the opponent hits a note, before the difficulty's ratio; 0 or less takes none.</summary>
    public float enemyDamage;

    /// <summary>Health lost for a press on an empty lane when the difficulty says 0.</summary>
    public int hpReduceWhenPressWrong = 1;

    /// <summary>Below 1 the common maximum counts.</summary>
    public int maxHealth;

    /// <summary>The opponent never takes health below this.</summary>
    public int minHPRemainWhenEnemyDamage;

    /// <summary>The player's own choice of singers and stage counts here.</summary>
    public bool isAllowChangeCharacter = true;

    /// <summary>When the sides are swapped, the singers change places as well.</summary>
    public bool isAllowSwapPosition;

    /// <summary>Played on the game-over screen in place of the common one.</summary>
    public Animator? animCustomGameOver;

    /// <summary>Takes the song through several stages.</summary>
    public AllModLoader? allModLoader;

    public Template? healthBarCustom;
    public Template? timeBarCustom;
    public MapDataConfig mapDataConfig = new();

    /// <summary>The active singers of the player's side with this tag; the main one when there is none.</summary>
    public List<Character?> GetMyPlayer(string tag) => WithTag(myPlayers, tag, myPlayer);

    public List<Character?> GetOpPlayer(string tag) => WithTag(opPlayers, tag, opPlayer);

    /// <summary>Puts another singer, which already stands on the stage, into the player's role, whichever side that is now.</summary>
    public void ChangeMyPlayerInMap(SceneObject? singer) =>
        Change(singer, nameof(ChangeMyPlayerInMap), character => SetMain(character, isPlayerSide: !IsSwapped));

    public void ChangeOpPlayerInMap(SceneObject? singer) =>
        Change(singer, nameof(ChangeOpPlayerInMap), character => SetMain(character, isPlayerSide: IsSwapped));

    public void ChangeGirlfriendInMap(SceneObject? singer) =>
        Change(singer, nameof(ChangeGirlfriendInMap), character => girlFriendPlayer = character);

    /// <summary>
    /// Leaves out what tells of the stage's own song, because another one is sung on it: signs with its name, and what happens
    /// at its moments. To be called before the stage stands in a scene.
    /// </summary>
    public void ForgetSong()
    {
        foreach (var pieces in (List<SceneObject>[])[listStartAnimation, listEndAnimation, listLoseAnimation])
        {
            pieces.RemoveAll(static piece => piece.Get<Dialog>() is null);
        }

        if (Get<DataEventHandler>() is { } events)
        {
            (events.asset, events.eventJsonV2) = (null, null);
        }
    }

    /// <summary>Exchanges the two sides, and their places where the stage allows it.</summary>
    public void SwapCharacter()
    {
        if (isAllowSwapPosition && myPlayer.IsAlive() && opPlayer.IsAlive())
        {
            SwapCharacter(myPlayer, opPlayer, forSelection: false);
        }

        (myPlayer, opPlayer) = (opPlayer, myPlayer);
        (myPlayers, opPlayers) = (opPlayers, myPlayers);
        foreach (var singer in (Character?[])[myPlayer, opPlayer])
        {
            if (singer.IsAlive())
            {
                singer.isSwapCharacter = IsSwapped && isAllowSwapPosition;
            }
        }
    }

    /// <summary>
    /// Puts each of two singers into the other's place. A chosen singer also takes over the size and the direction of the one
    /// whose place it takes; singers who only change sides are mirrored.
    /// </summary>
    public void SwapCharacter(Character a, Character b, bool forSelection)
    {
        Place placeA = new(a);
        Place placeB = new(b);
        if (forSelection)
        {
            bool looksOtherWay = a.isBoyfriendPrefab != b.isBoyfriendPrefab;
            float ratio = a.characterSelectionScale / b.characterSelectionScale;
            placeB.Put(a, new(placeB.Scale.X * (looksOtherWay ? -ratio : ratio), placeB.Scale.Y * ratio, placeB.Scale.Z));
            placeA.Put(b, new(placeA.Scale.X / (looksOtherWay ? ratio : -ratio), placeA.Scale.Y / ratio, placeA.Scale.Z));
        }
        else
        {
            placeB.Put(a, placeA.Scale with { X = -placeA.Scale.X });
            placeA.Put(b, placeB.Scale with { X = -placeB.Scale.X });
        }
    }

    private static bool IsSwapped => LevelController.ins?.isSwapCharacter ?? false;

    private static void Change(SceneObject? singer, string role, Action<Character> take)
    {
        if (!singer.IsAlive() || GameController.THIS is not { } game)
        {
            return;
        }

        Log.Info($"{role} {singer.Name}");
        if (singer.Get<Character>() is not { } character)
        {
            Log.Warning("Doi nhan vat khong thanh cong - kiem tra lai - null");
            return;
        }

        take(character);

        // Most have heard the beat before.
        game.musicController.onBPMTick -= character.Idle;
        game.musicController.onBPMTick += character.Idle;
    }

    private void SetMain(Character character, bool isPlayerSide)
    {
        if (isPlayerSide)
        {
            myPlayer = character;
        }
        else
        {
            opPlayer = character;
        }

        GameController.THIS!.healthBar.UpdateBar();
    }

    private static List<Character?> WithTag(List<Character> singers, string tag, Character? main)
    {
        List<Character?> found = [];
        if (tag.Length > 0)
        {
            foreach (var singer in singers)
            {
                if (singer.IsAlive() && singer.Object.IsActive && (singer.tag == tag || singer.tags.Contains(tag)))
                {
                    found.Add(singer);
                }
            }
        }

        if (found.Count == 0)
        {
            found.Add(main);
        }

        return found;
    }

    /// <summary>Where a singer stands, as it was before anybody moved.</summary>
    private sealed class Place(Character character)
    {
        private readonly SceneObject? parent = character.Object.Parent;
        private readonly Vector3 foot = character.GetFootPosition();
        private readonly int order = character.GetSortingOrder();

        public Vector3 Scale { get; } = character.Transform.LocalScale;

        public void Put(Character other, Vector3 scale)
        {
            other.Object.SetParent(parent, keepWorld: false);
            other.Transform.LocalScale = scale;
            other.SetPosition(foot);
            other.SetSortingOrder(order);
        }
    }
}
