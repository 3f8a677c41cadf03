using System.Diagnostics;
using System.Runtime.InteropServices;
using Engine.Drawing;
using Microsoft.Xna.Framework.Graphics;
using Xna = Microsoft.Xna.Framework;

namespace Engine.Platform;

/// <summary>
/// The window of a game with its devices. It runs a world frame by frame and draws it; who runs it may look in before and
/// after each frame. One window at a time.
/// </summary>
public sealed partial class DesktopWindow : IWindow, IDisposable
{
    private const double FrameSeconds = 1.0 / 60;

    private const double NewSceneSeconds = 1;

    private static readonly TimeSpan LongestWaitForScene = TimeSpan.FromSeconds(20);

    /// <summary>In a menu a picture that comes a little late is better than one with holes, unless the disk is very slow.</summary>
    private static readonly TimeSpan LongestWaitInMenus = TimeSpan.FromMilliseconds(60);

    private readonly Host host;
    private readonly DeviceInput input;
    private TaskCompletionSource? wish;

    /// <param name="size">The size in pixels; a part of the screen in the proportions of a phone when it is null.</param>
    public DesktopWindow(string title, (int Width, int Height)? size = null)
    {
        SystemMemory.GiveBackLargeBlocks();
        host = new Host(this, title, size);
        if (Marshal.PtrToStringUTF8(GetVideoDriver()) == "offscreen")
        {
            // Otherwise the game would run where nobody sees it.
            throw new PlatformNotSupportedException("There is no display for a window.");
        }

        // Whatever size was asked for, the window may fill the screen later.
        LargestHeight = Math.Max(size?.Height ?? 0, GraphicsAdapter.DefaultAdapter.CurrentDisplayMode.Height);
        input = new DeviceInput(this);
    }

    public int Width => host.Window.ClientBounds.Width;

    public int Height => host.Window.ClientBounds.Height;

    public int LargestHeight { get; }

    public IInputSource Input => input;

    /// <summary>The sprite that the desktop shows for the window; set before it runs.</summary>
    public string? Icon { get; set; }

    /// <summary>At most 60 frames a second. When false, one frame follows the other as fast as it can.</summary>
    public bool IsPaced { get; set; } = true;

    /// <summary>When false, frames run without being shown; <see cref="SavePicture"/> works all the same.</summary>
    public bool IsShown { get; set; } = true;

    public bool IsWhole { get; private set; } = true;

    /// <summary>
    /// Runs the world until the window is closed or <see cref="Close"/> is called. Who asks for it is called before and after each
    /// frame, which is then drawn.
    /// </summary>
    public void Run(World world, Action? beforeFrame = null, Action? afterFrame = null)
    {
        host.World = world;
        host.Picture = new Picture(world);
        host.BeforeFrame = beforeFrame;
        host.AfterFrame = afterFrame;
        host.Run();
    }

    public void Close() => host.Exit();

    /// <summary>Brings the window before all others, in one of its next frames. Any thread may ask.</summary>
    public Task ComeToFront()
    {
        TaskCompletionSource asked = new(TaskCreationOptions.RunContinuationsAsynchronously);
        return (Interlocked.CompareExchange(ref wish, asked, null) ?? asked).Task;
    }

    /// <summary>Draws the running world as it stands now and writes it as a PNG file; only while the window runs.</summary>
    public void SavePicture(string path)
    {
        using RenderTarget2D target = new(host.GraphicsDevice, Width, Height);
        host.GraphicsDevice.SetRenderTarget(target);
        host.DrawWorld(isStill: true);
        host.GraphicsDevice.SetRenderTarget(null);
        byte[] pixels = new byte[target.Width * target.Height * 4];
        target.GetData(pixels);
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        File.WriteAllBytes(path, PictureFile.EncodePng(pixels, target.Width, target.Height));
        if (!IsShown)
        {
            // Only a device that shows something lets go of what is over.
            host.GraphicsDevice.Present();
        }
    }

    public void Dispose()
    {
        input.Dispose();
        host.Dispose();
    }

    private void FulfilWish()
    {
        if (wish is not null)
        {
            const uint Minimized = 0x40;
            nint window = host.Window.Handle;
            if ((GetFlags(window) & Minimized) != 0)
            {
                Restore(window);
            }

            Raise(window);
            Interlocked.Exchange(ref wish, null)!.SetResult();
        }
    }

    [LibraryImport(Sdl.Library, EntryPoint = "SDL_GetCurrentVideoDriver")]
    private static partial nint GetVideoDriver();

    [LibraryImport(Sdl.Library, EntryPoint = "SDL_GetWindowFlags")]
    private static partial uint GetFlags(nint window);

    [LibraryImport(Sdl.Library, EntryPoint = "SDL_RestoreWindow")]
    private static partial void Restore(nint window);

    [LibraryImport(Sdl.Library, EntryPoint = "SDL_RaiseWindow")]
    private static partial void Raise(nint window);

