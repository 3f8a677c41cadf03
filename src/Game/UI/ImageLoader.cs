using System.Collections;
using Engine.Drawing;

namespace Bopster;

/// <summary>Shows a picture from the web, and can keep a copy of it. Without a picture its object is hidden.</summary>
public sealed partial class ImageLoader : Component
{
    public RawImage rawImage = null!;
    public IFileStore? fileStore;

    public void LoadFromUrlWithoutCache(string url) => StartRoutine(DownloadRoutine(url, ""));

    private IEnumerator DownloadRoutine(string imageUrl, string localFilePath)
    {
        var request = ImageDownloader.Get(imageUrl);
        yield return request;
        if (request.Outcome != WebOutcome.Success)
        {
            Log.Info(request.Error);
            Object.SetActive(false);
            yield break;
        }

        // Without a picture the object is hidden, and that ends this routine.
        yield return Show(request.Body, imageUrl);
        Log.Info($"Download {imageUrl} succes");
        if (localFilePath.Length > 0)
        {
            fileStore!.Write(localFilePath, request.Body);
        }
    }

    private IEnumerator Show(byte[] bytes, string name)
    {
        Texture? texture = null;
        yield return ImageDownloader.Unpack(() => PictureFile.Decode(bytes, name), t => texture = t);
        rawImage.Texture = texture ?? rawImage.Texture;
        Object.SetActive(texture is not null);
    }
}
