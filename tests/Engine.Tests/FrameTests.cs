using System.Collections;
using System.Numerics;
using Engine.Audio;
using Engine.Drawing;
using Engine.Motion;
using Engine.UI;

namespace Engine.Tests;

/// <summary>The same run gives the same twice; and what a frame does when the game is frozen or something in it breaks.</summary>
[Collection("game")]
public sealed class FrameTests
{
    /// <summary>Drawn or not, the same script leads to the same game: nothing asks a clock of its own, and drawing changes nothing.</summary>
    [Fact]
    public void TheSameScriptGivesTheSameGame()
    {
        var plain = Play(null);
        CanvasTests.Recorder recorder = new();
        Assert.Equal(plain, Play(null));
        Assert.Equal(plain, Play(recorder));
        Assert.True(recorder.Quads > 1000, "nothing was drawn");
        Assert.Equal(plain.Count, plain.Distinct().Count());
    }

    [Fact]
    public void AFrozenGameStandsStillAndGoesOnWhereItWas()
    {
        using TestWorld test = new();
        int updates = 0;
        test.World.Scenes.Register("next", _ => { });
        var o = test.Scene.Add("mover");
        o.Add<Acting>(a => a.InUpdate = () => updates++);
        var source = o.Add<AudioSource>();
        source.Clip = AudioClip.FromSamples("silence", 44100, 1, new short[44100 * 5]);
        source.Play();
        o.Transform.MoveLocalXTo(10, 1).With(Ease.Linear);
        test.Input.Press(1, new(100, 100));
        test.Seconds(0.5);
        var (x, position, now, real) = (o.Transform.LocalX, source.Position, Time.Now, Time.RealNow);

        Card card = new() { Frames = 60 };
        test.World.Freeze(card);
        Assert.Throws<InvalidOperationException>(() => test.World.Freeze(new Card()));
        var load = test.World.Scenes.Load("next");
        test.World.Post(() => updates = 1000);
        test.Input.Press(2, new(50, 60));
        test.Input.KeyDown(Key.Enter);
        test.Frames(60);
        Assert.Equal((x, position, now, 30), (o.Transform.LocalX, source.Position, Time.Now, updates));
        Assert.Equal(real + 1, Time.RealNow, 1e-9);
        Assert.False(load.IsDone);
        Assert.Equal(new Vector2(50, 60), Assert.Single(card.Presses));

        // A second passes before the next frame; it counts as an ordinary one. The key that closed the card is still held and
        // repeats itself.
        test.Clock.Seconds += 1;
        test.Input.KeyDown(Key.Enter);
        test.Frames();
        Assert.Empty(test.World.Input.Keys);
        Assert.True(load.IsDone);
        Assert.Equal(now + (1 / 60.0), Time.Now, 1e-6);
        Assert.Equal(TouchPhase.Cancelled, Assert.Single(test.World.Input.Touches).Phase);
        Assert.Empty(test.Errors);
    }

    [Fact]
    public void ASurfaceThatBreaksGivesTheGameBack()
    {
        using TestWorld test = new();
        test.World.Freeze(new Card { Frames = -1 });
        double now = Time.Now;
        test.Frames(2);
        Assert.True(Time.Now > now);
        Assert.Single(test.Errors);
    }

    /// <summary>Each of these is broken in a place of its own; the frame and those beside it go on.</summary>
    [Fact]
    public void WhateverBreaksTheRestOfTheFrameGoesOn()
    {
        using TestWorld test = new();
        List<string> heard = [];
        var o = test.Scene.Add("o");
        Action broken = () => throw new InvalidOperationException("broken on purpose");
        test.World.Post(broken);
        test.World.Post(() => heard.Add("posted"));
        Screen.Shared.Resized += broken;
        Screen.Shared.Resized += () => heard.Add("resized");
        test.World.Input.FocusChanged += _ => broken();
        test.World.Input.FocusChanged += has => heard.Add($"focus {has}");
        o.Transform.MoveLocalXTo(1, 0).Then(broken).Then(() => heard.Add("completed"));
        Tween.To(() => 0f, _ => broken(), 1, 1);
        Tween.Sequence().Do(broken).Append(Tween.To(() => 0f, _ => broken(), 1, 0)).Do(() => heard.Add("sequence"));
        o.Add<Acting>(a => (a.InFixedStep, a.InLateUpdate) = (broken, broken));
        o.Add<Acting>(a => (a.InFixedStep, a.InLateUpdate) = (() => heard.Add("fixed"), () => heard.Add("late")));
        test.Window.Width = 800;
        test.Input.HasFocus = false;
        test.Frames();
        Assert.Equal(["resized", "posted", "focus False", "fixed", "completed", "sequence", "late"], heard);
        Assert.Equal(9, test.Errors.Count);
        Assert.All(test.Errors, e => Assert.Contains("broken on purpose", e.Text));
        test.Frames();
        Assert.Equal(2, heard.Count(h => h == "late"));
    }

    private static List<string> Play(DrawList? list)
    {
        using TestWorld test = new(seed: 7);
        List<string> log = [];
        Picture picture = new(test.World);
        test.Scene.Add("camera").Add<Camera>();
        var o = test.Scene.Add("mover");
        var sprite = o.Add<SpriteRenderer>(s => s.Sprite = Sprite.Of(Texture.White));
        var sound = o.Add<AudioSource>();
        sound.Clip = AudioClip.FromSamples("silence", 44100, 1, new short[44100]);
        sound.Loop = true;
        sound.Play();
        o.Add<ParticleSystem>(p => (p.Rate, p.Gravity) = (50, new(0, -3)));
        var canvas = Ui.Canvas(test.Scene, "canvas", 100);
        var text = Ui.Text(canvas, "0");
        var group = Ui.Layout(canvas, LayoutKind.Vertical);
        o.Add<Acting>(a => a.InUpdate = () => text.Content = $"{Chance.Shared.Range(0, 1_000_000)}");
        o.Get<Acting>()!.StartRoutine(Wander());
        o.Transform.ShakeAngles(3, new(0, 0, 20)).Repeat();
        for (int frame = 0; frame < 300; frame++)
        {
            test.Clock.Seconds += frame % 7 * 0.003;
            test.Frames();
            if (list is not null)
            {
                picture.Draw(list);
            }

            log.Add($"{frame}: {o.Transform.WorldPose} {sprite.Color} {sound.Position} {o.Get<ParticleSystem>()!.Count} {text.Content} {text.Rect.Size} {group.Rect().Size}");
        }

        log.AddRange(test.World.Log.Recent.Select(l => $"{l}"));
        return log;

        IEnumerator Wander()
        {
            while (true)
            {
                o.Transform.MoveTo(Chance.Shared.InUnitSphere(), 0.3f);
                sprite.FadeTo(Chance.Shared.Range(0f, 1f), 0.2f);
                Ui.Text(group, Chance.Shared.NewGuid()).Object.Destroy(0.5f);
                yield return Wait.Seconds(Chance.Shared.Range(0.01f, 0.2f));
                sound.Pitch = Chance.Shared.Range(0.5f, 2f);
                Log.Info($"turned at {Time.SceneNow}");
            }
        }
    }

    private sealed class Card : IFreezingSurface
    {
        /// <summary>How long it stays; it breaks when this is negative.</summary>
        public int Frames { get; set; }

        public List<Vector2> Presses { get; } = [];

        public bool Run(float seconds) => Frames < 0 ? throw new InvalidOperationException("broken on purpose") : --Frames > 0;

        public void Press(Vector2 position) => Presses.Add(position);
    }
}
