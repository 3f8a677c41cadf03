namespace Bopster;

/// <summary>The way to write to the makers: two sheets to fill in, the game's pages elsewhere, and which version this is.</summary>
public static class SupportScreen
{
    /// <summary>Above the settings, from which it is opened.</summary>
    private const int Order = 960;

    private const float Width = 560;
    private const float FieldWidth = 450;
    private const float FieldHeight = 68;

    private const int LongestEmail = 254;
    private const int LongestLetter = 4000;

    public static Template Template { get; } = new("Support", Build);

    public static void Open() => Template.Create();

    /// <summary>Adds the notice that tells players in some countries how to reach us, as long as they can.</summary>
    public static void AddNotice(Scene scene)
    {
        if (!CustomerSupportButton.HasService)
        {
            return;
        }

        NoticeContactAdmin notice = new();
        (notice.bg, var sheet) = MenuParts.Note(Ui.Canvas(scene, "Contact", Order - 1), "Notice", 370, notice.Close);
        AddHead(sheet, "support/gull-post", "HELLO OUT THERE!");
        var words = Ui.Text(sheet, "Something not working where you live? Write to us. The letter box is in the settings, too.", 27, Palette.SoftInk)
            .Place(Anchor.Top, 0, -146, FieldWidth, 110);
        words.Wraps = true;
        var write = MenuParts.Click(Ui.Button(sheet, "menus/button-teal-rest", "WRITE TO US", Open, "WriteFromNotice")).Lettered(32);
        write.Place(Anchor.Bottom, 0, -30, 320, 100).Bound.Add(notice.Close);
        scene.Add("NoticeContactAdmin").Add(notice);
    }

    private static SceneObject Build()
    {
        var canvas = Ui.Canvas("Support", Order).Object;
        var arrival = MenuParts.Arrive(canvas, 0, 0);
        MenuParts.Wall(canvas, "walls/hub");
        MenuParts.Lanterns(canvas);
        CustomerSupportController support = new();
        var page = Ui.Holder(canvas, "Page");
        var beside = Ui.Layout(page, LayoutKind.Horizontal, -10, "Beside");
        beside.FitsContent = false;
        Ui.Image(beside, "support/letterbox").Place(Anchor.Center, 0, 0, 430, 370).IsTouchable = false;
        canvas.Add(new CloudAdsBannerController { supportAdsBanner = Promotions.AddCard(beside) });
        var place = Ui.Holder(page, "Sheet");
        MenuParts.Arrive(place, 0, 70);
        var sheet = HangingPaper.Hang(place);
        Ui.Image(sheet, "menus/panel-hung", "Paper").Stretch(-12, -14, -12, -30);
        AddWay(sheet, "Letter", "support/letter", "WRITE A LETTER", "Something broken? A wish? Tell us.", -60, support.ShowFeedbackScreen);
        AddWay(sheet, "News", "support/gull-post", "NEWS BY POST", "We write when the bay has new songs.", -214, support.ShowSubmitEmailScreen);
        bool hasLinks = AddLinks(sheet, support);
        var version = Ui.Text(sheet, "", 20, Palette.SoftInk, "Version").Place(Anchor.Bottom, 0, 26);
        version.Object.Add<GameVersionInfo>(v => v.gameVersionText = version);
        MenuParts.Sign(canvas, "POST");
        MenuParts.Round(canvas, "menus/back", "CloseSupport", () => arrival.Leave(canvas.Destroy)).Sounding(ButtonSoundType.se_bt_cancel)
            .Place(Anchor.TopLeft, 10, -20);
        support.submitFeedbackUI = AddFeedback(canvas);
        support.submitEmailUI = AddEmail(canvas);
        canvas.Add(support);
        Arrangement.Of(canvas, wide =>
        {
            MenuParts.Enlarge(page, MenuParts.Zoom(page, wide, most: 1.4f, width: 1340));
            float height = hasLinks ? 560 : 440;
            place.Place(wide ? Anchor.Center : Anchor.Top, wide ? -330 : 0, wide ? 0 : -160, Width, height);
            beside.Place(wide ? Anchor.Center : Anchor.Bottom, wide ? 330 : 0, wide ? 0 : 20, 640, 400);
        });
        return canvas;
    }

