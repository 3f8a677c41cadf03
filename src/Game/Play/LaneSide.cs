namespace Bopster;

/// <summary>
/// One set of lanes. Its notes come from outside the picture, stand still in what carries them to their line, and leave behind that.
/// Most plays have one; where notes come from both sides, those of the second one rise.
/// </summary>
public sealed class LaneSide
{
    /// <summary>How far outside the picture notes appear, so that none pops up.</summary>
    private const float SpawnMargin = 1.2f;

    /// <summary>Its notes rise, else they fall.</summary>
    public bool isUpward;

    /// <summary>Carries the notes and moves with the song; the notes stand still in it.</summary>
    public SceneObject container = null!;

    /// <summary>One for each lane: x is the lane's, y is the height at which notes appear.</summary>
    public Transform[] spawns = [];

    /// <summary>On this line a note is on time, and behind the other one it leaves.</summary>
    public Transform line = null!;
    public Transform exit = null!;

    /// <summary>The lanes' pictures in each tap area that answers for its notes.</summary>
    public ImageAnimate[][] buttons = [];

    /// <summary>Where its notes are going: 1 upwards, -1 downwards.</summary>
    public float Heading => isUpward ? 1 : -1;

    /// <summary>The height in the container that lies so far behind the place where notes appear.</summary>
    public float HeightBehind(float way) => spawns[0].LocalY - (Heading * way);

    public void Move(float way) => container.Transform.LocalY = Heading * way;

    public void PlaceSpawns(float cameraSize)
    {
        foreach (var lane in spawns)
        {
            lane.LocalY = -Heading * (cameraSize + SpawnMargin);
        }
    }

    public void Press(int lane, bool staysDown)
    {
        foreach (var area in buttons)
        {
            ButtonOf(area, lane)?.Press(staysDown);
        }
    }

    public void Release(int lane)
    {
        foreach (var area in buttons)
        {
            ButtonOf(area, lane)?.Release();
        }
    }

    /// <summary>After a miss a lane's button is out for a moment.</summary>
    public void PutOut(int lane) => ButtonOf(buttons[0], lane)?.GoOut();

    private static LaneButton? ButtonOf(ImageAnimate[] area, int lane) => area.ElementAtOrDefault(lane)?.Object.GetOrAdd<LaneButton>();
}
