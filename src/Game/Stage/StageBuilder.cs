namespace Bopster;

/// <summary>Makes the objects of a song's stage from its description.</summary>
internal static class StageBuilder
{
    private const int FarOrder = 0;
    private const int MiddleOrder = 2;
    private const int FilmOrder = 3;
    private const int NearOrder = 4;
    private const int VeilOrder = 6;
    private const int SeatOrder = 7;
    private const int CompanionOrder = 8;
    private const int OpponentOrder = 10;
    private const int PlayerOrder = 12;
    private const int FrontOrder = 20;

    /// <summary>All sceneries are drawn this high, in world units; an upright window shows them from top to bottom.</summary>
    private const float SceneryHeight = 10.7f;

    /// <summary>It is shown a little larger than that, or a shake would let the dark behind it in.</summary>
    private const float Overhang = 1.03f;

    /// <summary>Of a medley: more than any has, so that no place is built while somebody sings. Their drawings are read when they are shown.</summary>
    private const int LoadedPlaces = 8;

    /// <summary>How many times as long as it is drawn a bar gets with the loudest tones.</summary>
    private const float BarHeight = 1.7f;

    /// <summary>Where the singers stand, from the middle of the scenery.</summary>
    private const float SingerX = 1.68f;
    private const float FloorY = 0.33f;
    private const float CompanionX = -0.07f;
    private const float CompanionY = 1.21f;
    private const float CompanionScale = 0.65f;

    // People talk before a song in the story, and once more when that is told and somebody still waits.
    private static bool HasTalk => LevelController.ins is { } level
        && (level.IsStoryMode() || (level.gameMode == GameMode.FreePlay && level.SongAfterStory is { } last && last == level.GetCurrentSong()));

    public static SceneObject Build(string id, StageData data)
    {
        SceneObject root = new(id);
        var view = AddView(root);
        var map = root.Add<MapData>();
        if (data.Medley.Count == 0)
        {
            AddLook(root, view, map, data);
        }
        else
        {
            map.allModLoader = AddMedley(root, id, data);
        }

        if (data.Film is { } film)
        {
            var screen = view.AddChild(BuildFilm(film, FilmOrder));
            screen.Add<WindowPose>(static pose => pose.IsScenery = true);
            map.videoPlayer = screen.Get<VideoPlayer>();
            map.isYoutubeVideoOnly = !data.FilmSings;
            map.videoPlayer!.ReadyToStart += () => AddBars(map.videoPlayer);
        }

        // A song from a pack brings its own sound.
        var package = World.Current.Sources.Package;
        map.musicInst = AudioClip.Open(package, $"Audio/{id}_Inst") ?? AudioClip.Open(package, "Audio/" + id);
        map.musicVoice = AudioClip.Open(package, $"Audio/{id}_Voices");

        // The easy charts are composed to be easy. Thinned out once more, they would lose their notes in pairs.
        map.mapDataConfig.minTimeBetweenTwoNoteEasy = -1;

        // On easy a few misses must not lose a song, only not singing does. On normal it takes a miss at every third note,
        // on hard one at every sixth.
        map.mapDataConfig.damageReceivedWhenMissNoteEasy = 1;
        map.mapDataConfig.damageReceivedWhenMissNoteNormal = 2;
        map.mapDataConfig.damageReceivedWhenMissNoteHard = 5;
        map.maxHealth = data.MaxHealth;
        map.enemyDamage = data.OpponentDamage;
        map.minHPRemainWhenEnemyDamage = data.OpponentLeaves;
        map.isAllowChangeCharacter = data.AllowsOtherSingers;
        map.isAllowSwapPosition = data.SwapsPlaces;
        if (data.Bars is { } bars)
        {
            map.healthBarCustom = new("health", () => PlayDisplay.BuildHealth<HealthBar>(null, bars.Player, bars.Opponent).Object);
            map.timeBarCustom = new("time", () => PlayDisplay.BuildTime(null, isLit: true).Object);
        }

        map.backgroundMusicStart = Music(data.StartMusic);
        map.backgroundMusicEnd = Music(data.EndMusic);
        map.noteMappingData = Looks(data.NoteLooks);
        if (data.AfterLoss is { } picture && StageEnding.Build(picture) is { } ending)
        {
            root.AddChild(ending.Object);
            map.animCustomGameOver = ending;
        }

        map.listStartAnimation = Pieces(root, data, data.Start);
        map.listEndAnimation = Pieces(root, data, data.End);
        map.listLoseAnimation = Pieces(root, data, data.Lose);
        StageEvents.Add(root, view, data);
        return root;
    }

