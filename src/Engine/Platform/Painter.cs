using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Drawing;
using Microsoft.Xna.Framework.Graphics;
using Blend = Engine.Drawing.Blend;
using Xna = Microsoft.Xna.Framework;

namespace Engine.Platform;

/// <summary>
/// Draws quads on the graphics device, many in one call. A quad joins an earlier batch of the same texture when nothing
/// that was drawn since lies between them, so a list of rows with pictures and texts takes a handful of calls.
/// </summary>
internal sealed class Painter : DrawList, IDisposable
{
    private const int MostQuads = 8192;

    /// <summary>How many batches a quad looks back over to find one of its own texture.</summary>
    private const int LookBack = 12;

    private const int None = -1;

    private readonly GraphicsDevice device;
    private readonly SpriteEffect effect;
    private readonly DynamicVertexBuffer vertexBuffer;
    private readonly DynamicIndexBuffer indexBuffer;
    private readonly Vertex[] vertices = new Vertex[MostQuads * 4];
    private readonly ushort[] indices = new ushort[MostQuads * 6];
    private readonly int[] followers = new int[MostQuads];
    private readonly List<Batch> batches = [];
    private readonly TextureStore textures;
    private readonly GlyphCache glyphs;
    private readonly SamplerState sampler = new()
    {
        Filter = TextureFilter.Linear,
        AddressU = TextureAddressMode.Clamp,
        AddressV = TextureAddressMode.Clamp,

        // Pictures a little smaller than their texture stay crisp, and cost a quarter less without a graphics card.
        MipMapLevelOfDetailBias = -0.3f,
    };

    private readonly RasterizerState clipped = new() { CullMode = CullMode.None, ScissorTestEnable = true };

    private Matrix4x4 view = Matrix4x4.Identity;
    private Matrix4x4 toPixels = Matrix4x4.Identity;
    private Vector4 picture;
    private Vector4 clip;
    private int quads;
    private bool onlyLooks;

    /// <param name="textureRoom">Bytes of textures that the device keeps for later, beside what it needs now.</param>
    public Painter(GraphicsDevice device, long textureRoom)
    {
        this.device = device;
        effect = new SpriteEffect(device);
        vertexBuffer = new DynamicVertexBuffer(device, Vertex.Layout, vertices.Length, BufferUsage.WriteOnly);
        indexBuffer = new DynamicIndexBuffer(device, IndexElementSize.SixteenBits, indices.Length, BufferUsage.WriteOnly);
        textures = new TextureStore(device, textureRoom);
        glyphs = new GlyphCache(device, Flush);
    }

    /// <summary>How often the device was called for the last picture.</summary>
    public int Calls { get; private set; }

    /// <summary>Something of the current picture has to be read first.</summary>
    public bool IsWaiting => textures.IsWaiting;

    /// <summary>
    /// Tells that the next picture shows another scene, and looks at what it will need, so that the textures of old scenes go before
    /// the new ones come.
    /// </summary>
    public void BeginScene(Picture next)
    {
        textures.BeginScene();
        textures.Expect(next.PagesToCome(all: false));
        onlyLooks = true;
        BeginPicture();
        next.Draw(this);
        onlyLooks = false;
        if (textures.MakeRoomForWanted() && device.RenderTargetCount == 0)
        {
            // The device lets go of a texture when it has shown two more pictures. They are the last two once more.
            device.Present();
            device.Present();
        }
    }

    /// <summary>Has everything read that belongs to a menu, and kept as long as it is open: no song needs the room.</summary>
    public void ExpectAll(Picture menu) => textures.Expect(menu.PagesToCome(all: true));

    /// <summary>Starts a picture of the size of the current target.</summary>
    /// <param name="isStill">True when it will be looked at alone: every letter is drawn at its exact size at once.</param>
    public void Begin(Color background, bool isStill = false)
    {
        device.Clear(new Xna.Color(background.R, background.G, background.B));
        glyphs.BeginPicture(isStill);
        BeginPicture();
    }

