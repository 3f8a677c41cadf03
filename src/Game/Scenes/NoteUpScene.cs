namespace Bopster;

/// <summary>The scene in which the notes of a song rise.</summary>
internal static class NoteUpScene
{
    /// <summary>So far above the line, in the picture that the lines were drawn for, that a missed note counts before it leaves.</summary>
    private const float ExitY = 7.6f;

    public static void Build(Scene scene) => GameScene.Build<DTUGameController>(scene, static play => play.bottom1Transform.LocalY = ExitY);

    public static void Read() => GameScene.Read(typeof(DTUGameController));
}