    public static SceneObject BuildFilm(string film, int order)
    {
        SceneObject screen = new("film");
        screen.Add<YoutubeVideoPlayer>();
        screen.Add<VideoPlayer>(v => (v.Address, v.SortingOrder, v.PlaysOnAwake) = (film, order, false));
        return screen;
    }

    // Parts of a film whose name begins with "bar-" rise and fall with the music, the first with the deepest tones.
    private static void AddBars(VideoPlayer film)
    {
        SceneObject[] bars = [.. film.Object.GetAllInChildren<SpriteRenderer>(hidden: true).Select(static part => part.Object)
            .Where(static part => part.Name.StartsWith("bar-", StringComparison.Ordinal))];
        if (bars.Length > 0 && film.Get<SpectrumEffects>() is null && GameController.THIS is { } game)
        {
            game.musicController.musicPlayer.GetAudioSource().Object.GetOrAdd<SoundListener>();
            film.Object.Add<SpectrumEffects>(effects => (effects.cubeList, effects.height, effects.width) = ([.. bars], BarHeight, 1));
        }
    }

    private static SceneObject AddView(SceneObject root)
    {
        var view = root.AddChild("view");
        view.Add<WindowPose>(pose =>
        {
            pose.IsBesideLanes = true;
            pose.UprightScale = 2 * PlayLayout.DesignCameraSize / SceneryHeight;
            pose.WideScale = 1.41f;
            pose.WidePosition = new(0.65f, -2.68f);
        });
        var veil = view.AddChild("veil").AddSprite(Sprite.Of(Texture.White), VeilOrder);
        veil.Size = new(30, 30);
        veil.Color = Color.Hex("#120E2600");
        return view;
    }

    // Where the song takes place, and who is there.
    private static void AddLook(SceneObject root, SceneObject view, MapData map, StageData data)
    {
        var moves = root.Add<StageMoves>();
        var scenery = DataFile.Read<SceneryData>(World.Current.Sources.Package, $"stages/{data.Scenery}.json") ?? new SceneryData();
        if (Resources.Load<Figure>(scenery.Figure ?? data.Scenery) is { } figure)
        {
            var drawing = view.AddChild(figure.Build(OrderOf));
            drawing.Add<WindowPose>(static pose => (pose.UprightScale, pose.WideScale, pose.IsScenery) = (Overhang, Overhang, true));
            foreach (var layer in drawing.Children)
            {
                if (DepthOf(layer.Name) is var depth and not 0)
                {
                    layer.Add<ParallaxBackground>(p => p.parallaxEffectMultiplier = depth);
                }
            }

            moves.Add(drawing, scenery.Moves);
        }
        else
        {
            Log.Error($"The stage has no scenery \"{data.Scenery}\".");
        }

        // In a wide window they stand further in front. Without an opponent the singer is drawn larger.
        bool isAlone = data.Opponent.Length == 0;
        var singers = view.AddChild("singers");
        singers.Add<WindowPose>(pose =>
        {
            pose.IsBesideLanes = true;
            pose.UprightScale = isAlone ? 1.45f : 1;
            pose.WideScale = 1.33f;
            pose.WidePosition = new(-0.14f, -1.25f);
        });
        Cast cast = new(singers, scenery.Reflection);
        map.girlFriendPlayer = cast.Companion(data.Companion, scenery.Seat);
        map.opPlayer = isAlone ? null : cast.Singer(data.Opponent, -SingerX, OpponentOrder);
        map.myPlayer = cast.Singer(data.Player, isAlone ? 0 : SingerX, PlayerOrder);
        map.opPlayers = cast.Reserves(data.MoreOpponents, -SingerX, OpponentOrder);
        if (map.girlFriendPlayer is { } companion)
        {
            // Lines of the song that bear the companion's name are sung from behind.
            map.opPlayers.Add(companion);
        }

        map.myPlayers = cast.Reserves(data.MorePlayers, SingerX, PlayerOrder);
    }

