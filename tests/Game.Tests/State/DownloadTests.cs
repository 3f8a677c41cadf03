/*
 * Checks what is kept of a web reply, both by the file downloader and by the loader that shows
 * pictures. The nested Web replaces the network: it answers each request with a chosen outcome and
 * body, and the tests run three frames before they look at the result. Another test gives the file
 * store paths that it must refuse without throwing.
 */
using Engine.Drawing;

namespace Bopster.Game.Tests.State;

public sealed class DownloadTests
{
    private const string Address = "https://bopster.example/picture";

    private static readonly byte[] Page = "<html>Not found</html>"u8.ToArray();
    /// <summary>
    /// A 4 by 4 picture at four bytes a pixel, hence 64 bytes; the loader test recognises it by its
    /// width of 4.
    /// </summary>
    private static readonly byte[] Png = PictureFile.EncodePng(new byte[4 * 4 * 4], 4, 4);

    /// <summary>Only a picture that arrived whole may take the place of the one before; only then is it told.</summary>
    [Theory]
    [InlineData("banner", "image", true, WebOutcome.Success, true)]
    [InlineData("banner", "image", false, WebOutcome.Success, false)]
    [InlineData("banner", "image", true, WebOutcome.ErrorStatus, false)]
    [InlineData("banner", "json", false, WebOutcome.Success, true)]
    [InlineData("banner", "IMAGE", true, WebOutcome.Success, false)]
    [InlineData("../banner", "image", true, WebOutcome.Success, false)]
    public void OnlyASoundFileIsKept(string name, string type, bool isPicture, WebOutcome outcome, bool expected)
    {
        using GameRun run = new(web: new Web(outcome, isPicture ? Png : Page));
        // A known text under the same name shows whether the download replaced the file or left it
        // alone.
        run.Data.WriteText("banner", "the one before");
        bool isTold = false;
        ImageDownloader.download(Address, name, type, done => isTold = done, false);
        run.Frames(3);
        Assert.Equal(expected, isTold);
        // The type decides what counts as sound: the page is kept as "json" but not as "image",
        // and "IMAGE" is refused even with a good picture.
        Assert.Equal(expected, run.Data.ReadText("banner") != "the one before");
        // The name "../banner" would land beside the data folder, so that place is checked too.
        Assert.False(File.Exists(Path.Combine(run.Data.Root, "..", "banner")));
        // The helper object that runs the download must be gone after success and failure alike.
        Assert.Empty(run.World.Scenes.FindAll<CoroutinerInstance>());
    }

    [Theory]
    [InlineData(true, WebOutcome.Success, true)]
    [InlineData(false, WebOutcome.Success, false)]
    [InlineData(true, WebOutcome.ConnectionError, false)]
    public void APageIsNeverShownOrKeptAsAPicture(bool isPicture, WebOutcome outcome, bool expected)
    {
        using GameRun run = new(web: new Web(outcome, isPicture ? Png : Page));
        var loader = run.Add<ImageLoader>(l => l.rawImage = Ui.RawImage(null, null));
        string copy = Path.Combine(run.Data.Root, "pictures", "copy");
        loader.LoadFromUrl(Address, copy);
        run.Frames(3);
        // Showing, texture and saved copy go together: a failed load leaves the object inactive
        // and writes no copy.
        Assert.Equal((expected, expected, expected), (loader.Object.IsActive, loader.rawImage.Texture is { Width: 4 }, File.Exists(copy)));
    }

    [Theory]
    [InlineData("")]
    [InlineData("a\0b")]
    [InlineData("../outside")]
    public void APathThatLeadsNowhereIsNoFile(string path)
    {
        using GameRun run = new();
        Assert.False(StorageRegistry.Instance.GetFileStore().Exists(path));
        // A refused write returns an empty string.
        Assert.Equal("", StorageRegistry.Instance.GetFileStore().Write(path, "text"));
    }

    private sealed class Web(WebOutcome outcome, byte[] body) : IWeb
    {
        public bool IsReachable => true;

        public WebReply Send(WebRequest request)
        {
            WebReply reply = new() { Outcome = outcome, Body = body, Error = outcome.ToString() };
            // Finish is posted to the world, not called here, so the caller has the reply in hand
            // before it completes.
            World.Current.Post(reply.Finish);
            return reply;
        }
    }
}
