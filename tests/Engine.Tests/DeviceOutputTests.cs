using Engine.Audio;

namespace Engine.Tests;

public sealed class DeviceOutputTests : IDisposable
{
    private readonly LogBook log = new();
    private readonly SemaphoreSlim looks = new(0);
    private readonly DeviceOutput output;
    private HandDevice? next;
    private long pulled;

    public DeviceOutputTests()
    {
        output = new DeviceOutput(log, pull =>
        {
            next?.Pull = pull;
            looks.Release();
            return next;
        });
    }

    public void Dispose()
    {
        output.Dispose();
        looks.Dispose();
    }

    [Fact]
    public void WithoutADeviceTheSoundRunsWithTheFramesAndTheFirstOneThatComesIsHeard()
    {
        output.Start(samples => pulled += samples.Length / 2);
        Look();
        for (int i = 0; i < 60; i++)
        {
            output.Advance(1.0 / 60);
        }

        Assert.Equal(1, output.Seconds, 0.001);
        Assert.Equal((false, false), (output.IsHeard, output.IsLost));

        HandDevice headphones = next = new();
        output.Advance(0.6);
        Look();
        Until(() => output.IsHeard);
        long before = pulled;
        output.Advance(1);
        Assert.Equal(before, pulled);

        // Of what it takes now, the first is heard in a moment.
        headphones.Take(4410, secondsAhead: 0.5);
        Assert.Equal(1.1, output.Seconds, 0.1);
        Assert.Equal(1.6 + 0.1, (double)pulled / output.SampleRate, 0.001);
    }

    [Fact]
    public void ALostDeviceIsToldOnceAndTheSoundRunsOnUntilAnotherOneComes()
    {
        HandDevice first = next = new();
        output.Start(samples => pulled += samples.Length / 2);
        Look();
        Until(() => output.IsHeard);
        first.IsGone = true;
        next = null;
        for (int i = 0; i < 3; i++)
        {
            output.Advance(1.5);
            Look();
            Until(() => output.IsLost);
        }

        Assert.Equal(4.5, (double)pulled / output.SampleRate, 0.001);
        Assert.True(first.IsClosed);
        Assert.Single(log.Recent, static line => line.Level == LogLevel.Warning);

        next = new HandDevice();
        output.Advance(1.5);
        Look();
        Until(() => output is { IsHeard: true, IsLost: false });
    }

    private static void Until(Func<bool> isSo) => Assert.True(SpinWait.SpinUntil(isSo, TimeSpan.FromSeconds(10)));

    // The search before this one may still be on its way out.
    private void Look() => Until(() =>
    {
        output.Advance(0);
        return looks.Wait(0);
    });

    /// <summary>Takes samples when it is told to.</summary>
    private sealed class HandDevice : ISoundDevice
    {
        public DevicePull? Pull { get; set; }

        public bool IsGone { get; set; }

        public bool IsClosed { get; private set; }

        public void Take(int frames, double secondsAhead) => Pull!(new float[2 * frames], secondsAhead);

        public void Dispose() => IsClosed = true;
    }
}