    public void End() => Flush();

    /// <summary>
    /// Reads what the picture lacks, if anything; true when it has to be drawn again. Without this call, or when it takes longer than
    /// the time given, it is read while the game goes on, and shows up some pictures later.
    /// </summary>
    public bool Complete(TimeSpan longest) => textures.IsWaiting && textures.Wait(longest);

    public override void SetView(in Matrix4x4 view)
    {
        this.view = view;
        float halfWidth = picture.Z / 2;
        float halfHeight = picture.W / 2;

        // From -1..1 with y up to pixels with y down. Depth is dropped: the order alone tells what covers what.
        toPixels = view * new Matrix4x4(
            halfWidth, 0, 0, 0,
            0, -halfHeight, 0, 0,
            0, 0, 0, 0,
            halfWidth, halfHeight, 0, 1);
    }

    public override void SetClip(Vector4? leftBottomRightTop)
    {
        Vector4 box = picture;
        if (leftBottomRightTop is { } b)
        {
            box = new(MathF.Floor(b.X), MathF.Floor(picture.W - b.W), MathF.Ceiling(b.Z), MathF.Ceiling(picture.W - b.Y));
            box = Vector4.Clamp(box, Vector4.Zero, new(picture.Z, picture.W, picture.Z, picture.W));
        }

        if (box != clip)
        {
            Flush();
            clip = box;
        }
    }

    public override void Quad(Texture texture, in Corner a, in Corner b, in Corner c, in Corner d, Blend blend = Blend.Normal)
    {
        Span<Vertex> quad = stackalloc Vertex[4];
        quad[0] = Vertex.Of(a, toPixels, blend);
        quad[1] = Vertex.Of(b, toPixels, blend);
        quad[2] = Vertex.Of(c, toPixels, blend);
        quad[3] = Vertex.Of(d, toPixels, blend);
        if (IsSeen(quad, out var box) && textures.Find(texture) is { } pixels && !onlyLooks)
        {
            Add(pixels, quad, box);
        }
    }

    public override void Text(TextRun run, in Matrix4x4 place)
    {
        if (run.Color.A <= 0 || onlyLooks)
        {
            return;
        }

        var matrix = place * toPixels;
        float scale = MathF.Sqrt((matrix.M21 * matrix.M21) + (matrix.M22 * matrix.M22));
        var face = FontFace.Of(run.Font);
        if (glyphs.Find(face, run.Size * scale, run.OutlineWidth * scale) is not { } set)
        {
            return;
        }

        if (run.OutlineWidth > 0 && run.Outline.A > 0)
        {
            Letters(run, face, set, isOutline: true, matrix, Pack(run.Outline with { A = run.Outline.A * run.Color.A }, Blend.Normal));
        }

        Letters(run, face, set, isOutline: false, matrix, Pack(run.Color, Blend.Normal));
    }

    public void Dispose()
    {
        textures.Dispose();
        glyphs.Dispose();
        effect.Dispose();
        vertexBuffer.Dispose();
        indexBuffer.Dispose();
        sampler.Dispose();
        clipped.Dispose();
    }

    private void BeginPicture()
    {
        picture = new(0, 0, device.Viewport.Width, device.Viewport.Height);
        clip = picture;
        Calls = 0;
        textures.BeginPicture();
        SetView(Matrix4x4.Identity);
    }

    private static uint Pack(in Color color, Blend blend)
    {
        float alpha = Math.Clamp(color.A, 0, 1);
        Vector4 straight = Vector4.Clamp(color.ToVector(), Vector4.Zero, Vector4.One);

        // With premultiplied colours, light without cover adds itself to what is there.
        Vector4 bytes = (new Vector4(straight.X * alpha, straight.Y * alpha, straight.Z * alpha, blend == Blend.Glow ? 0 : alpha) * 255)
            + new Vector4(0.5f);
        return (uint)bytes.X | ((uint)bytes.Y << 8) | ((uint)bytes.Z << 16) | ((uint)bytes.W << 24);
    }

