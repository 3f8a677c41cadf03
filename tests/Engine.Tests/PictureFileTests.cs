using Engine.Drawing;

namespace Engine.Tests;

[Collection("game")]
public sealed class PictureFileTests
{
    [Fact]
    public void APictureComesBackAsItWasWritten()
    {
        // Premultiplied: full colour, half clear, all clear.
        byte[] pixels =
        [
            255, 128, 0, 255, 100, 50, 0, 128,
            0, 0, 0, 0, 7, 8, 9, 255,
            1, 2, 3, 255, 128, 128, 128, 128,
        ];

        var read = PictureFile.Decode(PictureFile.EncodePng(pixels, 2, 3), "round trip")!;

        Assert.Equal((2, 3), (read.Width, read.Height));
        Assert.Equal(pixels, read.ReadLevels()[0]);
        Assert.Equal(2, read.ReadLevels().Length);
    }

    [Fact]
    public void WhatIsNoPictureGivesNone()
    {
        byte[] file = PictureFile.EncodePng(new byte[16 * 16 * 4], 16, 16);

        Assert.Null(PictureFile.Decode([], "empty"));
        Assert.Null(PictureFile.Decode("<html>not found</html>"u8, "page"));
        Assert.Null(PictureFile.Decode(file.AsSpan(0, file.Length / 2), "cut off"));
        Assert.Null(PictureFile.Decode(BitmapWithoutWidth(), "without width"));
        Assert.Null(PictureFile.Decode(PictureFile.EncodePng(new byte[4 * 2000 * 1100], 2000, 1100), "too large"));
        Assert.Null(PictureFile.Decode([0xFF, 0xD8, 0xFF, 0xE0, 0, 16, .. "JFIF"u8], "the first bytes of a photo"));
    }

    private static byte[] BitmapWithoutWidth()
    {
        byte[] file = new byte[100];
        "BM"u8.CopyTo(file);
        (file[10], file[14], file[22], file[26], file[28]) = (54, 40, 3, 1, 24);
        return file;
    }
}
