namespace Engine;

/// <summary>The picture of the game in pixels. It may change at any time.</summary>
public sealed class Screen(IWindow window)
{
    public static Screen Shared => World.Current.Screen;

    public int Width { get; private set; } = Math.Max(1, window.Width);

    public int Height { get; private set; } = Math.Max(1, window.Height);

    public float Aspect => (float)Width / Height;

    /// <summary>Raised at the start of a frame after the size changed.</summary>
    public event Action? Resized;

    internal void Refresh()
    {
        if (window.Width < 1 || window.Height < 1 || (window.Width == Width && window.Height == Height))
        {
            return;
        }

        Width = window.Width;
        Height = window.Height;
        Resized.Raise();
    }
}
