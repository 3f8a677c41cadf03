using System.Collections;
using Engine.Drawing;

namespace Bopster;

// What the game's design names in this room and nothing needs.

public sealed partial class ImageLoader
{
    /// <summary>Shows the local copy when there is one, whatever the address; otherwise downloads the picture and keeps a copy.</summary>
    public void LoadFromUrl(string? url, string localFilePath)
    {
        fileStore = StorageRegistry.Instance.GetFileStore();
        if (string.IsNullOrEmpty(url))
        {
            Object.SetActive(false);
        }
        else if (fileStore.Exists(localFilePath))
        {
            StartRoutine(LoadLocalRoutine(localFilePath));
        }
        else
        {
            StartRoutine(DownloadRoutine(url, localFilePath));
        }
    }

    public void SetBackgroundColor(Color color) => rawImage.Color = color;

    private IEnumerator LoadLocalRoutine(string localImageUrl)
    {
        Log.Info("LOAD FROM LOCAL: " + localImageUrl);
        yield return Show(fileStore!.ReadBytes(localImageUrl), localImageUrl);
    }
}

public sealed partial class ShowAnimation
{
    /// <summary>Moves the control out of sight; whoever wants to switches it off afterwards.</summary>
    public void HideAnimation()
    {
        if (HasTarget)
        {
            Hide();
        }
    }
}

public sealed partial class NumberRunning
{
    public void setPrefix(string value) => prefix = value;

    public void setSuffic(string value) => suffix = value;
}

public static partial class ImageUtils
{
    private const float LoadingFade = 0.5f;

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

    public static T CreateFromTemplate<T>(Template template, SceneObject parent, bool keepWorld)
        where T : Component => CreateFromTemplate<T>(template, Vector3.Zero, Vector3.One, parent, keepWorld);

    public static T CreateFromTemplate<T>(Template template, Vector3 position, SceneObject parent, bool keepWorld)
        where T : Component => CreateFromTemplate<T>(template, position, Vector3.One, parent, keepWorld);

    public static T CreateFromTemplate<T>(Template template, Vector3 position, Vector3 scale, SceneObject parent, bool keepWorld)
        where T : Component => CreateFromTemplate(template, position, scale, parent, keepWorld).Get<T>()!;

    public static SceneObject CreateFromTemplate(Template template, Vector3 position, Vector3 scale, SceneObject parent, bool keepWorld) =>
        PlaceUnder(template.Create(), position, scale, parent, keepWorld);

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

public sealed partial class CommonPopup
{
    public void Show(
        string title, string message, string button1Label, Action? button1Action, string button2Label, Action? button2Action,
        string button3Label, Action? button3Action, string button4Label, Action? button4Action, bool closeWhenTouchOut) =>
        Show(
            title, message, closeWhenTouchOut,
            [(button1Label, button1Action), (button2Label, button2Action), (button3Label, button3Action), (button4Label, button4Action)]);
}

public sealed partial class BannerArea
{
    public void Show() => Object.SetActive(true);
}

public sealed partial class SomethingWentWrong
{
    public void Hide() => Object.SetActive(false);
}

public sealed partial class TimeCountDown
{
    public int GetTime() => (int)time;

    /// <summary>Whether the steps rewrite the text; each start switches that on.</summary>
    public void setUpdateTextFlag(bool value) => updateTextFlag = value;
}

public abstract partial class ShowAnimationBase
{
    protected void Hide() => movement = Move(HiddenScale, HiddenPosition, alpha: 0);
}

public static class CommonUtils
{
    /// <summary>Runs an action if there is one.</summary>
    public static void Invoke(Action? action) => action?.Invoke();
}
