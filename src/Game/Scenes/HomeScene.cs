namespace Bopster;

/// <summary>The title screen: Pip on the pier, the logo, and a lantern to tap.</summary>
internal static class HomeScene
{
    private const int PictureOrder = 0;
    private const int LogoOrder = 50;

    /// <summary>In world units: the picture, the logo, and where Pip's ears begin.</summary>
    private const float PictureWidth = 21;
    private const float LogoWidth = 5.8f;
    private const float PipX = -0.8f;

    public static void Build(Scene scene)
    {
        var canvas = Ui.Canvas("Home", MenuParts.CanvasOrder);
        MenuCamera.Add(scene, canvas);
        scene.Add("GameStatic").Add<GameStatic>();
        var picture = AddPicture(scene);
        var logo = AddLogo(scene);
        var home = new SceneObject("HomeController").Add<HomeController>(h => h.delayLoadingTime = MenuParts.LoadingSeconds);

        // The whole picture takes the tap; the lantern only says so.
        var enter = Ui.Button(canvas, null, clicked: home.EnterGame, name: "Enter").Stretch();
        enter.Get<Image>()!.Color = Color.Clear;
        enter.Depth = 0;
        var front = Ui.Holder(canvas, "Front");
        var lantern = Ui.Holder(front, "Tap").Place(Anchor.Bottom, 0, 0, 591, 220);
        Ui.Image(lantern, "home/tap-lantern").Place(Anchor.Center).IsTouchable = false;
        Ui.Image(lantern, "home/tap-words").Place(Anchor.Center, 0, 4).IsTouchable = false;
        enter.Face = Ui.Holder(lantern, "Face").Place(Anchor.Center, 0, 0, 430, 100).Rect();
        Breathe(lantern.Transform);
        MenuParts.Round(front, "menus/settings", "Settings", SettingsScreen.Open).Place(Anchor.BottomRight, -4, 2);

        MenuParts.KeepAboveStrip(canvas, front);
        scene.Add(canvas.Object);
        scene.Add(home.Object);
        var music = scene.Add("Music").Add<MenuMusic>(m => m.tune = "home");
        var film = AddIntro(scene, [canvas.Object, logo.Object, music.Object, Promotions.AddToTitle(scene)]);
        Notices.Add(scene, asksBeforeExit: true);
        Arrangement.Of(canvas, _ =>
        {
            // The logo hangs over Pip, or beside him where it has room between him and the edge.
            float width = canvas.Size.X / Sprite.PixelsPerUnit;
            bool isBeside = (width / 2) + PipX >= LogoWidth;
            float x = isBeside ? Math.Max(-5.4f, (PipX - (width / 2)) / 2) : 0;
            logo.LocalPosition = new(x, isBeside ? 0.6f : 3.35f, 0);
            lantern.Place(Anchor.Bottom, x * Sprite.PixelsPerUnit, isBeside ? 60 : -34, 591, 220);
            picture.LocalScale = film.LocalScale = new(Math.Max(1, width / PictureWidth));
        });
    }

    private static Transform AddPicture(Scene scene)
    {
        var picture = MenuParts.Figure("home", PictureOrder);
        MenuParts.Drift(Part("cloud-1"), new(0.5f, 0, 0), 11);
        MenuParts.Drift(Part("cloud-2"), new(-0.4f, 0, 0), 14);
        MenuParts.Drift(Part("cloud-3"), new(0.3f, 0, 0), 9);
        MenuParts.Drift(Part("cloud-4"), new(0.4f, 0, 0), 13);
        MenuParts.Drift(Part("cloud-5"), new(-0.5f, 0, 0), 12);
        MenuParts.Drift(Part("waves"), new(0.12f, -0.03f, 0), 2.2f);
        MenuParts.Drift(Part("gull"), new(0, 0.04f, 0), 0.9f);
        MenuParts.Sway(Part("pip/pip-tail"), 7, 0.9f);
        Breathe(Part("lamplight"));

        // After the end of the story its beacon is lit on the title picture.
        Breathe(Part("beacon"));
        Part("beacon").Object.SetActive(LevelController.ins is { IsStoryTold: true });
        scene.Add(picture);
        return picture.Transform;

        Transform Part(string path) =>
            picture.Find(path)?.Transform ?? throw new InvalidOperationException($"The title picture has no part \"{path}\".");
    }

