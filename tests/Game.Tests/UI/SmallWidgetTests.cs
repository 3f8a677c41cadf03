/*
 * Checks small scene components one at a time: tabs, option rows, running numbers, typed text,
 * popups, looping motion, panels, feature switches and pictures. The constructor builds one game
 * run with a canvas, on which the tests hang the component they need. They then click, press keys
 * or let frames pass, and read the objects' state. The remote table starts out not ready, so a
 * test decides for itself when its values arrive.
 */
namespace Bopster.Game.Tests.UI;

/// <summary>The small components that scenes are built from, each as a player sees it.</summary>
public sealed class SmallWidgetTests : IDisposable
{
    /// <summary>
    /// Only the test of switched features sets IsReady; for the others these values stay out of
    /// play.
    /// </summary>
    private readonly RemoteTable remote = new(new Dictionary<string, string> { ["OCHALLEGE"] = "1", ["OSKYRAIL"] = "0", ["OTWOBP"] = "on" }) { IsReady = false };
    private readonly GameRun run;
    private readonly SceneObject canvas;

    public SmallWidgetTests()
    {
        run = new(remote: remote);
        canvas = Ui.Canvas(run.World.Scenes.Active, "canvas", 0).Object;
        run.Frames();
    }

    private SilentApplication Program => (SilentApplication)run.World.Sources.Application;