    // The stage itself keeps the song; what is seen of it is the first of several.
    private static AllModLoader AddMedley(SceneObject root, string id, StageData data)
    {
        var first = root.AddChild(new Template("first", () => BuildPlace(data)).Build());
        first.SetActive(false);
        return root.Add<AllModLoader>(medley =>
        {
            medley.mapPoolSize = LoadedPlaces;
            medley.listMapId =
                [new() { mapId = id, map = first }, .. data.Medley.Select(next => new TimingMap { time = next.At + GameSettings.ChartDelay, mapId = next.Stage })];
        });
    }

    private static SceneObject BuildPlace(StageData data)
    {
        SceneObject place = new("first");
        AddLook(place, AddView(place), place.Add<MapData>(), data);
        return place;
    }

    private static List<SceneObject> Pieces(SceneObject root, StageData data, IReadOnlyList<StageAnimationData> pieces) =>
        [.. pieces.Where(p => !p.Dialogue || HasTalk).Select(p => root.GetOrAdd<StagePieces>().Add(StagePiece.Build(data, p)))];

    private static AudioClip? Music(string? path) => path is null ? null : Resources.Load<AudioClip>(path);

    private static NoteMappingData? Looks(IReadOnlyDictionary<string, string> looks) => looks.Count == 0 ? null : new()
    {
        listNoteTemplate = [.. from look in looks
            let skin = Resources.Load<Template>("notes/" + look.Value)?.Build().Get<NoteThemeData>()
            where skin is not null
            select new NoteMappingTemplate { tag = look.Key, template = skin.shortNote, templateLong = skin.longNote }],
    };

    private static int OrderOf(string layer) => layer switch
    {
        "far" => FarOrder,
        "middle" => MiddleOrder,
        "near" => NearOrder,
        "front" => FrontOrder,
        _ => NearOrder,
    };

    // Singers and the floor on which they stand keep their place; what is behind it lags, what is before it hurries.
    private static float DepthOf(string layer) => layer switch
    {
        "far" => -0.45f,
        "middle" => -0.25f,
        "front" => 0.35f,
        _ => 0,
    };

    private sealed class Cast(SceneObject group, float reflection)
    {
        public Character? Singer(string id, float x, int order)
        {
            if (Resources.Load<Template>("chars/" + id) is not { } template)
            {
                Log.Error($"The stage has no singer \"{id}\".");
                return null;
            }

            var made = template.Build();
            made.Transform.LocalPosition = new(x, FloorY, 0);
            group.AddChild(made);
            var character = made.Get<Character>()!;
            character.SetSortingOrder(order);
            Mirror(character, reflection);

            // Drawings that look away from the middle are shown the other way round.
            if (character.isBoyfriendPrefab != x > 0)
            {
                made.Transform.LocalScale = new(-1, 1, 1);
            }

            return character;
        }

        public Character? Companion(string id, string seat)
        {
            if (id.Length == 0 || Singer(id, 0, CompanionOrder) is not { } character)
            {
                return null;
            }

            character.Transform.LocalPosition = new(CompanionX, CompanionY, 0);
            character.Transform.LocalScale = new(CompanionScale, CompanionScale, 1);
            if (seat.Length > 0)
            {
                character.Object.Find("shadow")?.SetActive(false);
                Mirror(character, 0);
                group.AddChild("seat").AddSprite(seat, SeatOrder).Transform.LocalPosition = character.Transform.LocalPosition;
            }

            return character;
        }

        public List<Character> Reserves(IReadOnlyList<string> ids, float x, int order)
        {
            List<Character> reserves = [];
            foreach (string id in ids)
            {
                if (Singer(id, x, order) is { } character)
                {
                    character.animator.Live()?.Prepare();
                    character.Object.SetActive(false);
                    reserves.Add(character);
                }
            }

            return reserves;
        }

        private static void Mirror(Character character, float strength)
        {
            if (character.spriteRenderer is SingerRenderer renderer)
            {
                renderer.Reflection = strength;
            }
        }
    }
}
