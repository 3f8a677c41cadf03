namespace Bopster;

/// <summary>Builds what the result scene tells: how a song went, how far a lost one came, and how a story week ended.</summary>
internal static class ResultPanels
{
    /// <summary>The loading picture has just gone.</summary>
    private const float HeadlineSeconds = 0.2f;

    /// <summary>The stars land one after another, while the score still counts.</summary>
    private const float FirstStarSeconds = 0.35f;
    private const float StarSeconds = 0.3f;

    public const float LabelSize = 46;

    /// <summary>The card without its margins.</summary>
    private const float TableWidth = 504;

    /// <summary>What was sung, the best so far, each judgement below its word, and what else counts.</summary>
    private static ResultTable.Place[] SongResult(string best) =>
    [
        new(0, -152, TableWidth, 20), Best(best),
        new(-180, -30, 130, 36, "hud/perfect"), new(-58, -30, 110, 36, "hud/good"), new(68, -30, 110, 36, "hud/cool"), new(192, -30, 110, 36, "hud/bad"),
        new(-196, -112, 110, 30, "Misses"), new(-64, -112, 140, 30, "Accuracy"), new(134, -112, 236, 30, "In this bay"),
    ];

    /// <summary>Without a star the headline is "You made it", otherwise "You shine".</summary>
    private static bool HasStar => GameResultSceneController.StarsFor(DataTransaction.Instance.gameAccuracy) > 0;

    public static SceneObject BuildResult(SceneObject canvas)
    {
        var panel = Ui.Holder(canvas, "song result");
        Headline(panel, HasStar ? "result/words-you-shine" : "result/words-you-made-it");

        // The songs of a story are counted together, from one to the next.
        var level = LevelController.ins!;
        bool isFirst = level.currentScore == DataTransaction.Instance.matchRecorder?.Score;
        var (card, table, score) = Card(panel, isFirst ? "Score" : "Tonight", SongResult(level.IsStoryMode() ? "Best night" : "High score"));
        Ui.Image(card, "result/stitches").Place(Anchor.Center, 0, -58);
        if (level.PlayMode.EarnsStars)
        {
            Stars(card);
        }

        var result = panel.Add<ZorvGameResult>(r => (r.txtResult, r.score, r.newBest) = (table, score, BuildNewBest(card)));
        result.banner = Promotions.AddToResult(panel);
        var row = Row(panel);
        result.btnReplay = MenuParts.Round(row, "menus/again", "again", result.OnClickBtnReplay).Place(Anchor.Center, -238, 0).Object;
        result.btnHome = MenuParts.Round(row, "menus/back", "home", result.OnClickBtnHome).Place(Anchor.Center, 238, 0).Object;
        result.btnNext = Onward(Press(row, "menus/button-lantern-rest", "NEXT", result.OnClickBtnNext).Place(Anchor.Center, 0, 0, 314, 108)).Object;
        (result.btnUnlockAndNext, result.txtNumAdsRemainNextSong) = Locked(row, "NEXT", 0, 314, result.OnClickBtnUnlockAndNext);
        (result.btnUnlockAndReplay, result.txtNumAdsRemainCurrentSong) = Locked(row, null, -238, 90, result.OnClickBtnUnlockAndReplay);
        panel.SetActive(false);
        return panel;
    }

