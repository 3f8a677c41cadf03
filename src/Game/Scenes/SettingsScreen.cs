namespace Bopster;

/// <summary>The settings over a menu: one row a setting, on a sheet that can be closed.</summary>
public static class SettingsScreen
{
    /// <summary>Above the menus and the strip at the bottom, below notices and loading overlays.</summary>
    private const int Order = 950;

    private const float RowWidth = 500;
    private const float RowHeight = 62;

    /// <summary>Free paper beside the columns, above the first row and below the last.</summary>
    private const float Margin = 54;
    private const float Above = 74;
    private const float Below = 64;

    /// <summary>What the sheet leaves free above and below itself, for its sign and the button on its lower edge.</summary>
    private const float Around = 130;

    private const float SwitchWidth = 104;
    private const float SwitchHeight = 58;

    private static readonly Color Line = Color.Hex("#E3B679");

    public static Template Template { get; } = new("Settings", Build);

    public static void Open() => Template.Create();

    private static SceneObject Build()
    {
        var canvas = Ui.Canvas("Settings", Order).Object;
        var arrival = MenuParts.Arrive(canvas, 0, 0);
        Ui.Fill(canvas, Palette.Ink with { A = 0.75f }, "Veil");
        var page = Ui.Holder(canvas, "Page");
        var sheet = Ui.Image(page, "menus/popup", "Sheet").Object;
        MenuParts.Arrive(sheet, 0, -160, turn: -4);
        SettingController settings = new();
        List<SceneObject> rows = [];
        AllMusic();
        foreach (var setting in SettingSwitch.All)
        {
            settings.Bind(setting, Switch(setting.Label, () => settings.OnSwitchClick(setting), IsOfUse(setting)));
        }

        settings.txtDelayTime = Stepper("Notes come later by", settings.OnMinusDelayTime, settings.OnAddDelayTime);
        settings.txtSkyrailPlayerSensitivity = Stepper(
            "Plank hop: drag speed",
            settings.OnMinusSkyrailPlayerSensitivity,
            settings.OnAddSkyrailePlayerSensitivity,
            ObjectEnableController.IsOn(RemoteSwitch.SKYRAIL_MODE));
        canvas.Add(settings);
        var write = MenuParts.Click(Ui.Button(sheet, "menus/button-teal-rest", "WRITE TO US", SupportScreen.Open, "WriteToUs")).Lettered(30);
        write.Place(Anchor.Bottom, 0, -36, 300, 84).Object.Add<CustomerSupportButton>();
        MenuParts.Round(sheet, "menus/close", "close", () => arrival.Leave(canvas.Destroy)).Place(Anchor.TopRight, 4, 16);
        MenuParts.Sign(canvas, "SETTINGS");
        Arrangement.Of(canvas, Arrange);
        return canvas;

        void Arrange(bool wide)
        {
            int columns = wide ? 2 : 1;
            int lines = (rows.Count + columns - 1) / columns;
            float width = Margin + (columns * (RowWidth + Margin));
            float zoom = MenuParts.Zoom(page, wide, most: 1.5f, width + 78);
            float height = Math.Min(RowHeight, ((canvas.Get<Canvas>()!.Size.Y / zoom) - Around - Above - Below) / lines);
            page.Transform.LocalScale = new(zoom);
            sheet.Place(Anchor.Center, 0, -20, width, Above + (lines * height) + Below);
            for (int i = 0; i < rows.Count; i++)
            {
                var (column, line) = Math.DivRem(i, lines);
                rows[i].Place(Anchor.TopLeft, Margin + (column * (RowWidth + Margin)), -Above - (line * height), RowWidth, height);
            }
        }

        SceneObject Row(string label, bool isOfUse)
        {
            var row = Ui.Holder(sheet, label);
            row.SetActive(isOfUse);
            if (isOfUse)
            {
                rows.Add(row);
            }

            Ui.Text(row, label, 26, Palette.Ink).Aligned(Align.Start).Place(Anchor.Left, 0, 0, 360, RowHeight);
            Ui.Fill(row, Line, "Line").Place(Anchor.Bottom, 0, 0, RowWidth, 2);
            return row;
        }

        CheckBoxAnimation Switch(string label, Action clicked, bool isOfUse = true)
        {
            var button = Ui.Make<Image>(Row(label, isOfUse), "Switch", image => image.Color = Color.Clear).Place(Anchor.Right, 8, 0, SwitchWidth, SwitchHeight);
            var control = MenuParts.Click(button.Object.Add<Button>(b => b.Bound.Add(clicked))).Reaching(RowWidth - SwitchWidth, 0, 0, 0);
            (control.IsRound, control.IsFirstForKeys) = (true, rows.Count == 1);
            return button.Object.Add<CheckBoxAnimation>(box =>
            {
                box.enable = Pictures(button.Object, "menus/switch-turn-1", "menus/switch-turn-2", "menus/switch-on");
                box.disable = Pictures(button.Object, "menus/switch-turn-2", "menus/switch-turn-1", "menus/switch-off");
            });
        }

        void AllMusic()
        {
            Setting setting = new();
            var box = Switch("All music", setting.ChangeSetting);
            (setting.on, setting.off) = (box.enable.Object, box.disable.Object);
            box.Object.Add(setting);
            box.Init(SoundManager.IsMusicOn);
            box.Get<Button>()!.Bound.Add(box.Toggle);
        }

        Text Stepper(string label, Action less, Action more, bool isOfUse = true)
        {
            var row = Row(label, isOfUse);
            MenuParts.Click(Ui.Button(row, "menus/stepper-left", clicked: less)).Place(Anchor.Right, -150, 0, 48, 54);
            MenuParts.Click(Ui.Button(row, "menus/stepper-right", clicked: more)).Place(Anchor.Right, 4, 0, 48, 54);
            return Ui.Text(row, "", 26, Palette.Ink).Place(Anchor.Right, -48, 0, 102, RowHeight);
        }
    }

    /// <summary>A setting of a mode that is switched off has nothing to set yet, nor has one of a device that isn't there.</summary>
    private static bool IsOfUse(SettingSwitch setting) =>
        (setting != SettingSwitch.SlingshotSounds || ObjectEnableController.IsOn(RemoteSwitch.SHOOTING_GAME_MODE))
        && (setting != SettingSwitch.Rumble || World.Current.Sources.Application.HasController);

    private static ImageAnimate Pictures(SceneObject parent, params string[] sprites)
    {
        const float FrameSeconds = 0.03f;
        var image = Ui.Image(parent, sprites[^1]).Stretch();
        image.IsTouchable = false;
        return image.Object.Add<ImageAnimate>(a =>
        {
            (a.spriteList, a.timeChange) = ([.. sprites.Select(static s => Resources.Sprite(s)!)], FrameSeconds);
            (a.autoPlay, a.isLoop) = (false, false);
        });
    }
}
