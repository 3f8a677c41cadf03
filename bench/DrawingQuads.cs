using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine;
using Engine.Drawing;
using Engine.Platform;
using Microsoft.Xna.Framework.Graphics;
using Color = Engine.Color;
using Texture = Engine.Texture;
using Xna = Microsoft.Xna.Framework;

namespace Bopster.Bench;

/// <summary>
/// 2,000 turned quads of 32 pixels out of four textures, through our own batcher and through a bare SpriteBatch.
/// Needs a display. The first may take at most 1.5 times as long as the second.
/// </summary>
public class DrawingQuads : IDisposable
{
    private const int Count = 2000;
    private const int Side = 32;
    private const int Width = 720;
    private const int Height = 1280;

    private readonly (Vector2 Place, float Turn, int Texture)[] quads = new (Vector2, float, int)[Count];
    private readonly Texture[] textures = new Texture[4];
    private readonly Texture2D[] bareTextures = new Texture2D[4];
    private readonly Xna.Game game = new();
    private readonly byte[] onePixel = new byte[4];
    private Painter painter = null!;
    private SpriteBatch batch = null!;
    private RenderTarget2D target = null!;

    [GlobalSetup]
    public void SetUp()
    {
        _ = new Xna.GraphicsDeviceManager(game);
        game.RunOneFrame();
        painter = new Painter(game.GraphicsDevice, textureRoom: 10_000_000);
        batch = new SpriteBatch(game.GraphicsDevice);
        target = new RenderTarget2D(game.GraphicsDevice, Width, Height);
        Random random = new(1);
        for (int i = 0; i < textures.Length; i++)
        {
            byte[] pixels = new byte[Side * Side * 4];
            random.NextBytes(pixels);
            textures[i] = new Texture($"noise {i}", Side, Side, [pixels]);
            bareTextures[i] = new Texture2D(game.GraphicsDevice, Side, Side);
            bareTextures[i].SetData(pixels);
        }

        for (int i = 0; i < Count; i++)
        {
            // Runs of one texture, as the sprites of a page come.
            quads[i] = (new(random.Next(Width), random.Next(Height)), random.NextSingle() * 6, i / 50 % textures.Length);
        }

        OwnBatcher();
        BareSpriteBatch();
    }

    [GlobalCleanup]
    public void Dispose()
    {
        painter.Dispose();
        batch.Dispose();
        target.Dispose();
        game.Dispose();
        GC.SuppressFinalize(this);
    }

    [Benchmark]
    public void OwnBatcher()
    {
        game.GraphicsDevice.SetRenderTarget(target);
        painter.Begin(Color.Black);
        painter.SetView(Matrix4x4.CreateScale(2f / Width, 2f / Height, 1) * Matrix4x4.CreateTranslation(-1, -1, 0));
        foreach (var (place, turn, texture) in quads)
        {
            var (sin, cos) = MathF.SinCos(turn);
            Vector3 x = new(cos * Side / 2, sin * Side / 2, 0);
            Vector3 y = new(-x.Y, x.X, 0);
            Vector3 middle = new(place, 0);
            painter.Quad(
                textures[texture],
                new(middle - x + y, new(0, 0), Color.White),
                new(middle + x + y, new(1, 0), Color.White),
                new(middle + x - y, new(1, 1), Color.White),
                new(middle - x - y, new(0, 1), Color.White));
        }

        painter.End();
        Finish();
    }

    [Benchmark(Baseline = true)]
    public void BareSpriteBatch()
    {
        game.GraphicsDevice.SetRenderTarget(target);
        game.GraphicsDevice.Clear(Xna.Color.Black);
        batch.Begin(SpriteSortMode.Deferred, BlendState.AlphaBlend);
        foreach (var (place, turn, texture) in quads)
        {
            batch.Draw(
                bareTextures[texture], new Xna.Vector2(place.X, place.Y), null, Xna.Color.White, turn,
                new Xna.Vector2(Side / 2f, Side / 2f), 1, SpriteEffects.None, 0);
        }

        batch.End();
        Finish();
    }

    // Reading a pixel waits until the device has drawn everything.
    private void Finish()
    {
        game.GraphicsDevice.SetRenderTarget(null);
        target.GetData(0, new Xna.Rectangle(0, 0, 1, 1), onePixel, 0, onePixel.Length);
    }
}
