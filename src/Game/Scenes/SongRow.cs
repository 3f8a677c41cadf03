namespace Bopster;

/// <summary>One song in the browser: a sheet of paper with its singers, its stars and everything that can be chosen.</summary>
internal static class SongRow
{
    /// <summary>
    /// The list counts in units of its own, 300 for a song: so small are they in the canvas.
    /// </summary>
    private const float ListScale = 0.53f;

    private const float Height = 300;

    /// <summary>Lets a list fill its parent, in the units of its rows.</summary>
    public static void FitList(RectTransform list, float right, float top)
    {
        list.Pivot = Vector2.Zero;
        list.AnchorMin = Vector2.Zero;
        list.AnchorMax = Vector2.One / ListScale;
        list.Offsets = new(0, 0, right / ListScale, top / ListScale);
        list.LocalScale = new(ListScale, ListScale, 1);
    }

    /// <summary>A row as wide as the list, and the sheet in it on which everything is placed in canvas units.</summary>
    public static (SceneObject Row, SceneObject Sheet) Sheet(string name, float height)
    {
        var row = Ui.Holder(null, name);
        var rect = row.Rect();
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta) = (new(0, 1), Vector2.One, new(0.5f, 1), new(0, height));
        var sheet = Ui.Holder(row, "Sheet");
        var inner = sheet.Rect();
        inner.Pivot = Vector2.Zero;
        (inner.AnchorMin, inner.AnchorMax, inner.Offsets) = (Vector2.Zero, new(ListScale, ListScale), Vector4.Zero);
        inner.LocalScale = new(1 / ListScale, 1 / ListScale, 1);
        return (row, sheet);
    }

    /// <param name="mode">Whose list it is.</param>
    public static SceneObject Build<T>(GameMode mode)
        where T : SongUI, new()
    {
        // Here the player may choose whether the notes fall or rise.
        bool hasDirections = mode == GameMode.FreePlay && ObjectEnableController.IsOn(RemoteSwitch.NOTE_UP_MODE);

        // One singer sings all: there are no sides to choose from, and no favourites.
        bool isSolo = mode == GameMode.CharacterTest;
        var (earnsStars, keepsBest) = (PlayMode.Of(mode).EarnsStars, PlayMode.Of(mode).KeepsBest);
        var (row, sheet) = Sheet("Song", Height);
        T song = new()
        {
            // The light paper of an open song hides the dark one.
            mainBackground = Ui.Image(sheet, "menus/row-locked", "Dark").Stretch(10, 2, 0, 4),
            backgroundColor = [Color.White, Color.Clear],
            tabHeader = Ui.Image(sheet, "menus/row", "Paper").Stretch(10, 2, 0, 4),
        };
        song.indexTxt = MenuParts.Label(sheet, "", 20, Palette.Plum, name: "Number").Heavy().Place(Anchor.TopLeft, 30, -13, 60, 24);
        song.songNameTxt = MenuParts.Label(sheet, "", 33, Palette.Ink, name: "Name").Heavy().Stretch();
        var title = song.songNameTxt.Rect;
        (title.AnchorMin, title.Offsets) = (new(0, 1), new(156, -54, hasDirections ? 244 : 178, 16));
        song.songNameTxt.ShrinksToFit = true;
        song.singerTxt = MenuParts.Label(sheet, "", 21, Palette.Plum, name: "Singer").Place(Anchor.TopLeft, 156, -54, 130, 26);
        song.singerTxt.ShrinksToFit = true;
        song.Stars = earnsStars ? AddStars(sheet, Anchor.BottomLeft, 154, 24) : [];
        song.favoriteStar = isSolo ? null : AddHeart(sheet, song);

        var unlocked = Ui.Holder(sheet, "UnlockGroup");
        song.unlockGroup = unlocked;
        song.selectGameNoteDirection = hasDirections ? AddDirections(unlocked) : null;
        if (isSolo)
        {
            song.avatar = Ui.Image(unlocked, "singers/pip/icon", "Singer").Place(Anchor.Left, 36, 0, 100, 100);
        }
        else
        {
            song.swapCharacterSelect = AddSides(unlocked);
        }

        song.selectMode = AddDifficulty(unlocked, Anchor.BottomRight, -106, 15);
        MenuParts.Round(unlocked, "menus/play-teal", "Play", song.Play).Place(Anchor.Right, -14, 0, 92, 92).IsFirstForKeys = true;
        if (keepsBest)
        {
            // A wide window shows everything smaller, but has room for larger letters.
            var best = MenuParts.Label(unlocked, "", 22, Palette.SoftInk, name: "Highscore").Stretch();
            (best.Rect.AnchorMin, best.Rect.Offsets) = (new(0, 1), new(hasDirections ? 230 : 292, -78, hasDirections ? 250 : 152, 56));
            best.ShrinksToFit = true;
            best.Object.Add<HighScore>();
        }

        var locked = MenuParts.Click(Ui.Button(sheet, "menus/button-teal-rest", "SING IT", song.viewAdsToUnlock, "Unlock"))
            .Place(Anchor.BottomRight, -14, 18, 256, 82);
        song.unlockButton = locked.Object;
        Ui.Image(locked, "menus/watch").Place(Anchor.Left, 4, 6, 50, 50).IsTouchable = false;
        locked.Object.Find("Label")!.Rect().Offsets = new(58, 8, 18, 4);
        song.numAdsRemainText = Ui.Text(locked, "", 24, Palette.Ink, "Cards");
        MissingCards.Explain(
            song.numAdsRemainText,
            Ui.Text(locked, "", 20, Palette.Ink, "Keeps").Place(Anchor.Bottom, 20, 15),
            locked.Object.Find("Label")!.Get<Text>(),
            "SING IT ONCE");
        song.iconLock = Ui.Holder(sheet, "Lock").Place(Anchor.Left, 36, 0, 100, 100);
        song.lockedFace = Ui.Image(song.iconLock, "singers/juno/icon", "Face").Stretch();
        song.lockedFace.Color = new(0.62f, 0.57f, 0.8f);
        Ui.Image(song.iconLock, "menus/lock").Place(Anchor.Bottom, 0, -6, 62, 62);
        row.Add(song);
        row.Add<KeyRow>();
        return row;
    }

    /// <summary>Three places for stars, the first of them at a point of the row. The answer is what shines in them.</summary>
    public static SceneObject[] AddStars(SceneObject row, Vector2 anchor, float x, float y)
    {
        var stars = new SceneObject[3];
        for (int i = 0; i < stars.Length; i++)
        {
            var place = Ui.Image(row, "menus/star-hole").Place(anchor, x + (i * 34), y, 32, 32);
            stars[i] = Ui.Image(place, "menus/star-full").Stretch().Object;
        }

        return stars;
    }

    /// <summary>Steps left and right of the difficulty now chosen. For the keys it is one control, which goes on and on through all of them.</summary>
    public static SelectMode AddDifficulty(SceneObject row, Vector2 anchor, float x, float y)
    {
        var holder = Ui.Holder(row, "Difficulty").Place(anchor, x, y, 224, 66);
        var mode = new SelectMode();
        var next = MenuParts.Click(Ui.Button(holder, "menus/stepper-right", clicked: mode.NextMode, name: "NextMode")).Place(Anchor.Right, 0, 0, 58, 66);
        (next.Face, next.Reach) = (Ui.Holder(holder, "Face").Stretch(6, 4, 6, 8).Rect(), holder.Rect());
        next.Steps = mode.Step;
        MenuParts.Click(Ui.Button(holder, "menus/stepper-left", clicked: mode.PreviousMode, name: "PreviousMode")).Place(Anchor.Left, 0, 0, 58, 66).ForKeys = next;
        var words = MenuParts.Area(holder, "Shown", mode.OnClickCurrentMode).Place(Anchor.Center, 0, 0, 108, 64);
        words.ForKeys = next;
        foreach (string word in (string[])["EASY", "NORMAL", "HARD"])
        {
            mode.listDifficultMode.Add(Ui.Text(words, word, 25, Palette.Ink, word).Heavy().Place(Anchor.Center));
        }

        mode.iconLock = Ui.Image(words, "menus/lock", "Locked").Place(Anchor.Center, 42, 18, 32, 32);
        holder.Add(mode);
        return mode;
    }

    private static TabHeader AddHeart(SceneObject row, SongUI song)
    {
        var heart = MenuParts.Area(row, "Favourite", song.toggleLikeSong).Place(Anchor.TopRight, -108, -8, 64, 60);
        return heart.Object.Add<TabHeader>(tab =>
        {
            tab.listObjActive = [Ui.Image(heart, "menus/heart-full").Place(Anchor.Center, 0, 0, 54, 54).Object];
            tab.objInActive = Ui.Image(heart, "menus/heart-empty").Place(Anchor.Center, 0, 0, 54, 54).Object;
        });
    }

    // Whose side is sung: the player's own singer in front, the opponent behind.
    private static SwapCharacterSelect AddSides(SceneObject row)
    {
        var holder = Ui.Holder(row, "Side").Place(Anchor.Left, 26, -2, 114, 110);
        var sides = new SwapCharacterSelect();
        (sides.char2Image, sides.gSelect2) = Side("Other", Anchor.TopRight, 74, sides.SelectChar2);
        (sides.char1Image, sides.gSelect1) = Side("Own", Anchor.BottomLeft, 70, sides.SelectChar1);
        sides.gLockChar2 = AddPrice(sides.char2Image.Object.Parent!, Anchor.TopRight, 4, 4);
        holder.Add(sides);
        return sides;

        (Image Icon, SceneObject Mark) Side(string name, Vector2 anchor, float size, Action clicked)
        {
            var button = MenuParts.Area(holder, name, clicked).Place(anchor, 0, 0, size, size);
            button.IsRound = true;
            var portrait = Ui.Image(button, "singers/pip/icon", "Icon").Place(Anchor.Center, 0, 0, size, size);
            var ring = Ui.Image(button, "menus/sings", "Sings").Place(Anchor.Center, 0, 0, size * 1.42f, size * 1.42f);
            ring.IsTouchable = false;
            MenuParts.Arrive(ring, 0, 0, scale: 0.8f).Seconds = 0.15f;
            return (portrait, ring.Object);
        }
    }

    private static SelectGameNoteDirection AddDirections(SceneObject row)
    {
        var holder = Ui.Holder(row, "Direction").Place(Anchor.TopRight, -184, -8, 60, 60);
        var direction = new SelectGameNoteDirection();
        MenuParts.Area(holder, "Turn", direction.SwapGameNote).Stretch();
        direction.tabNoteDown = Tab("Falling", "menus/next-teal", -90);
        direction.tabNoteUp = Tab("Rising", "menus/next-violet", 90);
        direction.iconNoteUpLock = AddPrice(holder, Anchor.Right, 14, 8);
        holder.Add(direction);
        return direction;

        TabHeader Tab(string name, string sprite, float angle)
        {
            var tab = Ui.Holder(holder, name);
            var arrow = Ui.Image(tab, sprite).Place(Anchor.Center, 0, 10, 42, 42);
            arrow.IsTouchable = false;
            arrow.Transform.Angle = angle;
            var word = Ui.Text(tab, name, 20, Palette.Plum).Place(Anchor.Bottom, 0, -2);
            return tab.Add<TabHeader>(t => t.listObjActive = [arrow.Object, word.Object]);
        }
    }

    // The picture takes no touch: a tap on it presses the locked control below.
    private static SceneObject AddPrice(SceneObject holder, Vector2 anchor, float x, float y)
    {
        var picture = Ui.Image(holder, "menus/watch", "Locked").Place(anchor, x, y, 36, 36);
        picture.IsTouchable = false;
        return picture.Object;
    }
}
