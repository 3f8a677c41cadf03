using System.Diagnostics;
using System.IO.Compression;
using System.Net;
using System.Text;
using Engine.Audio;
using Engine.Drawing;
using Playtest;

namespace Engine.Tests;

/// <summary>Small files that stand for half a gigabyte, and large or endless ones that are none of ours. None of them may fill the memory.</summary>
[Collection("game")]
public sealed class BombTests : IDisposable
{
    private const int HalfGigabyte = 512 << 20;
    private const int MostTaken = 200 << 20;

    private readonly TestWorld test = new();
    private readonly string folder = Directory.CreateTempSubdirectory("bombs").FullName;

    public void Dispose()
    {
        test.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void APictureThatHoldsMoreThanItsPixelsIsNone()
    {
        byte[] small = PictureFile.EncodePng(new byte[4 * 4 * 4], 4, 4);
        const int Head = 33;
        using MemoryStream file = new();
        file.Write(small.AsSpan(0, Head));
        byte[] packed = Pack(static s => new ZLibStream(s, CompressionLevel.Fastest));
        byte[] length = BitConverter.GetBytes(IPAddress.HostToNetworkOrder(packed.Length));
        file.Write([.. length, .. "IDAT"u8, .. packed, 0, 0, 0, 0]);
        file.Write(small.AsSpan(small.Length - 12));

        Assert.Null(Measure(() => PictureFile.Decode(file.ToArray(), "bomb")));
        Assert.Contains(test.World.Log.Recent, line => line.Text.Contains("\"bomb\"", StringComparison.Ordinal));
    }

    [Fact]
    public void AReplyThatUnpacksWithoutEndIsCutOff()
    {
        using HttpWeb web = new();
        using LocalServer server = new();
        byte[] packed = Pack(static s => new GZipStream(s, CompressionLevel.Fastest));
        var reply = Measure(() =>
        {
            var sent = web.Send(new WebRequest(WebMethod.Get, server.Address));
            var context = server.Listener.GetContext();
            context.Response.AddHeader("Content-Encoding", "gzip");
            _ = Task.Run(() => context.Response.Close(packed, willBlock: true));
            Assert.True(SpinWait.SpinUntil(
                () =>
                {
                    test.Frames();
                    return sent.IsDone;
                },
                TimeSpan.FromSeconds(20)));
            return sent;
        });

        Assert.Equal((WebOutcome.BadData, true, 0), (reply.Outcome, reply.HasFailed, reply.Body.Length));
    }

    [Theory]
    [InlineData("RIFF", 1900L << 20)]
    [InlineData("\0\0\0\u0018ftypmp42", 200L << 20)]
    [InlineData("", 0)]
    public void WhatIsNoSoundIsRefusedBeforeItIsRead(string beginning, long length)
    {
        string file = Path.Combine(folder, "dropped");
        using (var content = File.Create(file))
        {
            content.Write(Encoding.Latin1.GetBytes(beginning));
            content.SetLength(length);
        }

        Assert.NotNull(Measure(() => AudioClip.Open(file)).Error);
    }

    /// <summary>A pipe and a device have no end, and the first call to a pipe may wait for ever.</summary>
    [Fact]
    public async Task WhatHasNoEndIsNoSound()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There are no such files.");
        string pipe = Path.Combine(folder, "pipe"), link = Path.Combine(folder, "link");
        await Process.Start("mkfifo", pipe).WaitForExitAsync(TestContext.Current.CancellationToken);
        File.CreateSymbolicLink(link, "/dev/zero");
        foreach (string file in (string[])[pipe, link])
        {
            var clip = await Task.Run(() => AudioClip.Open(file)).WaitAsync(TimeSpan.FromSeconds(5), TestContext.Current.CancellationToken);
            Assert.NotNull(clip.Error);
        }
    }

    [Theory]
    [InlineData(ushort.MaxValue, 8000, "65535 channels")]
    [InlineData(2, 1, "1 samples a second")]
    public void ASoundThatNoMachineCanPlayIsNone(ushort channels, int rate, string problem)
    {
        string file = Path.Combine(folder, "choir.wav");
        const short Bits = 16;
        const int SoundBytes = 2 * ushort.MaxValue * 10;
        using (BinaryWriter writer = new(File.Create(file)))
        {
            writer.Write("RIFF\0\0\0\0WAVEfmt "u8);
            writer.Write(16);
            writer.Write((short)1);
            writer.Write(channels);
            writer.Write(rate);
            writer.Write(0);
            writer.Write((short)0);
            writer.Write(Bits);
            writer.Write("data"u8);
            writer.Write(SoundBytes);
            writer.Write(new byte[SoundBytes]);
        }

        Assert.Contains(problem, AudioClip.Open(file).Error, StringComparison.Ordinal);
    }

    private static byte[] Pack(Func<Stream, Stream> packer)
    {
        using MemoryStream packed = new();
        using (var stream = packer(packed))
        {
            byte[] zeros = new byte[1 << 20];
            for (int done = 0; done < HalfGigabyte; done += zeros.Length)
            {
                stream.Write(zeros);
            }
        }

        return packed.ToArray();
    }

    private static T Measure<T>(Func<T> open)
    {
        long before = Process.GetCurrentProcess().PeakWorkingSet64;
        var opened = open();
        long taken = Process.GetCurrentProcess().PeakWorkingSet64 - before;
        Assert.True(taken < MostTaken, $"It took {taken >> 20} MB.");
        return opened;
    }
}