    /// <param name="loser">Who stands on the stage behind the panel; without anybody there Pip sits on it.</param>
    public static SceneObject BuildGameOver(SceneObject canvas, GameResultSceneController scene, Character? loser)
    {
        var panel = Ui.Holder(canvas, "game over");
        var words = Headline(panel, "result/words-once-more");
        var pip = PlayDisplay.Group(panel, "pip", new(Anchor.Center, new(0, 120), 1.12f), new(Anchor.Left + new Vector2(0.33f, 0), new(0, -60), 1.6f));
        if (loser is null)
        {
            Ui.Image(pip, "result/pip-on-his-bag").Place(Anchor.Center, 0, 0);
        }
        else
        {
            // Larger than on a stage, so that everybody fills the place of that picture.
            var feet = Ui.Holder(pip, "feet").Place(Anchor.Center, -11, -206, 0, 0).Transform;
            feet.LocalScale = new(1.53f);
            loser.Object.Parent!.Add<FollowsControl>(s => s.place = feet);
        }

        Ui.Image(pip, "result/soup").Place(Anchor.Center, 214, -150);
        var sung = BuildSungShare(panel);
        var controller = panel.Add<GameOverController>(g =>
        {
            g.listGameOverObject = loser is null ? [words, pip] : [words, pip, loser.Object];
            g.animator = loser?.animator ?? pip.Add<Animator>(a => a.Controller = Goodbye());
        });
        var row = PlayDisplay.Group(panel, "buttons", new(Anchor.Bottom, new(0, 152)), new(Anchor.Right, new(-420, -150), 1.3f));
        controller.btnReplay = Press(row, "menus/button-lantern-rest", "SING AGAIN", controller.OnBtnReplayClick).Place(Anchor.Center, 0, 56, 418, 110).Lettered(LabelSize).Object;
        (controller.btnUnlockAndReplay, controller.txtNumAdsRemain) = Locked(row, "SING AGAIN", 0, 418, controller.OnClickBtnUnlockAndReplay);
        controller.btnUnlockAndReplay.Transform.LocalY += 56;
        MenuParts.Round(row, "menus/back", "home", GoBack).Place(Anchor.Center, 0, -58);
        BoostNotice(panel, scene, "ItemBoostUseAuto", "Juno brought tea. Twice the breath for this song!", static () => ActiveBoostFlags.healthActive = true);
        BoostNotice(panel, scene, "ItemGhostTappingBoostUseAuto", "The gulls look away. Wrong taps don't count this time!", static () => ActiveBoostFlags.ghostTapActive = true);
        BoostNotice(panel, scene, "ItemLuckyStarBoostUseAuto", "A lucky star comes along for this song!", static () => ActiveBoostFlags.luckyStarActive = true);
        panel.SetActive(false);
        return panel;

        // On the sheet of the story one finds what the panel has advised.
        void GoBack()
        {
            if (LevelController.ins!.gameMode == GameMode.StoryMode)
            {
                ModeSelectController.ReturnToStory();
            }

            scene.OnBtnHomeClick();
        }
    }

    public static SceneObject BuildWeekClear(SceneObject canvas, GameResultSceneController scene)
    {
        var panel = Ui.Holder(canvas, "week clear");
        Headline(panel, HasStar ? "result/words-you-shine" : "result/words-you-made-it");
        var (card, table, score) = Card(panel, "This week", [new(0, 160, TableWidth, 22), Best("Best week")]);
        panel.Add<ZorvWeekClear>(w =>
        {
            (w.txtResult, w.score) = (table, score);
            (w.gUnlockWeek, w.txtResult2) = Sign(panel, "next week", "");
            (w.gStoryTold, _) = Sign(panel, "story told", "<color=#FBEF73>THE LIGHTHOUSE IS LIT</color>\nAnd the whole bay saw who did it.");
            var strip = StoryPanel.AddStrip(card).Place(Anchor.Center, 0, -42);
            strip.Transform.LocalScale = new(0.74f);
            MenuParts.Arrive(strip, 0, 0, scale: 0.8f);
            strip.SetActive(false);
            w.weekProgressionUI = strip.Get<WeekProgressionUI>();
        });
        var row = Row(panel);
        Onward(Press(row, "menus/button-lantern-rest", "SAIL ON", scene.OnBtnClearWeekClick).Place(Anchor.Center, 0, 0, 340, 108));
        MenuParts.Round(row, "menus/home", "home", scene.OnBtnClearWeekHomeClick).Place(Anchor.Center, 238, 0);
        panel.SetActive(false);
        return panel;
    }

    // Nailed to the card when there is something to tell.
    private static (SceneObject Sign, Text Words) Sign(SceneObject panel, string name, string words)
    {
        var sign = PlayDisplay.Group(panel, name, new(Anchor.Bottom, new(0, 228)), new(Anchor.Right, new(-420, -77), 1.3f));
        Ui.Image(sign, "menus/board").Place(Anchor.Center, 0, -14, 530, 96);
        var text = Ui.Text(sign, words, 23, Palette.Paper).Outlined(3).Place(Anchor.Center, 0, -12, 490, 84);
        text.Wraps = true;
        MenuParts.Arrive(sign, 0, 40);
        sign.SetActive(false);
        return (sign, text);
    }

