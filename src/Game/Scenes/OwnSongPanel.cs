namespace Bopster;

/// <summary>Tells how to bring a song of one's own: dropped on the window, it is played with notes that sit on its beat.</summary>
internal static class OwnSongPanel
{
    public static RhythmDataConverter Add(Scene scene, CharacterSelect singers)
    {
        var (panel, sheet) = MenuParts.Note(scene, "OwnSong", 460);
        Ui.Image(sheet, "menus/gift").Place(Anchor.Top, 0, 30, 130, 130).IsTouchable = false;
        Ui.Text(sheet, "YOUR SONG", 46, Palette.Ink).Place(Anchor.Top, 0, -106);
        var words = Ui.Text(sheet, "Drop a sound file on this window: MP3, Ogg or WAV. Juno listens for the beat, and the lanterns follow it.", 27, Palette.SoftInk)
            .Place(Anchor.Center, 0, -34, 440, 140);
        words.Wraps = true;
        return scene.Add("OwnSongStart").Add<RhythmDataConverter>(c => (c.characterSelect, c.panel) = (singers, panel));
    }
}
