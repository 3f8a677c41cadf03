namespace Bopster;

/// <summary>Builds what lies over the stage while a song is played.</summary>
internal static class PlayDisplay
{
    /// <summary>How dark the picture is behind a panel.</summary>
    public const float Dusk = 0.8f;

    private const int DisplayOrder = 200;

    /// <summary>Above everything that a play shows, a lesson included.</summary>
    private const int PanelOrder = 220;

    /// <summary>In a wide window the canvas has more units, and the singers' side of it is this share of the width.</summary>
    private const float WideScale = 2.15f;
    private const float SingersShare = 0.34f;

    /// <summary>Middle of the lanes in a wide window, from its right edge.</summary>
    private const float WideLanesX = -341;

    /// <summary>The pause button stands beside the lanes, never over a note.</summary>
    private const float WidePauseX = -750;

    /// <summary>The judgement pop-up of stages without their own.</summary>
    public static Template JudgementText => new("judgement", Judgement.Build);

    public static (GameUI Display, HealthBar Health) Build<TDisplay>(Scene scene, Func<SceneObject, Bars> buildBars)
        where TDisplay : GameUI, new()
    {
        var canvas = Ui.Canvas("display", DisplayOrder);
        var root = canvas.Object;
        var bars = buildBars(root);
        root.Add<FpsCounter>(c => c._fpsText = BuildFrameRate(root, bars.UprightFrameRate));
        var info = BuildInfo(root);
        var display = root.Add<TDisplay>(ui =>
        {
            ui.textInfo = info;
            (ui.gStartGameCountDown, ui.listCountDown) = BuildCountdown(root);
            ui.gButtonSkip = BuildSkip(root, "SKIP", static () => GameController.THIS?.SkipAnimation());
            ui.gButtonSkipTutorial = BuildSkipTutorial(root);
        });
        var panels = Ui.Canvas(scene, "panels", PanelOrder).Object;
        var dimmer = panels.Add<PanelDimmer>(d => d.dusk = Dim(panels));
        var pausePanel = dimmer.pausePanel = PausePanel.Build(panels, display);
        var pause = Ui.Button(root, "hud/pause", null, () => display.OnPauseButtonClick(pausePanel));
        pause.AnswersEscape = true;
        pause.Object.Add<WindowRect>(r => (r.Upright, r.Wide) = (bars.UprightPause, bars.WidePause));
        display.gReplayScreen = Revival.Build(panels, display, isAuto: false);
        display.gReplayAutoScreen = Revival.Build(panels, display, isAuto: true);
        display.pauseButton = pause.Object;
        display.bottomGroups = [info.Object];
        display.listStartGame = [bars.Health.Object, bars.Time.Object, info.Object, pause.Object];
        scene.Add(root);
        return (display, bars.Health);
    }

    /// <summary>The bars of a song, at the top of the picture or of the singers' side.</summary>
    public static Bars BuildBars<THealth>(SceneObject root)
        where THealth : HealthBar, new()
    {
        var top = TopGroup(root);
        return new(
            BuildHealth<THealth>(top, Palette.Lantern, null),
            BuildTime(top, isLit: false),
            UprightPause: new(Anchor.TopRight, new(-48, -52)),
            WidePause: new(Anchor.TopRight, new(WidePauseX, -71), 1.3f));
    }

    /// <summary>A group that stands at one place in an upright window and at another in a wide one.</summary>
    public static SceneObject Group(SceneObject parent, string name, WindowRect.Place upright, WindowRect.Place wide)
    {
        var group = Ui.Make<WindowRect>(parent, name, r => (r.Upright, r.Wide) = (upright, wide));
        group.Rect().SizeDelta = Vector2.Zero;
        return group.Object;
    }

    /// <summary>A paper in the middle of a panel, larger in a wide window, with the picture behind it dimmed.</summary>
    public static Image Popup(SceneObject panel, float width, float height)
    {
        Dim(panel).Alpha = Dusk;
        return Paper(panel, width, height);
    }

