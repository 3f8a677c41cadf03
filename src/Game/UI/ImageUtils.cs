namespace Bopster;

/// <summary>Helpers for pictures in menus and for copies of templates.</summary>
public static partial class ImageUtils
{
    /// <summary>After a change of the picture: keeps the control's width and gives it the height that suits the picture.</summary>
    public static void FitHeightToSprite(Image image)
    {
        if (image.Sprite is { Size.X: > 0 } sprite)
        {
            float width = image.Rect.SizeDelta.X;
            image.Rect.SizeDelta = new(width, width * sprite.Size.Y / sprite.Size.X);
        }
    }

    /// <summary>Shows a picture in the width of the control, which keeps its own when there is none.</summary>
    public static void Show(Image? image, Sprite? sprite)
    {
        if (image is not null)
        {
            image.Sprite = sprite ?? image.Sprite;
            FitHeightToSprite(image);
        }
    }
}