    private void Letters(in TextRun run, FontFace face, GlyphSet set, bool isOutline, in Matrix4x4 matrix, uint color)
    {
        // Upright text at the size of its letters lies exactly on the pixels; everything else is drawn as a picture of them.
        bool isExact = matrix.M12 == 0 && matrix.M21 == 0 && matrix.M11 == matrix.M22 && set.Fits(run.Size * matrix.M22);
        float unit = run.Size / set.Pixels;
        Span<Vertex> quad = stackalloc Vertex[4];
        foreach (var letter in new TextLine(run.Text, face))
        {
            float penX = letter.X * run.Size;
            float penY = face.Baseline * run.Size;
            Glyph glyph;
            if (isExact)
            {
                int shifts = GlyphCache.ShiftsOf(set);
                float x = MathF.Round(((penX * matrix.M11) + matrix.M41) * shifts) / shifts;
                float left = MathF.Floor(x);
                glyph = glyphs.Get(set, letter.Glyph, (int)((x - left) * 4), isOutline);
                left += glyph.Left;
                float top = MathF.Round((penY * matrix.M22) + matrix.M42) + glyph.Top;
                quad[0].Position = new(left, top, 0, 1);
                quad[1].Position = new(left + glyph.Width, top, 0, 1);
                quad[2].Position = new(left + glyph.Width, top + glyph.Height, 0, 1);
                quad[3].Position = new(left, top + glyph.Height, 0, 1);
            }
            else
            {
                glyph = glyphs.Get(set, letter.Glyph, 0, isOutline);
                float left = penX + (glyph.Left * unit);
                float top = penY + (glyph.Top * unit);
                float right = left + (glyph.Width * unit);
                float bottom = top + (glyph.Height * unit);
                quad[0].Position = Vector4.Transform(new Vector3(left, top, 0), matrix);
                quad[1].Position = Vector4.Transform(new Vector3(right, top, 0), matrix);
                quad[2].Position = Vector4.Transform(new Vector3(right, bottom, 0), matrix);
                quad[3].Position = Vector4.Transform(new Vector3(left, bottom, 0), matrix);
            }

            if (glyph.Page is null || !IsInPicture(quad, out var box))
            {
                continue;
            }

            quad[0].Texture = glyph.Source.TopLeft;
            quad[1].Texture = new(glyph.Source.BottomRight.X, glyph.Source.TopLeft.Y);
            quad[2].Texture = glyph.Source.BottomRight;
            quad[3].Texture = new(glyph.Source.TopLeft.X, glyph.Source.BottomRight.Y);
            quad[0].Color = quad[1].Color = quad[2].Color = quad[3].Color = color;
            Add(glyph.Page, quad, box);
        }
    }

    private bool IsSeen(ReadOnlySpan<Vertex> quad, out Vector4 box)
    {
        box = default;
        return (quad[0].Color | quad[1].Color | quad[2].Color | quad[3].Color) != 0 && IsInPicture(quad, out box);
    }

    private bool IsInPicture(ReadOnlySpan<Vertex> quad, out Vector4 box)
    {
        Vector4 low = new(float.MaxValue);
        Vector4 high = new(float.MinValue);
        foreach (ref readonly var vertex in quad)
        {
            if (vertex.Position.W <= 0)
            {
                // Behind the eye: the device cuts it off.
                box = clip;
                return true;
            }

            var place = vertex.Position.W == 1 ? vertex.Position : vertex.Position / vertex.Position.W;
            low = Vector4.Min(low, place);
            high = Vector4.Max(high, place);
        }

        box = new(low.X, low.Y, high.X, high.Y);
        return low.X < clip.Z && low.Y < clip.W && high.X > clip.X && high.Y > clip.Y;
    }

