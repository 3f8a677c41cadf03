namespace Bopster;

/// <summary>A sheet of paper with the tunes of one singer, who has the piano to itself meanwhile: above the sheet, or beside it.</summary>
internal static class TunesSheet
{
    private const int Order = MenuParts.CanvasOrder + 5;
    private const float Width = 612;
    private const float HeadHeight = 108;
    private const float RowHeight = 159;
    private const float FootHeight = 26;

    /// <summary>From the strip with the town's gossip.</summary>
    private const float Margin = 16;

    /// <summary>The screen's name hangs so far down, and in a wide window it is larger.</summary>
    private const float SignHeight = 140;
    private const float WideSignHeight = 175;

    /// <summary>What the singer and the tones around it need, in world units.</summary>
    private const float SingerHeight = 3.2f;
    private const float SingerWidth = 3.9f;

    /// <summary>In a wide window the singer and the sheet each have about half of it.</summary>
    private const float Half = 0.48f;

    /// <summary>Around the singer, in world units from its feet.</summary>
    private static readonly (float X, float Y, float Turn)[] tones = [(-1.58f, 1.3f, -10), (1.62f, 1.2f, 10), (-1.4f, 2.3f, 6), (1.55f, 2.25f, -6)];

    /// <summary>Both are closed at first. The answer is the page with the sheet, and the singer's stage, which stands on the canvas.</summary>
    /// <param name="everybody">Steps back as long as one of them is chosen.</param>
    public static (SceneObject Page, SceneObject Stage) Add(Scene scene, Canvas canvas, Group everybody, MenuBeat beat)
    {
        var page = Ui.Holder(Ui.Canvas(scene, "Tunes", Order), "Page");
        var detail = AddSheet(canvas, page);
        var (stage, singer) = AddStage(canvas, detail, beat);
        canvas.Object.Add<SingerSpotlight>(spot => (spot.everybody, spot.stage, spot.singer, spot.detail) = (everybody, stage, singer, detail));
        return (page, stage);
    }

    // As high as the list is long, so that nothing has to be scrolled.
    private static float HeightOf(CharacterDetailUI detail) => HeadHeight + ((detail.Shown?.songIds.Count ?? 0) * RowHeight) + FootHeight;

    private static CharacterDetailUI AddSheet(Canvas canvas, SceneObject page)
    {
        var sheet = Ui.Image(page, "menus/panel", "Sheet");
        var arrival = MenuParts.Arrive(sheet, 0, -60, SingerSpotlight.ListenSeconds);
        var songs = Ui.Layout(sheet, LayoutKind.Vertical, 0, "Songs");
        (songs.Stretches, songs.FitsContent) = (true, false);
        var detail = page.Add<CharacterDetailUI>(d =>
        {
            (d.container, d.listSongContainer) = (sheet.Object, songs.Object);
            d.songUITemplate = new Template("Tune", static () => SongRow.Build<CharacterTestSongUI>(GameMode.CharacterTest));
            d.titleText = MenuParts.Label(sheet.Object, "", 40, Palette.Ink, name: "Title").Heavy().Place(Anchor.TopLeft, 28, -22, 420, 50);
            d.invitationText = MenuParts.Label(sheet.Object, "", 20, Palette.SoftInk, name: "Invitation").Place(Anchor.TopLeft, 29, -68, 420, 28);
        });
        MenuParts.Round(sheet.Object, "menus/close", "CloseTunes", () => arrival.Leave(detail.Hide)).Place(Anchor.TopRight, -12, -10, 72, 72);
        sheet.Object.SetActive(false);
        Arrangement.Of(sheet.Object, wide =>
        {
            float height = HeightOf(detail);
            float zoom = wide ? Math.Min(canvas.Size.X * Half / Width, (canvas.Size.Y - (2 * WideSignHeight)) / height) : 1;
            sheet.Place(wide ? Anchor.Right : Anchor.Bottom, wide ? -2 * Margin : 0, wide ? 0 : Margin, Width, height);
            sheet.Transform.LocalScale = new(zoom, zoom, 1);
            SongRow.FitList(songs.Rect(), right: 0, HeadHeight);
        });
        return detail;
    }

    private static (SceneObject Stage, SoloSinger Singer) AddStage(Canvas canvas, CharacterDetailUI detail, MenuBeat beat)
    {
        var stage = Ui.Holder(canvas, "Alone");
        var glow = Ui.Image(stage, "menus/glow", "Light");
        var below = Ui.Image(stage, "voice/case");
        var lid = Ui.Image(stage, "voice/lid");
        var around = Ui.World(stage, "Around");
        for (int i = 0; i < tones.Length; i++)
        {
            var tone = around.AddChild("tone").AddSprite($"voice/tone-{i}", SingersScene.SingerOrder).Transform;
            (tone.LocalPosition, tone.LocalScale, tone.Angle) = (new(tones[i].X, tones[i].Y, 0), new(0.74f), tones[i].Turn);
            MenuParts.Drift(tone, new(0, 0.1f, 0), 1.1f + (i * 0.2f));
        }

        var feet = Ui.World(stage, "Feet");
        var singer = feet.Add<SoloSinger>(s => (s.beat, s.sortingOrder) = (beat, SingersScene.SingerOrder));
        Arrangement.Of(stage, wide =>
        {
            const float WideTop = 150, OverSheet = 44, OnLid = 16;
            float top = wide ? WideTop : Margin + HeightOf(detail) + OverSheet;
            float lidHeight = wide ? 84 : 53, room = wide ? canvas.Size.X * Half : canvas.Size.X;
            SingersScene.Span(lid, top - lidHeight, lidHeight);
            SingersScene.Span(below, -lidHeight, top + OnLid);
            below.Object.SetActive(wide);
            var (anchor, x) = wide ? (Anchor.BottomLeft, room / 2) : (Anchor.Bottom, 0);
            float scale = Math.Min(room / SingerWidth, (canvas.Size.Y - top - SignHeight) / SingerHeight);
            foreach (var part in (SceneObject[])[around, feet])
            {
                part.Place(anchor, x, top - OnLid, 0, 0);
                part.Transform.LocalScale = new(scale, scale, 1);
            }

            glow.Place(anchor, wide ? x - (room / 2) : 0, top - 100, room, 900);
        });
        stage.SetActive(false);
        return (stage, singer);
    }
}
