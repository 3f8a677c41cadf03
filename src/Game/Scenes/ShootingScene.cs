namespace Bopster;

/// <summary>The scene in which the notes of a song are shot.</summary>
internal static class ShootingScene
{
    private const int GlowOrder = 85;

    private static readonly Color Glow = new(0.45f, 0.32f, 0.1f);

    /// <summary>What is said of a hit stands at both sides of the slingshot, at this share of half the picture's height.</summary>
    private const float WordsY = -0.72f;
    private const float WideWordsY = -0.855f;
    private const float WordsScale = 0.62f;
    private const float WordsApart = 2.08f;

    /// <summary>The letters hang above the line, behind the notes, where neither sight nor hand hides them.</summary>
    private const int KeysOrder = 97;

    public static void Build(Scene scene)
    {
        var play = GameScene.Build<ShottingGameController, MusicController, HealthBar, ShootingUI>(scene, hasLanes: true, play =>
        {
            play.gunContainerTrans = scene.Add("gun container");
            play.gDefaultTapArea = new("shooting line", static () =>
            {
                SceneObject line = new("line");
                var glow = line.AddSprite("notes/lanterns/hit-rope", GlowOrder);
                (glow.Blend, glow.Color) = (Engine.Drawing.Blend.Glow, Glow);
                return line;
            });
            play.defaultTextScoreBonusEffect = new("judgement", static () =>
                Judgement.Build(new(0, (PlayLayout.IsWide ? WideWordsY : WordsY) * PlayLayout.CameraSize), WordsScale, WordsApart));
        });
        play.Object.Add<LaneKeyCaps>(static caps => (caps.height, caps.order) = (1, KeysOrder));
        scene.Add("hint").Add<DraggingHint>();
    }

    public static void BuildSongs(Scene scene)
    {
        var guns = GunPicker.Add(scene);
        var weapons = WeaponPicker.Add(scene);
        SongsScene.Build<ShottingGameSongUI>(
            scene, GameMode.FreePlayShottingGame, new("Guns", "Slingshot", "shooting/gun-1", guns.Show), new("Weapons", "For Pip", "shooting/rain-umbrella", weapons.Open));
    }

    public static void Read()
    {
        GameScene.Read();
        Resources.Load<Engine.Audio.AudioClip>("Audio/shot")?.Load();
    }
}