    private void Add(Texture2D texture, ReadOnlySpan<Vertex> quad, in Vector4 box)
    {
        if (quads == MostQuads)
        {
            Flush();
        }

        quad.CopyTo(vertices.AsSpan(quads * 4));
        followers[quads] = None;
        int at = BatchFor(texture, box);
        if (at == None)
        {
            batches.Add(new() { Texture = texture, First = quads, Last = quads, Count = 1, Box = box });
        }
        else
        {
            ref var batch = ref CollectionsMarshal.AsSpan(batches)[at];
            followers[batch.Last] = quads;
            batch.Last = quads;
            batch.Count++;
            batch.Box = new(
                Math.Min(batch.Box.X, box.X), Math.Min(batch.Box.Y, box.Y), Math.Max(batch.Box.Z, box.Z), Math.Max(batch.Box.W, box.W));
        }

        quads++;
    }

    private int BatchFor(Texture2D texture, in Vector4 box)
    {
        var all = CollectionsMarshal.AsSpan(batches);
        for (int i = all.Length - 1; i >= Math.Max(0, all.Length - LookBack); i--)
        {
            ref readonly var batch = ref all[i];
            if (batch.Texture == texture)
            {
                return i;
            }

            if (box.X < batch.Box.Z && box.Y < batch.Box.W && box.Z > batch.Box.X && box.W > batch.Box.Y)
            {
                return None;
            }
        }

        return None;
    }

    private void Flush()
    {
        if (quads == 0)
        {
            return;
        }

        glyphs.Upload();
        int written = 0;
        foreach (ref readonly var batch in CollectionsMarshal.AsSpan(batches))
        {
            for (int quad = batch.First; quad != None; quad = followers[quad])
            {
                int corner = quad * 4;
                indices[written++] = (ushort)corner;
                indices[written++] = (ushort)(corner + 1);
                indices[written++] = (ushort)(corner + 2);
                indices[written++] = (ushort)corner;
                indices[written++] = (ushort)(corner + 2);
                indices[written++] = (ushort)(corner + 3);
            }
        }

        vertexBuffer.SetData(vertices, 0, quads * 4, SetDataOptions.Discard);
        indexBuffer.SetData(indices, 0, written, SetDataOptions.Discard);
        device.SetVertexBuffer(vertexBuffer);
        device.Indices = indexBuffer;
        device.BlendState = BlendState.AlphaBlend;
        device.DepthStencilState = DepthStencilState.None;
        device.RasterizerState = clip == picture ? RasterizerState.CullNone : clipped;
        device.ScissorRectangle = new((int)clip.X, (int)clip.Y, (int)(clip.Z - clip.X), (int)(clip.W - clip.Y));
        device.SamplerStates[0] = sampler;
        effect.CurrentTechnique.Passes[0].Apply();

        int start = 0;
        foreach (ref readonly var batch in CollectionsMarshal.AsSpan(batches))
        {
            device.Textures[0] = batch.Texture;
            device.DrawIndexedPrimitives(PrimitiveType.TriangleList, 0, start, batch.Count * 2);
            start += batch.Count * 6;
        }

        Calls += batches.Count;
        batches.Clear();
        quads = 0;
    }

    private struct Batch
    {
        public Texture2D Texture;
        public int First;
        public int Last;
        public int Count;
        public Vector4 Box;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct Vertex
    {
        public static readonly VertexDeclaration Layout = new(
            new VertexElement(0, VertexElementFormat.Vector4, VertexElementUsage.Position, 0),
            new VertexElement(16, VertexElementFormat.Color, VertexElementUsage.Color, 0),
            new VertexElement(20, VertexElementFormat.Vector2, VertexElementUsage.TextureCoordinate, 0));

        /// <summary>In pixels; the fourth value is the distance from the eye for pictures with depth, otherwise 1.</summary>
        public Vector4 Position;
        public uint Color;
        public Vector2 Texture;

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public static Vertex Of(in Corner corner, in Matrix4x4 toPixels, Blend blend) => new()
        {
            Position = Vector4.Transform(corner.Position, toPixels),
            Color = Pack(corner.Color, blend),
            Texture = corner.Texture,
        };
    }
}
