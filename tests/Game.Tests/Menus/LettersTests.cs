using Engine.Drawing;

namespace Bopster.Game.Tests.Menus;

public class LettersTests
{
    /// <summary>What has to be read is at least 12 pixels high in the smallest windows that the game is made for.</summary>
    [Theory]
    [InlineData("ModeSelect2", "")]
    [InlineData("ModeSelect2", "Settings")]
    [InlineData("ModeSelect2", "Story")]
    [InlineData("ModeSelect2", "Badges")]
    [InlineData("ModeSelect2", "Looks")]
    [InlineData("LevelSelect2", "")]
    [InlineData("LevelSelect2", "Boosts")]
    [InlineData("LevelSelectTwoBopster", "")]
    [InlineData("LevelSelectShottingGame", "")]
    [InlineData("CharacterSelect", "")]
    [InlineData("Challenge", "")]
    public void AreLargeEnough(string scene, string clicks)
    {
        using GameRun run = new();
        Prefs.SetInt("current-week-unlock", 3);
        GameStatic.saveHighScore(Song.TutorialId, 12_345);
        foreach (var (width, height) in ((int, int)[])[(1280, 720), (720, 1280)])
        {
            (run.Window.Width, run.Window.Height) = (width, height);
            run.Open(scene);
            foreach (string button in clicks.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                run.Click(button);
            }

            run.Seconds(1);
            Letters letters = new(height);
            new Picture(run.World).Draw(letters);
            Assert.NotEmpty(letters.Heights);
            Assert.DoesNotContain(letters.Heights, static l => l.Height < 12);
        }
    }

    private sealed class Letters(int height) : DrawList
    {
        private Matrix4x4 view;

        public List<(string Text, float Height)> Heights { get; } = [];

        public override void SetView(in Matrix4x4 view) => this.view = view;

        public override void SetClip(Vector4? leftBottomRightTop)
        {
        }

        public override void Quad(Texture texture, in Corner a, in Corner b, in Corner c, in Corner d, Blend blend = Blend.Normal)
        {
        }

        public override void Text(TextRun run, in Matrix4x4 place) =>
            Heights.Add((run.Text, Vector3.TransformNormal(new(0, run.Size, 0), place * view).Length() * height / 2));
    }
}
