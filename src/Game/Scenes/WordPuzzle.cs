namespace Bopster;

/// <summary>Builds the word puzzle: a neon sign over the lanes, and below it a key for each letter.</summary>
internal static class WordPuzzle
{
    private const int MostLetters = 6;
    private const int SignOrder = 184;
    private const int KeyOrder = 185;
    private const float LetterHeight = 94.8f;
    private const float KeyScale = 1.22f;
    private const float LetterSize = 82;
    private const float PostX = 195.6f;
    private const int HealthForWord = 5;
    private const string LostSound = "se_bt_cancel";

    /// <summary>Sign and keys in an upright window, and in a wide one, where the lanes have a side of their own.</summary>
    private static readonly WindowRect.Place SignUpright = new(Anchor.Center, new(0, -101));
    private static readonly WindowRect.Place SignWide = new(Anchor.Right, new(-341, 122), 1.1f);
    private static readonly WindowRect.Place KeysUpright = new(Anchor.Center, new(0, -306));
    private static readonly WindowRect.Place KeysWide = new(Anchor.Right, new(-341, -154), 1.13f);

    public static void Register(World world) => world.Resources.Register(TextGameController.TemplatePath, new Template("word puzzle", Build));

    private static SceneObject Build()
    {
        foreach (string sound in (string[])["clickText", LostSound])
        {
            // Else the first one would hold up a frame of the song.
            Resources.Load<Engine.Audio.AudioClip>(AudioPrefKeys.SfxFolder + sound)?.Load();
        }

        SceneObject root = new("word puzzle");
        var keyCanvas = root.AddChild(Ui.Canvas("keys", KeyOrder).Object);
        var keys = PlayDisplay.Group(keyCanvas, "keys", KeysUpright, KeysWide);
        var sign = root.AddChild(Ui.Canvas("sign", SignOrder).Object);
        var board = Ui.Holder(PlayDisplay.Group(sign, "sign", SignUpright, SignWide), "board");
        foreach (float x in (float[])[-PostX, PostX])
        {
            Ui.Image(board, "puzzle/post").Place(Anchor.Center, x, -290, 35.6f, 430);
        }

        var bulbs = AddBulbs(At(Ui.Image(board, "puzzle/sign"), 0, 46));
        var puzzle = root.Add<TextGameController>(p =>
        {
            p.dataConfig = DataFile.Read<List<TextGameTextList>>(World.Current.Sources.Package, "word-puzzle.json") ?? [];
            p.missingAlphaBet = [.. Letters().Select(static name => Resources.Sprite("puzzle/" + name)!)];
            p.missingTextList = [.. Enumerable.Range(0, MostLetters).Select(_ => BuildSlot(board))];
            p.textList = [.. Enumerable.Range(0, MostLetters).Select(i => BuildKey(keys, i, root))];
            p.timeCountDown = At(Ui.Text(board, "", 36, Palette.Lantern).Heavy().Outlined(5), -248, -52).Object.Add<TimeCountDown>();
        });
        At(Ui.Image(board, "puzzle/time-tube"), 17, -52).Transform.LocalScale = new(1.14f, 1, 1);
        var time = At(Ui.Image(board, "puzzle/time-tube-lit"), 17, -52);
        time.Rect.SizeDelta = new(473, time.Rect.SizeDelta.Y);
        time.Fill = FillWay.LeftToRight;
        var pressed = At(Ui.Image(keys, "puzzle/right", "pressed"), 0, 0);
        At(Ui.Text(pressed, "", LetterSize, Palette.Ink).Heavy(), 0, 4);
        var spark = At(Ui.Image(board, "puzzle/spark"), 0, -52);
        spark.Transform.LocalScale = new(0.72f, 0.72f, 1);
        root.Add(new NeonSign
        {
            Puzzle = puzzle,
            Board = board,
            Keys = keyCanvas,
            Pressed = pressed,
            Bulbs = bulbs,
            Time = time,
            Spark = spark,
            Sparks = [.. Enumerable.Range(0, 4).Select(_ => At(Ui.Image(board, "puzzle/spark"), 0, 0))],
        });
        keyCanvas.SetActive(false);
        puzzle.onWrongText += TellLost;
        puzzle.onOutOfTime += TellLost;
        puzzle.onCompleteText += Reward;
        return root;
    }

    private static void TellLost() => AudioManager2.Instance.PlaySFX(LostSound);

    private static void Reward()
    {
        GameController.THIS?.healthBar.Increase(HealthForWord);
        World.Current.Scenes.Find<Applause>()?.Cheer();
    }

    private static IEnumerable<string> Letters() =>
        from letter in Enumerable.Range('a', 26).Select(static c => ((char)c).ToString()).Append("question")
        from frame in Enumerable.Range(0, 2)
        select $"{letter}-{frame}";

    // Over those that are drawn on the sign, once round it.
    private static Image[] AddBulbs(Image sign)
    {
        const float UnitOfDrawing = 0.5926f, Height = 133;
        (float X, float Y)[] places =
        [
            (-400, Height), (-240, Height), (240, Height), (400, Height),
            (400, -Height), (240, -Height), (80, -Height), (-80, -Height), (-240, -Height), (-400, -Height),
        ];
        return [.. places.Select(place =>
        {
            var bulb = Ui.Image(sign, "puzzle/bulb-out", "bulb");
            bulb.Rect.Place(sign.Sprite!.Pivot, new Vector2(place.X, place.Y) * UnitOfDrawing, bulb.Rect.SizeDelta);
            return bulb;
        })];
    }

    private static ImageAnimate BuildSlot(SceneObject board)
    {
        const float FrameSeconds = 0.12f;
        var place = Ui.Holder(board, "slot").Place(Anchor.Center, 0, 0, 0, 0);
        At(Ui.Image(place, "puzzle/slot"), 0, 0);
        var letter = At(Ui.Image(place, "puzzle/a-0", "letter"), 0, 0);
        letter.Rect.SizeDelta = new(LetterHeight, LetterHeight);
        At(Ui.Image(letter, "puzzle/cover"), 0, 0);
        return letter.Object.Add<ImageAnimate>(a => a.timeChange = FrameSeconds);
    }

    private static Text BuildKey(SceneObject keys, int number, SceneObject puzzle)
    {
        var place = Ui.Holder(keys, "key").Place(Anchor.Center, 0, 0, 0, 0);
        place.Transform.LocalScale = new(KeyScale, KeyScale, 1);
        At(Ui.Image(place, "puzzle/socket"), 0, 0);
        var tile = At(Ui.Image(place, "puzzle/tile"), 0, -4);
        tile.Object.Add<OnTapSprite>(t => t.messageObject = puzzle);
        tile.Object.Add<PopIn>(p => (p.from, p.after) = (0.6f, 0.04f * (number + 1)));
        return At(Ui.Text(tile, "", LetterSize, Palette.Ink).Heavy(), 0, 4);
    }

    private static T At<T>(T part, float x, float y)
        where T : Component => part.Place(Anchor.Center, x, y);
}