    [Fact]
    public void OneTabOfAGroupIsOnAndATabAloneIsASwitch()
    {
        var group = Ui.Holder(canvas, "group");
        group.Add<TabController>();
        TabHeader[] tabs = [.. Enumerable.Range(0, 3).Select(_ => Tab(group))];
        var alone = Tab(canvas);
        run.Frames(2);

        tabs[0].setActive(true);
        alone.setActive(true);
        // Switching on the third tab must switch off the first, but not the one that stands
        // outside the group.
        tabs[2].setActive(true);

        Assert.Equal([false, false, true], tabs.Select(t => t.listObjActive[0].ActiveSelf));
        Assert.Equal([true, true, false], tabs.Select(t => t.objInActive!.ActiveSelf));
        Assert.Equal([Color.White, Color.White, GameSettings.MAIN_COLOR], tabs.Select(t => t.text!.Color));
        Assert.True(alone.active);
        // A group may have no tab on: switching off the active one brings back no other.
        tabs[2].setActive(false);
        Assert.DoesNotContain(tabs, t => t.active);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void OptionsAreSteppedThroughToTheirEndsOrAround(bool isCircle)
    {
        var row = Ui.Holder(canvas, "row").Add<CustomSelectOptionUI>(o =>
        {
            o.isCircleLoop = isCircle;
            o.optionObjs = [.. Enumerable.Range(0, 3).Select(i => Ui.Holder(canvas, "option " + i))];
            (o.btnNext, o.btnPrevious) = (Ui.Button(canvas, null), Ui.Button(canvas, null));
        });
        run.Frames();
        List<int> told = [];
        // Both directions report to one list, so it shows the order of all moves.
        row.onNextAction = told.Add;
        row.onPreviousAction = told.Add;

        // Clicks and notes the state after each click. The sum of the active options' indices
        // equals the selected index while one option is active; two active at once, say 1 and 2,
        // would give 3 and fail.
        int[] Steps(Button button, int count) => [.. Enumerable.Range(0, count).Select(_ =>
        {
            button.Click();
            return row.optionObjs.Select((o, i) => o.ActiveSelf ? i : 0).Sum();
        })];

        // From option 0, a circle goes 1, 2, 0, 1, while a plain row stops at 2.
        Assert.Equal(isCircle ? [1, 2, 0, 1] : [1, 2, 2, 2], Steps(row.btnNext, 4));
        // A plain row hides the button at its end; a circle never reaches one.
        Assert.Equal(isCircle, row.btnNext.Object.ActiveSelf);
        // Continues from where the steps forward ended: at 1 in a circle, at 2 in a plain row.
        Assert.Equal(isCircle ? [0, 2, 1, 0] : [1, 0, 0, 0], Steps(row.btnPrevious, 4));
        // A click that moves nothing isn't reported: a plain row tells 4 of the 8 clicks.
        Assert.Equal(isCircle ? [1, 2, 0, 1, 0, 2, 1, 0] : [1, 2, 1, 0], told);
        row.SetCurrentSelection(2);
        // With three options the valid indices are 0 to 2; 3 is ignored and the selection stays.
        row.SetCurrentSelection(3);
        Assert.Equal(2, row.GetCurrentSelection());
    }

    [Theory]
    [InlineData(0, 1000, 1, 63, "1,000")]
    [InlineData(10, 0, 5, 10, "0")]
    [InlineData(5, 5, 1, 1, "5")]
    public void ANumberRunsToItsEndAndTellsItOnce(double from, double to, float seconds, int frames, string last)
    {
        var number = Ui.Text(canvas, "").Object.Add<NumberRunning>(n => n.isDotFormat = true);
        int done = 0, steps = 0;
        number.startRun(from, to, seconds, () => done++);
        // Steps goes up once for each frame that was run, as it isn't touched once done is set.
        // The bound of 1000 ends the loop if the callback never comes.
        while (done == 0 && steps++ < 1000)
        {
            run.Frames();
        }

        // Extra frames would reveal a second callback.
        run.Frames(3);
        // The run can end before its time: 10 down to 0 over five seconds takes just 10 frames,
        // and equal ends take one.
        Assert.Equal((frames, 1, last), (steps, done, number.text!.Content));
    }

    [Fact]
    public void AnotherLineIsTypedToItsEndBeforeItHides()
    {
        var text = Ui.Text(canvas, "");
        var line = text.Object.Add<TextAnimation>(t => t.textUI = text);
        line.Play("a first long line");
        run.Seconds(0.6);
        // Starts while the first line is still on show; the old line must neither continue nor
        // hide the new one early.
        line.Play("<color=#FFB627>kelp</color>!");
        run.Seconds(0.3);
        // The content is the complete text with its markup from the start; typing only raises the
        // number of visible characters. Of the five in "kelp!", between one and four are visible
        // by now.
        Assert.Equal("<color=#FFB627>kelp</color>!", text.Content);
        Assert.InRange(text.VisibleCharacters!.Value, 1, 4);
        Assert.True(line.Object.IsActive);
        run.Seconds(1.2);
        Assert.False(line.Object.IsActive);
    }

    [Fact]
    public void WhoLikesTheGameIsLedToItsPageOnce()
    {
        var marks = (Here: Ui.Holder(canvas, "here").Place(Anchor.Center, 0, 0), Away: Ui.Holder(canvas, "away").Place(Anchor.Center, 0, 2000));
        var panel = Ui.Holder(canvas, "rate").Place(Anchor.Center, 0, 2000).Add<RatePopup>(r =>
        {
            (r.showPos, r.hidePos) = (marks.Here.Rect(), marks.Away.Rect());
            (r.status, r.btnYes, r.btnNo) = (Ui.Text(canvas, ""), Ui.Button(canvas, null, "yes"), Ui.Button(canvas, null, "no"));
        });
        run.Frames();
        // RandomShow leaves it to chance, so it is tried up to 100 times until the panel appears.
        for (int i = 0; i < 100 && !panel.isShow(); i++)
        {
            panel.RandomShow();
        }

        // Height 0 is the shown place and 2000 the hidden one, as set by the two marks.
        Assert.Equal((RatePopup.enjoy, 0f), (panel.status.Content, panel.rectTransform!.AnchoredPosition.Y));
        panel.btnYes.Click();
        // The first yes sends the panel away at once, and it returns with the second question
        // within a quarter of a second.
        Assert.Equal(2000, panel.rectTransform.AnchoredPosition.Y);
        run.Seconds(0.25);
        Assert.Equal((RatePopup.like, true), (panel.status.Content, panel.isShow()));
        panel.btnYes.Click();

        Assert.Equal(GameSettings.STORE_LINK, Assert.Single(Program.OpenedLinks).OriginalString);
        // After the link was opened, a hundred more tries must not bring the panel back.
        for (int i = 0; i < 100; i++)
        {
            panel.RandomShow();
        }

        Assert.False(panel.isShow());
    }

    [Fact]
    public void TheBackKeyAsksBeforeTheGameEnds()
    {
        Notices.Add(run.World.Scenes.Active, asksBeforeExit: true);
        run.Frames();
        var popup = run.World.Scenes.Find<ExitGamePopup>()!;
        // Presses 0, 2 and 4 open the question, 1 and 3 close it. The odd count leaves it open for
        // the buttons below.
        for (int press = 0; press < 5; press++)
        {
            run.Input.KeyDown(Key.Escape);
            // A frame runs after each change of the key, so that every press is seen as a new one.
            run.Frames();
            run.Input.KeyUp(Key.Escape);
            run.Frames();
            Assert.Equal(press % 2 == 0, popup.gShow.IsActive);
        }

        popup.btnNo.Click();
        Assert.False(popup.gShow.IsActive || Program.HasQuit);
        popup.btnYes.Click();
        Assert.True(Program.HasQuit);
    }

    /// <summary>What lies on top is closed first, and nobody is asked to leave behind a loading picture.</summary>
    [Fact]
    public void TheBackKeyClosesAMessageAndAsksNothing()
    {
        Notices.Add(run.World.Scenes.Active, asksBeforeExit: true);
        run.Frames();
        var question = run.World.Scenes.Find<ExitGamePopup>()!;
        var box = CommonPopup.ins!;
        int answers = 0;
        box.Show("Warning", "Locked", "Unlock", () => answers++, "Play", () => answers++, closeWhenTouchOut: true);
        // A box that may be closed from outside just closes, and neither answer is called.
        Escape();
        Assert.Equal((false, 0), (box.container.IsActive, answers));
        box.Show("ERROR", "Nothing there", "Home", () => answers++, closeWhenTouchOut: false);
        // A box that may not be closed from outside treats the key as its only answer, so the
        // count goes to 1.
        Escape();
        Assert.Equal(1, answers);
        box.Hide();
        // With the loading overlay up, the key must not open the exit question.
        SceneLoading.Instance.StartLoading();
        Escape();
        Assert.False(question.gShow.IsActive);

        void Escape()
        {
            // Half a second passes first, so the key never comes in the same moment as the box or
            // overlay it acts on.
            run.Seconds(0.5);
            run.Input.KeyDown(Key.Escape);
            run.Frames();
            run.Input.KeyUp(Key.Escape);
            run.Frames();
        }
    }

    [Fact]
    public void WhatMovesByItselfKeepsToItsWayAndStopsWithItsObject()
    {
        var swinging = run.Add<MovingLoop>();
        // Starts at 200, yet must swing between -50 and 50: the range counts from 0, not from the
        // starting place. The height of 7 is kept.
        var sliding = Ui.Holder(canvas, "sliding").Place(Anchor.Center, 200, 7).Add<MovingLopUI>(m => m.range = 50);
        var turning = run.Add<RotationLoop>(r => r.timePerLoop = 2);
        var wheel = Ui.Holder(canvas, "wheel").Add<Spinner>(s => s.Progress = s.Rect());
        var shaking = run.Add<ShakeRandom>(s => (s.minTime, s.maxTime, s.timeShake) = (1, 1, 1));
        List<float> swings = [], slides = [], shakes = [];
        // At 60 frames a second this is four seconds, or two full turns for the object with two
        // seconds per loop.
        for (int i = 0; i < 240; i++)
        {
            run.Frames();
            swings.Add(swinging.Transform.Position.X);
            slides.Add(sliding.Rect().AnchoredPosition.X);
            shakes.Add(shaking.Transform.Angle);
        }

        // The comparer adds up the errors at both ends, as sampled frames needn't hit the extremes
        // exactly.
        Assert.Equal((3f, -3f), (swings.Max(), swings.Min()), (a, b) => Math.Abs(a.Item1 - b.Item1) + Math.Abs(a.Item2 - b.Item2) < 0.02);
        Assert.Equal((50f, -50f), (slides.Max(), slides.Min()), (a, b) => Math.Abs(a.Item1 - b.Item1) + Math.Abs(a.Item2 - b.Item2) < 0.5);
        Assert.Equal(7, sliding.Rect().AnchoredPosition.Y);
        // IEEERemainder maps angles to -180 to 180, so 358 counts as 2 degrees off and not as 358.
        Assert.InRange(Math.Abs(Math.IEEERemainder(turning.Transform.Angle, 360)), 0, 4);
        // Subtracting 400 expects the wheel near 40 degrees, whole turns aside.
        Assert.InRange(Math.Abs(Math.IEEERemainder(wheel.Progress.Angle - 400, 360)), 0, 4);
        // Waiting and shaking take a second each: still up to frame 60, shaking to 120, still
        // again to 180. The windows leave a few frames free at the borders.
        Assert.All(shakes.Take(55).Concat(shakes.Skip(125).Take(50)), angle => Assert.Equal(0, angle, 3));
        Assert.Contains(shakes.Skip(60).Take(60), angle => Math.Abs(angle) > 15);

        shaking.Object.Destroy();
        run.Frames(2);
        // A tween left running would go on writing to an object that is gone.
        Assert.False(Tween.IsAnyRunning(shaking));
    }

    [Fact]
    public void APanelBringsWhatBelongsToItAndKeepsHiddenWhatItHid()
    {
        var panel = Ui.Holder(canvas, "panel").Add<ObjectDisplayController>();
        var shown = Ui.Holder(canvas, "shown");
        var both = Ui.Holder(canvas, "both");
        panel.listObjectsEnable = [shown, both];
        panel.listObjectsDisable = [both];
        var hint = Ui.Holder(panel.Object, "hint");
        hint.Add<HideOnDisable>();
        run.Frames();

        panel.Hide();
        // An object in both lists follows the second one, so it does the opposite of the panel: on
        // when the panel hides, off when it shows.
        Assert.Equal((false, false, true), (panel.Object.ActiveSelf, shown.ActiveSelf, both.ActiveSelf));
        panel.Show();
        Assert.Equal((true, true, false), (panel.Object.ActiveSelf, shown.ActiveSelf, both.ActiveSelf));
        // The hint went off together with its panel and must not come back when the panel does.
        Assert.False(hint.ActiveSelf);
    }

    [Fact]
    public void AFeatureThatIsSwitchedOffComesBackWithTheNextValues()
    {
        // The kept value for the first feature; the other two have none, and their cards start
        // visible.
        Prefs.SetText("OCHALLEGE", "-1");
        SceneObject[] cards = [.. ((RemoteSwitch[])[RemoteSwitch.CHALLENGE_MODE, RemoteSwitch.SKYRAIL_MODE, RemoteSwitch.TWO_BOPSTER_MODE]).Select(feature =>
        {
            var card = Ui.Holder(canvas, "card");
            card.Add<ObjectEnableController>(o => o.name = feature);
            return card;
        })];
        run.Frames();
        Assert.Equal([false, true, true], cards.Select(c => c.ActiveSelf));

        remote.IsReady = true;
        run.Frames(2);
        // The cards follow without being built again: "1" and "on" show theirs, "0" hides its own.
        Assert.Equal([true, false, true], cards.Select(c => c.ActiveSelf));
    }

    [Fact]
    public void APictureKeepsItsShapeAndAStretchedCopyFillsItsParent()
    {
        var image = Ui.Image(canvas, "singers/pip/icon").Place(Anchor.Center, 0, 0, 300, 10);
        var size = image.Sprite!.Size;
        ImageUtils.FitHeightToSprite(image);
        // The width of 300 stays and the height follows the sprite, replacing the 10; a square
        // sprite would give 300 by 300.
        Assert.Equal(new Vector2(300, 300 * size.Y / size.X), image.Rect.SizeDelta);

        Template sheet = new("sheet", static () => Ui.Fill(null, Color.White).Object);
        var parent = Ui.Holder(canvas, "parent").Place(Anchor.Center, 40, 0, 200, 100);
        var copy = ImageUtils.CreateFromTemplate<Image>(sheet, parent, keepWorld: false);
        // The copy takes the size of its new parent, although the template was built without one.
        Assert.Equal(new Vector2(200, 100), copy.Rect.Size);
    }

    public void Dispose() => run.Dispose();

    /// <summary>
    /// A tab with one object for each state and a label, so that a test can see all that setActive
    /// changes.
    /// </summary>
    private static TabHeader Tab(SceneObject parent) => Ui.Holder(parent, "tab").Add<TabHeader>(t =>
    {
        t.listObjActive = [Ui.Holder(t.Object, "on")];
        t.objInActive = Ui.Holder(t.Object, "off");
        t.text = Ui.Text(t.Object, "tab");
    });
}
