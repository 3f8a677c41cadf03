namespace Bopster;

/// <summary>
/// Tells how to bring a song of one's own: dropped on the window, it is played with notes that sit on its beat. Then the dressing room
/// opens, with a ticket over its sign that names the song.
/// </summary>
internal static class OwnSongPanel
{
    public static RhythmDataConverter Add(Scene scene, CharacterSelect singers, SceneObject dressingRoom)
    {
        bool canChoose = Application.CanChooseFile;
        var (panel, sheet) = MenuParts.Note(scene, "OwnSong", canChoose ? 540 : 460);
        Ui.Image(sheet, "menus/gift").Place(Anchor.Top, 0, 30, 130, 130).IsTouchable = false;
        Ui.Text(sheet, "YOUR SONG", 46, Palette.Ink).Place(Anchor.Top, 0, -106);
        string bring = canChoose ? "Choose a sound file, or drop it on this window: MP3, Ogg or WAV." : "Drop a sound file on this window: MP3, Ogg or WAV.";
        var words = Ui.Text(sheet, bring + " Juno listens for the beat, and the lanterns follow it.", 27, Palette.SoftInk)
            .Place(Anchor.Top, 0, -184, 440, 140);
        words.Wraps = true;
        var converter = scene.Add("OwnSongStart").Add<RhythmDataConverter>(c =>
        {
            (c.characterSelect, c.panel) = (singers, panel);
            (c.ticket, c.songName, c.selectMode) = BuildTicket(dressingRoom);
        });
        if (canChoose)
        {
            MenuParts.Click(Ui.Button(sheet, "menus/button-lantern-rest", "CHOOSE A FILE", converter.ChooseFile)).Place(Anchor.Bottom, 0, 56, 380, 104).IsFirstForKeys = true;
        }

        return converter;
    }

    private static (SceneObject Ticket, Text Name, SelectMode Difficulty) BuildTicket(SceneObject room)
    {
        var ticket = Ui.Image(room, "menus/row", "Ticket");
        MenuParts.Arrive(ticket, 0, 60, turn: 3);
        Arrangement.Of(ticket, wide => ticket.Place(wide ? Anchor.Top : Anchor.TopRight, wide ? 0 : -8, -16, 520, 116));
        var name = MenuParts.Label(ticket, "", 28, Palette.Ink, name: "Song").Heavy().Place(Anchor.TopLeft, 26, -14, 244, 48);
        (name.Wraps, name.ShrinksToFit) = (true, true);
        MenuParts.Label(ticket, "Who sings it?", 25, Palette.SoftInk).Place(Anchor.BottomLeft, 26, 18, 244, 30);
        var difficulty = SongRow.AddDifficulty(ticket, Anchor.Right, -14, 0);
        difficulty.isForOneSong = true;
        difficulty.SetStatus(unlocked: true);
        ticket.Object.SetActive(false);
        return (ticket.Object, name, difficulty);
    }
}