    private static SceneObject BuildSungShare(SceneObject panel)
    {
        const float WayLength = 420, WayY = -34, Line = 27;
        float extra = SungShare.EasierWay is null ? 0 : Line;
        var card = PlayDisplay.Group(panel, "sung", new(Anchor.Bottom, new(0, 362)), new(Anchor.Right, new(-420, 170), 1.3f));
        Ui.Image(card, "menus/panel").Place(Anchor.Center, 0, extra / 2, 564, 176 + extra);
        var way = Ui.Slider(card, "menus/slider-track", "menus/slider-fill", "menus/slider-knob").Place(Anchor.Center, -14, WayY, WayLength, 30);
        way.IsInteractable = false;
        Ui.Image(card, "menus/lighthouse").Place(Anchor.Center, (WayLength / 2) + 20, WayY + 20).Transform.LocalScale = new(0.34f);
        card.Add<SungShare>(sung =>
        {
            sung.words = Ui.Text(card, "", 32, Palette.Ink).Heavy().Place(Anchor.Center, 0, 52 + extra);
            sung.easier = Ui.Text(card, "", 22, Palette.SoftInk).Place(Anchor.Center, 0, 16 + extra);
            sung.advice = Ui.Text(card, "", 22, Palette.SoftInk).Place(Anchor.Center, 0, 16);
            sung.way = way;
            sung.flag = Ui.Image(way, "menus/flag").Rect;
        });
        return card;
    }

    public static SceneObject Headline(SceneObject panel, string words)
    {
        var place = PlayDisplay.Group(panel, "headline", new(Anchor.Top, new(0, -92), 0.86f), new(Anchor.TopLeft + new Vector2(0.33f, 0), new(0, -130), 1.3f));
        Ui.Image(place, words).Place(Anchor.Center, 0, 0).Object.Add<PopIn>(p => (p.from, p.after) = (1.8f, HeadlineSeconds));
        return place;
    }

    private static ResultTable.Place Best(string name) => new(0, 63, TableWidth, 27, name, IsLine: true);

    // One large number; everything else is written in ink.
    private static (SceneObject Card, ResultTable Table, NumberRunning Score) Card(SceneObject panel, string counted, ResultTable.Place[] places)
    {
        const float ScoreY = 112;
        var card = PlayDisplay.Group(panel, "card", new(Anchor.Bottom, new(0, 380)), new(Anchor.Right, new(-420, 120), 1.3f));
        Ui.Image(card, "menus/panel").Place(Anchor.Center, 0, 0, 560, 390);
        Ui.Image(card, "result/stitches").Place(Anchor.Center, 0, 36);
        Ui.Text(card, counted, 26, Palette.SoftInk).Aligned(Align.Start).Place(Anchor.Center, 0, ScoreY, TableWidth, 36);
        var digits = Ui.Make<StickerNumber>(card, "score").Place(Anchor.Center, 256, ScoreY, 0, 0);
        digits.Show("0");
        var score = digits.Object.Add<NumberRunning>(n => (n.show, n.isDotFormat) = (digits.Show, true));
        return (card, Ui.Make<ResultTable>(card, "told", t => t.places = places).Place(Anchor.Center, 0, 0, 0, 0), score);
    }

    private static void Stars(SceneObject card)
    {
        int earned = GameResultSceneController.StarsFor(DataTransaction.Instance.gameAccuracy);
        (float X, float Y, float Size)[] stars = [(-122, 186, 88), (0, 204, 116), (122, 186, 88)];
        for (int i = 0; i < stars.Length; i++)
        {
            var (x, y, size) = stars[i];
            Ui.Image(card, "menus/star-empty").Place(Anchor.Center, x, y, size, size);
            if (i < earned)
            {
                int turn = i;
                Ui.Image(card, "menus/star-full").Place(Anchor.Center, x, y, size, size)
                    .Object.Add<PopIn>(p => (p.from, p.after, p.sound) = (2.2f, FirstStarSeconds + (turn * StarSeconds), "star"));
            }
        }
    }

    private static SceneObject BuildNewBest(SceneObject card)
    {
        var ribbon = Ui.Image(card, "menus/ribbon").Place(Anchor.Center, -40, 64);
        ribbon.Transform.Angle = 4;
        Ui.Text(ribbon, "NEW BEST", 22, Palette.Ink).Heavy().Place(Anchor.Center, 0, 0);
        ribbon.Object.Add<PopIn>();
        ribbon.Object.SetActive(false);
        return ribbon.Object;
    }

