using System.Collections;
using Engine.Drawing;

namespace Bopster;

/// <summary>Helpers for pictures in menus and for copies of templates.</summary>
public static class ImageUtils
{
    private const float LoadingFade = 0.5f;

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

    /// <summary>A routine that fetches a picture from the web into a control.</summary>
    public static IEnumerator DownloadToRawImage(RawImage _rawImage, string _imagePath, Action? _completeCb, Action? _failCb, bool showLoading)
    {
        if (showLoading)
        {
            AlphaLoading.Instance.StartLoading(LoadingFade);
        }

        var request = ImageDownloader.Get(_imagePath);
        yield return request;
        if (showLoading)
        {
            AlphaLoading.Instance.EndLoading(LoadingFade);
        }

        Texture? texture = null;
        if (request.Outcome == WebOutcome.Success)
        {
            yield return ImageDownloader.Unpack(() => PictureFile.Decode(request.Body, _imagePath), t => texture = t);
        }

        if (texture is null)
        {
            CommonUtils.Invoke(_failCb);
            yield break;
        }

        _rawImage.Texture = texture;
        _rawImage.Object.GetOrAdd<LayoutElement>().PreferredHeight = _rawImage.Rect.SizeDelta.X / texture.Width * texture.Height;
        CommonUtils.Invoke(_completeCb);
    }

    /// <summary>A copy in the middle of its parent, which keeps its size in the world.</summary>
    public static SceneObject CreateFromTemplate(Template template, SceneObject parent) =>
        CreateFromTemplate(template, Vector3.Zero, Vector3.One, parent, keepWorld: true);

    public static SceneObject CreateFromTemplate(Template template, Vector3 position, Vector3 scale, SceneObject parent, bool keepWorld) =>
        PlaceUnder(template.Create(), position, scale, parent, keepWorld);

    public static T CreateFromTemplate<T>(Template template, SceneObject parent, bool keepWorld)
        where T : Component => CreateFromTemplate<T>(template, Vector3.Zero, Vector3.One, parent, keepWorld);

    public static T CreateFromTemplate<T>(Template template, Vector3 position, SceneObject parent, bool keepWorld)
        where T : Component => CreateFromTemplate<T>(template, position, Vector3.One, parent, keepWorld);

    public static T CreateFromTemplate<T>(Template template, Vector3 position, Vector3 scale, SceneObject parent, bool keepWorld)
        where T : Component => CreateFromTemplate(template, position, scale, parent, keepWorld).Get<T>()!;

    /// <summary>Hangs an object under a parent. A control that is stretched over its parent fills it exactly.</summary>
    public static SceneObject PlaceUnder(SceneObject o, Vector3 position, Vector3 scale, SceneObject parent, bool keepWorld)
    {
        o.SetParent(parent, keepWorld);
        o.Transform.LocalScale = scale;
        if (o.Transform is not RectTransform rect)
        {
            o.Transform.LocalPosition = position;
            return o;
        }

        rect.AnchoredPosition = new(position.X, position.Y);
        if (rect.AnchorMin == Vector2.Zero && rect.AnchorMax == Vector2.One)
        {
            rect.SizeDelta = Vector2.Zero;
        }

        return o;
    }
}
