using System.Numerics;
using Engine.Drawing;
using Engine.UI;

namespace Engine.Tests;

[Collection("game")]
public sealed class DrawingTests : IDisposable
{
    private readonly TestWorld test = new();

    public void Dispose() => test.Dispose();

    [Theory]
    [InlineData(MaskUse.None, 4)]
    [InlineData(MaskUse.Inside, 1)]
    [InlineData(MaskUse.Outside, 3)]
    public void AMaskCutsASprite(MaskUse use, float area)
    {
        test.Scene.Add("mask").Add<SpriteMask>(m => m.Size = new(2, 2)).Transform.LocalPosition = new(1, 1, 0);
        AddSquare(test.Scene.Add("sprite")).Mask = use;

        AreaRecorder recorder = new();
        new Picture(test.World).Draw(recorder);

        Assert.Equal(area, recorder.Area, 0.0001f);
        Assert.Equal(area / 4, recorder.TextureArea, 0.0001f);
    }

    [Theory]
    [InlineData(MaskUse.Inside, 2.5f)]
    [InlineData(MaskUse.Outside, 1.5f)]
    public void MasksThatOverlapDrawNothingTwice(MaskUse use, float area)
    {
        test.Scene.Add("turned").Add<SpriteMask>().Transform.Angle = 45;
        var mirrored = test.Scene.Add("mirrored").Add<SpriteMask>(m => m.Size = new(1, 2)).Transform;
        mirrored.LocalScale = new(-1, 1, 1);
        mirrored.LocalX = 0.5f;
        AddSquare(test.Scene.Add("sprite")).Mask = use;

        AreaRecorder recorder = new();
        new Picture(test.World).Draw(recorder);

        Assert.Equal(area, recorder.Area, 0.0001f);
    }

    [Fact]
    public void AGroupFadesTheSpritesInItToo()
    {
        var canvas = Ui.Canvas(test.Scene, "canvas", 0, CanvasSpace.Camera);
        var group = Ui.Holder(canvas, "group").Group();
        AddSquare(Ui.World(group.Object, "singer"));

        AreaRecorder recorder = new();
        group.Alpha = 0.25f;
        new Picture(test.World).Draw(recorder);
        Assert.Equal(0.25f, recorder.LastAlpha);

        group.Alpha = 0;
        recorder = new();
        new Picture(test.World).Draw(recorder);
        Assert.Equal(0, recorder.Area);
    }

    [Fact]
    public void WhatLiesBehindACoverIsNotDrawn()
    {
        test.Scene.Add("cover").Add<Curtain>(c => c.SortingOrder = 1);
        foreach (int order in (int[])[0, 2])
        {
            AddSquare(test.Scene.Add("sprite")).SortingOrder = order;
        }

        AreaRecorder recorder = new();
        new Picture(test.World).Draw(recorder);

        Assert.Equal(3 + 4, recorder.Area, 0.0001f);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(60, 0)]
    [InlineData(0, 0.6f)]
    [InlineData(60, 0.6f)]
    public void ACameraFindsThePointsThatItShows(float fieldOfView, float left)
    {
        var camera = test.Scene.Add("camera").Add<Camera>(c => (c.FieldOfView, c.Part) = (fieldOfView, new(left, 0.1f, 1, 0.9f)));
        camera.Transform.LocalPosition = new(1, 2, -10);
        camera.Transform.LocalAngles = new(fieldOfView / 4, 0, 20);
        Vector3 point = new(2, 1, 0);

        var shown = camera.ToScreen(point);
        var (start, direction) = camera.Ray(shown);

        Assert.Equal(0, (camera.ToWorld(shown) - point).Length(), 0.001f);
        Assert.Equal(0, Vector3.Cross(point - start, direction).Length(), 0.001f);
        Assert.InRange(shown.X, left * 720, 720);
        Assert.InRange(shown.Y, 128, 1152);
    }

    /// <summary>What has a camera of its own is drawn through that one and nowhere else; everything after it as before.</summary>
    [Fact]
    public void ASubtreeCanNameTheCameraThatSeesIt()
    {
        var main = test.Scene.Add("camera").Add<Camera>();
        AddSquare(test.Scene.Add("stage"));
        var road = test.Scene.Add("road");
        var own = road.AddChild("eye").Add<Camera>(c => (c.FieldOfView, c.Part) = (60, new(0.5f, 0, 1, 1)));
        road.Add<SeenBy>(s => (s.Camera, s.Within) = (own, new(0.5f, 0, 1, 0.75f)));
        AddSquare(road.AddChild("tile")).SortingOrder = 1;
        AddSquare(test.Scene.Add("words")).SortingOrder = 2;

        ViewRecorder recorder = new();
        new Picture(test.World).Draw(recorder);

        Assert.Same(main, Camera.Main);
        Assert.Equal([(main.View, null), (own.View, new Vector4(360, 0, 720, 960)), (main.View, null)], recorder.Seen);
    }

    // 2 units wide and high.
    private static SpriteRenderer AddSquare(SceneObject to) =>
        to.Add<SpriteRenderer>(r => r.Sprite = Sprite.Of(new Texture("square", 200, 200, [new byte[200 * 200 * 4]])));

    private sealed class Curtain : Renderer
    {
        public override Vector4? Cover => new(0, 0, 1, 1);

        public override void Draw(DrawList list)
        {
        }
    }

    /// <summary>Notes through which view each quad is drawn, and within which part of the picture.</summary>
    private sealed class ViewRecorder : DrawList
    {
        private Matrix4x4 view;
        private Vector4? clip;

        public List<(Matrix4x4 View, Vector4? Clip)> Seen { get; } = [];

        public override void Quad(Texture texture, in Corner a, in Corner b, in Corner c, in Corner d, Blend blend = Blend.Normal) => Seen.Add((view, clip));

        public override void SetView(in Matrix4x4 view) => this.view = view;

        public override void SetClip(Vector4? leftBottomRightTop) => clip = leftBottomRightTop;

        public override void Text(TextRun run, in Matrix4x4 place)
        {
        }
    }

    /// <summary>Adds up how much is drawn, in world units and in shares of the texture.</summary>
    private sealed class AreaRecorder : DrawList
    {
        public float Area { get; private set; }

        public float TextureArea { get; private set; }

        public float LastAlpha { get; private set; }

        public override void Quad(Texture texture, in Corner a, in Corner b, in Corner c, in Corner d, Blend blend = Blend.Normal)
        {
            LastAlpha = a.Color.A;
            Area += Half(a.Position, b.Position, c.Position) + Half(a.Position, c.Position, d.Position);
            TextureArea += Half(new(a.Texture, 0), new(b.Texture, 0), new(c.Texture, 0)) + Half(new(a.Texture, 0), new(c.Texture, 0), new(d.Texture, 0));
        }

        public override void SetView(in Matrix4x4 view)
        {
        }

        public override void SetClip(Vector4? leftBottomRightTop)
        {
        }

        public override void Text(TextRun run, in Matrix4x4 place)
        {
        }

        private static float Half(Vector3 a, Vector3 b, Vector3 c) => Vector3.Cross(b - a, c - a).Length() / 2;
    }
}