    // Its arrows say that it leads on.
    public static Button Onward(Button button)
    {
        const float ArrowsWidth = 84;
        button.Lettered(LabelSize).Object.GetInChildren<Text>(hidden: true)!.Stretch(24, 8, ArrowsWidth, 4);
        Ui.Image(button, "result/go-on").Place(Anchor.Right, -50, 2).IsTouchable = false;
        return button;
    }

    public static SceneObject Row(SceneObject panel) =>
        PlayDisplay.Group(panel, "buttons", new(Anchor.Bottom, new(0, 108)), new(Anchor.Right, new(-420, -330), 1.3f));

    public static Button Press(SceneObject parent, string sprite, string label, Action clicked) =>
        MenuParts.Click(Ui.Button(parent, sprite, label, clicked));

    // A button for which a card is watched, and a line that says so.
    public static (SceneObject Button, Text Count) Locked(SceneObject row, string? label, float x, float width, Action clicked)
    {
        if (label is null)
        {
            var again = MenuParts.Round(row, "menus/again", "again", clicked).Place(Anchor.Center, x, 0);
            Ui.Image(again, "menus/watch").Place(Anchor.TopRight, 8, 18, 56, 56).IsTouchable = false;
            var number = Ui.Text(again, "", 26, Palette.Paper);
            MissingCards.Explain(number, Ui.Text(again, "", 20, Palette.Paper).Outlined(4, Palette.Ink).Place(Anchor.Bottom, 0, -26));
            return (again.Object, number);
        }

        const float Beside = 70;
        var button = Press(row, "menus/button-teal-rest", label, clicked).Place(Anchor.Center, x, 0, width, 108).Lettered(LabelSize);
        var words = button.Object.GetInChildren<Text>(hidden: true)!.Stretch(Beside, 8, 18, 4);
        Ui.Image(button, "menus/watch").Place(Anchor.Left, 14, 6, 62, 62).IsTouchable = false;
        var count = Ui.Text(button, "", 30, Palette.Ink);
        MissingCards.Explain(count, Ui.Text(button, "", 26, Palette.Ink).Place(Anchor.Bottom, 26, 20), words);
        return (button.Object, count);
    }

    private static void BoostNotice(SceneObject panel, GameResultSceneController scene, string name, string words, Action grant)
    {
        var notice = Ui.Holder(panel, name);
        notice.Add<Canvas>(static c => c.SortingOrder = BadgeNotice.Order + 1);
        var paper = PlayDisplay.Popup(notice, 470, 400);
        Ui.Image(paper.Object, "menus/gift").Place(Anchor.Top, 0, -44, 96, 96);
        var text = Ui.Text(paper.Object, words, 28, Palette.Ink).Place(Anchor.Center, 0, -4, 380, 110);
        text.Wraps = true;
        Press(paper.Object, "menus/button-lantern-rest", "SING", () =>
        {
            if (scene.Leave())
            {
                grant();
                scene.AllowActiveScene();
            }
        }).Place(Anchor.Bottom, 0, 40, 240, 88);
        MenuParts.Round(paper.Object, "menus/back", "home", scene.OnBtnHomeClick).Place(Anchor.TopRight, 24, 24);
        notice.SetActive(false);
    }

    // Pip breathes on his bag; when the player goes on he hops off it.
    private static AnimatorController Goodbye()
    {
        Clip sits = new()
        {
            Name = "sits",
            Seconds = 2,
            Loop = true,
            Tracks = [new("", Animated.Angle, [new(0, -0.8f, Ease.InOutSine), new(1, 0.8f, Ease.InOutSine), new(2, -0.8f, Ease.InOutSine)])],
        };
        Clip hops = new()
        {
            Name = "hops",
            Seconds = 0.9f,
            Tracks = [new("", Animated.Angle, [new(0, 0), new(0.15f, -7, Ease.OutQuad), new(0.45f, 9, Ease.OutBack), new(0.8f, 0, Ease.InOutSine)])],
        };
        return new()
        {
            Name = "goodbye",
            Parameters = [new(GameOverController.Confirm, ParameterKind.Trigger)],
            States = [new("sits", sits), new("hops", hops)],
            Transitions = [new(null, "hops", GameOverController.Confirm)],
        };
    }
}