    /// <summary>The paper alone. It lands sooner than the sheets of the menus, because it interrupts a song.</summary>
    /// <param name="after">Seconds until it comes.</param>
    public static Image Paper(SceneObject panel, float width, float height, float after = 0)
    {
        var place = Group(panel, "place", new(Anchor.Center, Vector2.Zero), new(Anchor.Center, Vector2.Zero, 1.5f));
        var paper = Ui.Image(place, "menus/popup").Place(Anchor.Center, 0, 0, width, height);
        paper.Object.Add<PopIn>(p => (p.from, p.after, p.seconds) = (0.9f, after, 0.05f));
        return paper;
    }

    /// <param name="theirs">Null for the common red stripes.</param>
    public static HealthBar BuildHealth<T>(SceneObject? top, Color mine, Color? theirs)
        where T : HealthBar, new()
    {
        const float Left = 60, Width = 438.5f, Middle = -50, Height = 23.7f;
        var holder = Ui.Make<T>(top, "health");
        holder.Place(Anchor.TopLeft, 0, 0, 0, 0);
        holder.Object.Group().IsTouchable = false;
        At(Ui.Image(holder.Object, "hud/health-back"), Left + (Width / 2), Middle);
        holder.myHealthImage = At(Ui.Image(holder.Object, "hud/health-fill", "mine"), Left + (Width / 2), Middle);
        holder.myHealthImage.Color = mine;
        holder.opHealthImage = holder.fillImage = At(
            Ui.Image(holder.Object, theirs is null ? "hud/health-other" : "hud/health-fill", "theirs"), Left + (Width / 2), Middle);
        holder.fillImage.Color = theirs ?? Color.White;
        holder.fillImage.Fill = FillWay.LeftToRight;
        At(Ui.Image(holder.Object, "hud/health-shine"), Left + (Width / 2), Middle);

        // The slider tells the player's share, which grows from the right.
        holder.iconSlider = Ui.Make<Slider>(holder.Object, "border", s => s.IsInteractable = false);
        At(holder.iconSlider, Left + (Width / 2), Middle).Rect().SizeDelta = new(Width, Height);
        holder.iconSlider.Transform.LocalScale = new(-1, 1, 1);
        holder.iconSlider.Knob = Ui.Image(holder.iconSlider.Object, "hud/health-flame").Rect();
        holder.opIcon = At(Ui.Image(holder.Object, (Sprite?)null, "their face"), 44, -50);
        holder.myIcon = At(Ui.Image(holder.Object, (Sprite?)null, "my face"), 500, -50);
        holder.opIcon.Rect().SizeDelta = holder.myIcon.Rect().SizeDelta = new(82, 82);
        holder.opIcon.Object.Add<BeatBounce>();
        holder.myIcon.Object.Add<BeatBounce>();
        return holder;
    }

    /// <param name="isLit">The lighthouse at the end burns already.</param>
    public static MusicTimeBar BuildTime(SceneObject? top, bool isLit)
    {
        const float Left = 84, Width = 356, Middle = -82;
        var bar = Ui.Make<MusicTimeBar>(top, "time");
        bar.Place(Anchor.TopLeft, 0, 0, 0, 0);
        bar.Object.Group().IsTouchable = false;
        At(Ui.Image(bar.Object, "hud/time-rope"), Left + (Width / 2), Middle);
        var lit = At(Ui.Image(bar.Object, "hud/time-rope-lit"), Left + (Width / 2), Middle);
        lit.Fill = FillWay.LeftToRight;
        At(Ui.Image(bar.Object, isLit ? "hud/time-lighthouse-lit" : "hud/time-lighthouse"), Left + Width, Middle + 6);
        bar.sliderTime = Ui.Make<Slider>(bar.Object, "song", s => s.IsInteractable = false);
        At(bar.sliderTime, Left + (Width / 2), Middle - 2).Rect().SizeDelta = new(Width, 10);
        bar.sliderTime.FillImage = lit;
        bar.sliderTime.Knob = Ui.Image(bar.sliderTime.Object, "hud/time-lantern").Rect();
        bar.txtTimeLeft = At(Ui.Text(bar.Object, "", 17, Palette.Paper).Outlined(3), Left + Width + 34, Middle - 16);
        return bar;
    }

