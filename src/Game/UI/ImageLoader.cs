using System.Collections;
using Engine.Drawing;

namespace Bopster;

/// <summary>Shows a picture from the web, and can keep a copy of it. Without a picture its object is hidden.</summary>
public sealed class ImageLoader : Component
{
    public RawImage rawImage = null!;
    public IFileStore? fileStore;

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

    public void LoadFromUrlWithoutCache(string url) => StartRoutine(DownloadRoutine(url, ""));

    public void SetBackgroundColor(Color color) => rawImage.Color = color;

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

    private IEnumerator LoadLocalRoutine(string localImageUrl)
    {
        Log.Info("LOAD FROM LOCAL: " + localImageUrl);
        yield return Show(fileStore!.ReadBytes(localImageUrl), localImageUrl);
    }

    private IEnumerator Show(byte[] bytes, string name)
    {
        Texture? texture = null;
        yield return ImageDownloader.Unpack(() => PictureFile.Decode(bytes, name), t => texture = t);
        rawImage.Texture = texture ?? rawImage.Texture;
        Object.SetActive(texture is not null);
    }
}