    private static Transform AddLogo(Scene scene)
    {
        var logo = MenuParts.Figure("logo", LogoOrder);
        logo.Add<FallingPieces>(f =>
        {
            f.Pieces =
            [
                .. ((string[])["letter-o", "letter-b", "letter-p", "letter-s", "letter-t", "letter-e", "letter-r"])
                    .Select(piece => logo.Find(piece)?.Transform).OfType<Transform>().Select(static piece => (piece, piece.LocalY)),
            ];
            f.Board = [.. logo.Find("board")?.GetAllInChildren<SpriteRenderer>(hidden: true) ?? []];
        });
        if (logo.Find("letter-o")?.Transform is { } lantern)
        {
            MenuParts.Sway(lantern, 2.5f, 1.4f);
        }

        scene.Add(logo);
        return logo.Transform;
    }

    // Once in a player's life a film comes before the title, and its end lets the picture shine through. A tap skips it.
    private static Transform AddIntro(Scene scene, List<SceneObject> title)
    {
        var container = scene.Add("Intro");
        var film = container.AddChild("Film");
        film.Add<VideoPlayer>(v => (v.PlaysOnAwake, v.SortingOrder) = (false, LogoOrder + 1));
        GameIntroController intro = new()
        {
            gameIntroDataConfig = new() { listGameIntroData = [new("videos/first-light", 0, 0)] },
            youtubeVideoPlayer = film.Add<YoutubeVideoPlayer>(),
            gameIntroContainer = container,
            objectsDisableWhenPlay = title,
        };
        var canvas = Ui.Canvas("Skip", MenuParts.CanvasOrder);
        var skip = Ui.Button(canvas, null, clicked: intro.SkipGameIntro, name: "Skip").Stretch();
        skip.Get<Image>()!.Color = Color.Clear;
        (skip.Depth, skip.AnswersEscape) = (0, true);
        container.AddChild(canvas.Object);
        container.SetActive(false);
        scene.Add("GameIntroController").Add(intro);
        return film.Transform;
    }

    private static void Breathe(Transform lit) => Tween.Sequence()
        .Append(lit.ScaleTo(new Vector3(1.04f, 1.04f, 1), 0.9f).With(Ease.InOutSine))
        .Append(lit.ScaleTo(Vector3.One, 0.9f).With(Ease.InOutSine))
        .Repeat()
        .On(lit.Object);

    /// <summary>Drops into place one after another each time the logo is shown; then the dark behind the letters joins them.</summary>
    private sealed class FallingPieces : Component
    {
        private const float FallHeight = 7;
        private const float Seconds = 0.55f;
        private const float FirstWait = 0.1f;
        private const float NextWait = 0.07f;

        private const float BoardSeconds = 0.25f;

        private double shownAt;

        public (Transform Piece, float Height)[] Pieces { get; set; } = [];

        public SpriteRenderer[] Board { get; set; } = [];

        protected override void OnEnable()
        {
            shownAt = Time.SeenNow;
            Update();
        }

        protected override void Update()
        {
            if (SceneLoading.IsCovering)
            {
                shownAt = Time.SeenNow;
            }

            float since = (float)(Time.SeenNow - shownAt) - FirstWait;
            foreach (var (piece, height) in Pieces)
            {
                piece.LocalY = height + (FallHeight * (1 - EaseCurve.At(Ease.OutBack, Math.Clamp(since / Seconds, 0, 1))));
                since -= NextWait;
            }

            foreach (var part in Board)
            {
                part.Color = Color.White with { A = Math.Clamp((since + NextWait - Seconds + BoardSeconds) / BoardSeconds, 0, 1) };
            }
        }
    }
}
