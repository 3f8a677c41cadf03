namespace Bopster;

/// <summary>Scenes to try things out in. No button leads there; they are opened by their names. What is tried out is written down here.</summary>
internal static class DeveloperScenes
{
    public const string SINGER = "TestCharacter";
    public const string STAGE = "TestMap";
    public const string BEATS = "GenerateData";

    private const string Singer = "pip";
    private const string Stage = "rain-check";
    private const string Song = "rain-check";

    public static void Register(World world)
    {
        world.Scenes.Register(SINGER, BuildSinger);
        world.Scenes.Register(STAGE, static scene => scene.Add("Test").Add<TestMap>(t => t.mapData = Resources.Load<Template>("maps/" + Stage)));
        world.Scenes.Register(BEATS, BuildBeats);
    }

    private static void BuildSinger(Scene scene)
    {
        scene.Add("Camera").Add<Camera>(static c => c.Size = 3);
        var singer = Resources.Load<Template>("chars/" + Singer)!.Build();
        singer.Transform.LocalY = -1.5f;
        scene.Add(singer);
        scene.Add("Test").Add<TestCharacterController>();
    }

    private static void BuildBeats(Scene scene)
    {
        scene.Add("Camera").Add<Camera>(static c => c.Size = 12);
        var song = LevelController.ins!.songData.listSong.Find(static s => s.id == Song)!;
        var source = scene.Add("Sound").Add<AudioSource>(s => s.Clip = Resources.Load<AudioClip>("Audio/" + song.GetInstFileName()));
        var view = scene.Add("Spectrum");
        view.Transform.LocalX = -7.5f;
        var recorder = scene.Add("Recorder").Add<DNBGenerateDataController>(r =>
        {
            (r.songID, r.songName, r.singer, r.audioSource) = (song.id, song.songName, song.singer, source);
            r.audioProcessor = source.Object.Add<SoundListener>();
            r.lines = view.Add<SpectrumLines>();
        });
        var canvas = Ui.Canvas(scene, "Controls", MenuParts.CanvasOrder);
        Ui.Button(canvas, "menus/button-teal-rest", "RECORD", recorder.StartGenerateData).Place(Anchor.Bottom, -150, 60, 260, 96);
        Ui.Button(canvas, "menus/button-coral-rest", "FINISH", recorder.FinishGenerateData).Place(Anchor.Bottom, 150, 60, 260, 96);
    }
}
