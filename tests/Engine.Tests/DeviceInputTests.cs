using Engine.Platform;

namespace Engine.Tests;

public sealed class DeviceInputTests : IDisposable
{
    private readonly DeviceInput input = new(new FixedWindow(400, 800));

    public void Dispose() => input.Dispose();

    [Fact]
    public void EveryFingerKeepsItsNumberAndIsNoMouse()
    {
        input.Take(new() { Kind = EventKind.FingerPressed, Finger = 77, FingerX = 0.25f, FingerY = 0.25f });
        input.Take(new() { Kind = EventKind.MousePressed, Mouse = DeviceEvent.MouseOfTouch, Button = 1 });
        input.Take(new() { Kind = EventKind.FingerPressed, Finger = 5, FingerX = 0.5f, FingerY = 1 });
        input.Take(new() { Kind = EventKind.FingerReleased, Finger = 77, FingerX = 0.25f, FingerY = 0.5f });
        input.Take(new() { Kind = EventKind.FingerMoved, Finger = 5, FingerX = 0.5f, FingerY = 0.5f });
        input.Take(new() { Kind = EventKind.FingerMoved, Finger = 5, FingerX = 0.5f, FingerY = 0 });
        input.Take(new() { Kind = EventKind.FingerPressed, Finger = 78, FingerX = 0, FingerY = 0 });

        Assert.Equal(
            [
                (1, TouchPhase.Began, new(100, 600)),
                (2, TouchPhase.Began, new(200, 0)),
                (1, TouchPhase.Ended, new(100, 400)),
                (2, TouchPhase.Moved, new(200, 800)),
                (1, TouchPhase.Began, new(0, 800)),
            ],
            Read().Pointers.Select(p => (p.Finger, p.Phase, p.Position)));
        Assert.Empty(Read().Pointers);
    }

    [Fact]
    public void EventsTellHowLongAgoTheyWere()
    {
        float[] first = Ago(100, 350);
        Assert.Equal(0.25f, first[0] - first[1], 3);

        Thread.Sleep(20);
        Assert.InRange(Ago(100)[0] - first[0], 0.02f, 10);

        float[] Ago(params uint[] times)
        {
            foreach (uint time in times)
            {
                input.Take(new() { Kind = EventKind.KeyPressed, KeyCode = 'f', KeyPlace = 9, Time = time });
            }

            return [.. Read().Keys.Select(k => k.SecondsAgo)];
        }
    }

    [Theory]
    [InlineData('f', 9, Key.F)]
    [InlineData('f', 15, Key.F)] // another keyboard has its F elsewhere
    [InlineData('l', 9, Key.L)] // and another letter in its place
    [InlineData(0x430, 9, Key.F)] // but one without Latin letters is played by place
    [InlineData('&', 30, Key.Digit1)]
    [InlineData((1 << 30) | 80, 80, Key.Left)]
    public void KeysAreFoundByLetterAndThenByPlace(int code, int place, Key key)
    {
        input.Take(new() { Kind = EventKind.KeyPressed, KeyCode = code, KeyPlace = place });

        Assert.Equal([key], Read().Keys.Select(k => k.Key));
    }

    [Fact]
    public void AWithTheControlKeySelectsAll()
    {
        input.Take(new() { Kind = EventKind.KeyPressed, KeyCode = 'a', KeyPlace = 4 });
        Assert.Equal(Key.A, Assert.Single(Read().Keys).Key);
        input.Take(new() { Kind = EventKind.KeyPressed, KeyCode = 'a', KeyPlace = 4, KeyModifiers = 0x40 });
        Assert.Equal(Key.SelectAll, Assert.Single(Read().Keys).Key);
    }

    private InputFrame Read()
    {
        InputFrame frame = new();
        input.Read(frame);
        return frame;
    }
}