    private static void AddWay(SceneObject sheet, string name, string icon, string title, string words, float y, Action clicked)
    {
        var card = MenuParts.Click(Ui.Button(sheet, "menus/row", clicked: clicked, name: name)).Place(Anchor.Top, 0, y, 500, 140);
        Ui.Image(card, icon).Place(Anchor.Left, 22, 6, 100, 100).IsTouchable = false;
        MenuParts.Label(card, title, 36, Palette.Ink).Heavy().Stretch(136, 56, 20, 22);
        MenuParts.Label(card, words, 20, Palette.SoftInk).Stretch(138, 30, 20, 80);
    }

    // Round buttons on a line, one for each page that there is.
    private static bool AddLinks(SceneObject sheet, CustomerSupportController support)
    {
        (string Name, string Address, Action Clicked)[] links =
        [
            ("news", GameSettings.SUPPORT_FACEBOOK_LINK, support.OnClickFacebook),
            ("chat", GameSettings.SUPPORT_DISCORD_LINK, support.OnClickDiscord),
            ("clips", GameSettings.SUPPORT_TIKTOK_LINK, support.OnClickTiktok),
            ("videos", GameSettings.SUPPORT_YOUTUBE_LINK, support.OnClickYoutube),
        ];
        var line = Ui.Layout(sheet, LayoutKind.Horizontal, 22, "Links").Place(Anchor.Bottom, 0, 66);
        foreach (var (name, _, clicked) in links.Where(static l => l.Address.Length > 0))
        {
            MenuParts.Round(line, "support/" + name, name, clicked);
        }

        return line.Object.Children.Count > 0;
    }

    private static SubmitFeedbackUI AddFeedback(SceneObject canvas)
    {
        var (panel, sheet) = MenuParts.Note(canvas, "Feedback", 690);
        SubmitFeedbackUI dialog = new();
        AddHead(sheet, "support/letter", "A LETTER TO US");
        dialog.feedbackType = Ui.DropDown(sheet, "menus/button-paper-rest").Place(Anchor.Top, 0, -120, FieldWidth, 74);
        Ui.Image(dialog.feedbackType, "support/opens").Place(Anchor.Right, -24, 6).IsTouchable = false;
        dialog.emailInput = AddField(sheet, "AnswerTo", "Your e-mail, for the answer", LongestEmail).Place(Anchor.Top, 0, -204, FieldWidth, FieldHeight);
        dialog.feedbackInput = AddField(sheet, "Words", "What is it about?", LongestLetter, hasManyLines: true).Place(Anchor.Top, 0, -282, FieldWidth, 310);
        dialog.submit = AddSubmit(sheet, dialog.OnSubmitFeedback);
        panel.Add(dialog);
        return dialog;
    }

    private static SubmitEmailUI AddEmail(SceneObject canvas)
    {
        var (panel, sheet) = MenuParts.Note(canvas, "Email", 430);
        SubmitEmailUI dialog = new();
        AddHead(sheet, "support/gull-post", "NEWS BY POST");
        Ui.Text(sheet, "Where shall the gull bring it?", 25, Palette.SoftInk).Place(Anchor.Top, 0, -126);
        dialog.emailInput = AddField(sheet, "NewsTo", "Your e-mail", LongestEmail).Place(Anchor.Top, 0, -180, FieldWidth, FieldHeight);
        dialog.emailInput.Submitted += _ => dialog.OnSubmitEmail();
        dialog.submit = AddSubmit(sheet, dialog.OnSubmitEmail);
        panel.Add(dialog);
        return dialog;
    }

    private static void AddHead(SceneObject sheet, string picture, string title)
    {
        Ui.Image(sheet, picture).Place(Anchor.Top, 0, 46, 124, 124).IsTouchable = false;
        Ui.Text(sheet, title, 38, Palette.Ink).Heavy().Place(Anchor.Top, 0, -74);
    }

    private static InputField AddField(SceneObject sheet, string name, string placeholder, int longest, bool hasManyLines = false)
    {
        var field = Ui.Input(sheet, "support/field", placeholder, 25, above: hasManyLines ? 18 : 0, name: name);
        (field.LongestContent, field.HasManyLines) = (longest, hasManyLines);
        return field;
    }

    private static Button AddSubmit(SceneObject sheet, Action clicked)
    {
        var button = MenuParts.Click(Ui.Button(sheet, "menus/button-teal-rest", "SEND", clicked, "Send")).Sounding(ButtonSoundType.se_bt_ok)
            .Place(Anchor.Bottom, 0, -30, 300, 104);
        button.IsFirstForKeys = true;
        return button;
    }
}