    private static SceneObject TopGroup(SceneObject root) =>
        Group(root, "top", new(Anchor.TopLeft, Vector2.Zero), new(Anchor.TopLeft, new(10, 0), WideScale));

    private static Group Dim(SceneObject parent) => Ui.Fill(parent, Palette.Night, "dusk").Object.Group();

    private static InfoRows BuildInfo(SceneObject root)
    {
        var info = Ui.Make<InfoRows>(root, "info");
        info.Rect().SizeDelta = new(620, 54);
        info.Object.Add<WindowRect>(r => (r.Upright, r.Wide) =
            (new(Anchor.Bottom, new(0, 29)), new(Anchor.BottomLeft + new Vector2(SingersShare, 0), new(0, 46), 1.6f)));
        return info;
    }

    private static Text BuildFrameRate(SceneObject root, WindowRect.Place upright)
    {
        var rate = Ui.Text(root, "", 15, Palette.Lilac, "frame rate").Outlined(3);
        rate.Object.Add<WindowRect>(r => (r.Upright, r.Wide) = (upright, new(Anchor.BottomLeft, new(60, 26), 1.6f)));
        return rate;
    }

    private static (SceneObject Group, SceneObject[] Pictures) BuildCountdown(SceneObject root)
    {
        var place = Group(root, "count", new(Anchor.Center, new(0, -120), 1.2f), new(Anchor.Right, new(WideLanesX, 60), 1.5f));
        var sign = Ui.Image(place, "hud/count-go");
        var group = Ui.Holder(place, "countdown");
        SceneObject[] pictures = [.. new[] { "1", "2", "3", "ready" }.Select(name => CountPicture(group, name))];
        sign.Object.SetActive(false);
        group.SetActive(false);
        group.Add<GoSign>(g => g.sign = sign);
        return (group, pictures);
    }

    private static SceneObject CountPicture(SceneObject group, string name)
    {
        var picture = Ui.Image(group, "hud/count-" + name).Object;
        picture.Add<PopIn>();
        picture.SetActive(false);
        return picture;
    }

    private static SceneObject BuildSkip(SceneObject root, string label, Action skip)
    {
        var button = Ui.Button(root, "menus/button-paper-rest", label, skip);
        button.AnswersEscape = true;
        button.Rect().SizeDelta = new(132, 66);
        button.Object.Add<WindowRect>(r => (r.Upright, r.Wide) = (new(Anchor.TopRight, new(-88, -60)), new(Anchor.TopRight, new(-120, -80), 1.3f)));
        button.Object.SetActive(false);
        return button.Object;
    }

    private static SceneObject BuildSkipTutorial(SceneObject root)
    {
        var button = Ui.Button(TopGroup(root), "menus/button-paper-rest", "SKIP SONG", static () => GameController.THIS?.NextLevel());
        At(button, 100, -138).Rect().SizeDelta = new(150, 56);
        return button.Object;
    }

    // Pieces of the top group are measured from its top left corner to their middle.
    private static T At<T>(T control, float x, float y)
        where T : Component
    {
        var rect = control.Rect();
        rect.AnchorMin = rect.AnchorMax = Anchor.TopLeft;
        rect.AnchoredPosition = new(x, y);
        return control;
    }

    /// <summary>What tells how the song stands, and where the pause button has room beside it.</summary>
    public sealed record Bars(HealthBar Health, MusicTimeBar Time, WindowRect.Place UprightPause, WindowRect.Place WidePause)
    {
        public WindowRect.Place UprightFrameRate { get; init; } = new(Anchor.BottomLeft, new(40, 18));
    }
}