    /// <summary>The part that the window library calls.</summary>
    private sealed class Host : Xna.Game
    {
        private readonly DesktopWindow owner;
        private Painter? painter;
        private readonly Stopwatch time = Stopwatch.StartNew();
        private double nextFrame;
        private Xna.Rectangle framed;
        private bool isOpen;
        private Scene? scene;
        private bool isSettled;

        public Host(DesktopWindow owner, string title, (int Width, int Height)? size)
        {
            this.owner = owner;
            var display = GraphicsAdapter.DefaultAdapter.CurrentDisplayMode;

            // Room for the frame of the window and the bars of the desktop.
            int height = Math.Min(1280, display.Height * 85 / 100);
            (int width, height) = size ?? (height * 9 / 16, height);
            Graphics = new(this)
            {
                PreferredBackBufferWidth = width,
                PreferredBackBufferHeight = height,
                HardwareModeSwitch = false,

                // Whoever waits for the screen hears no press meanwhile, and judging them takes their exact times. Desktops put
                // whole pictures together themselves.
                SynchronizeWithVerticalRetrace = false,
                PreferredDepthStencilFormat = DepthFormat.None,
            };
            IsFixedTimeStep = false;
            InactiveSleepTime = TimeSpan.Zero;
            IsMouseVisible = true;
            Window.Title = title;
            Window.AllowUserResizing = true;
        }

        public Xna.GraphicsDeviceManager Graphics { get; }

        public World World { get; set; } = null!;

        public Picture Picture { get; set; } = null!;

        public Action? BeforeFrame { get; set; }

        public Action? AfterFrame { get; set; }

        public void DrawWorld(bool isStill = false)
        {
            if (scene != World.Scenes.Active)
            {
                scene = World.Scenes.Active;

                // Songs and pictures of the old scene are many megabytes, and later no frame may be disturbed.
                GC.Collect(2, GCCollectionMode.Aggressive, blocking: true, compacting: true);
                painter!.BeginScene(Picture);
                isSettled = false;
            }
            else if (!isSettled && World.Clock.SceneNow >= NewSceneSeconds)
            {
                isSettled = true;
                if (World.Input.KeysUseMenus)
                {
                    painter!.ExpectAll(Picture);
                }
            }

            // A new scene appears as a whole. Later no song ever waits for a file.
            bool isWhole = isStill || World.Clock.SceneNow < NewSceneSeconds;
            var longest = isWhole ? LongestWaitForScene : World.Input.KeysUseMenus || World.FrozenBy is not null ? LongestWaitInMenus : TimeSpan.Zero;
            do
            {
                painter!.Begin(Camera.Main?.Background ?? Color.Black, isStill);
                Picture.Draw(painter);
                painter.End();
            }
            while (painter.Complete(longest));
            owner.IsWhole = !painter.IsWaiting;
        }

        protected override void LoadContent()
        {
            // A song with its stage and singers takes 50 to 65 MB of textures, and four times as much on a large screen.
            const long Room = 60_000_000;
            painter = new Painter(GraphicsDevice, World.Resources.Sprites.Density == "full" ? 4 * Room : Room);
            if (owner.Icon is { } name && World.Resources.Sprites.Find(name) is { } icon)
            {
                WindowIcon.Set(Window.Handle, icon);
            }
        }

        protected override void Update(Xna.GameTime gameTime)
        {
            double now = time.Elapsed.TotalSeconds;
            if (owner.IsPaced && now < nextFrame)
            {
                // Back to the loop, which asks the devices for news: so a press has its time to the millisecond.
                Thread.Sleep(1);
                SuppressDraw();
                return;
            }

            // A late frame does not delay those after it, but what was missed is not made up for.
            nextFrame = Math.Max(nextFrame + FrameSeconds, now);
            owner.FulfilWish();
            BeforeFrame?.Invoke();
            World.Frame();
            owner.input.IsWriting = World.Input.TakesText;
            if (World.Input.WasPressed(Key.F11))
            {
                ToggleFullScreen();
            }

            AfterFrame?.Invoke();
            if (!owner.IsShown)
            {
                SuppressDraw();
            }
        }

        private void ToggleFullScreen()
        {
            if (!Graphics.IsFullScreen)
            {
                framed = Window.ClientBounds;
            }

            // Back in its frame the window is as large as the player left it, and where it was.
            (Graphics.PreferredBackBufferWidth, Graphics.PreferredBackBufferHeight) = (framed.Width, framed.Height);
            Graphics.ToggleFullScreen();
            if (!Graphics.IsFullScreen)
            {
                Window.Position = framed.Location;
            }
        }

        protected override void Draw(Xna.GameTime gameTime)
        {
            if (!isOpen)
            {
                // What is shown first has the size with which the window was made, and would be seen cut off.
                GraphicsDevice.Clear(Xna.Color.Black);
                GraphicsDevice.Present();
            }

            DrawWorld();
            if (!isOpen)
            {
                isOpen = true;
                using var program = Process.GetCurrentProcess();
                Log.Info($"The first picture stands {(DateTime.Now - program.StartTime).TotalSeconds:0.00} s after the start of the program.");
            }
        }

        protected override void Dispose(bool disposing)
        {
            painter?.Dispose();
            base.Dispose(disposing);
        }
    }
}
