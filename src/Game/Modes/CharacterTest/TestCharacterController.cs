namespace Bopster;

/// <summary>
/// Lets a developer play the singer of the scene with the arrow keys: after 0 it holds its notes, after 1 it taps them, after 2 it
/// misses them.
/// </summary>
public sealed class TestCharacterController : Component
{
    private const int Bpm = 100;

    public Character? character;
    public bool isShortSing;
    public bool isMissNote;

    public void OnLaneKeyDown(int lane)
    {
        if (isShortSing)
        {
            character?.Sing(lane);
        }
        else if (isMissNote)
        {
            character?.MissNote(lane);
        }
        else
        {
            character?.SingLongStart(lane);
        }

        if (Get<BPMTick>() is null && character is not null)
        {
            Object.Add<BPMTick>(beat => beat.bpm = Bpm).Add(character.Object);
        }
    }

    public void OnLaneKeyUp(int lane)
    {
        if (!isShortSing && !isMissNote)
        {
            character?.SingLongEnd(lane);
        }
    }

    protected override void Start() => character = World.Current.Scenes.Find<Character>();

    protected override void Update()
    {
        for (var key = Key.Digit0; key <= Key.Digit2; key++)
        {
            if (Changed(key, isDown: true))
            {
                (isShortSing, isMissNote) = (key == Key.Digit1, key == Key.Digit2);
            }
        }

        for (int lane = 0; lane < LaneKeys.Arrows.Length; lane++)
        {
            if (Changed(LaneKeys.Arrows[lane], isDown: true))
            {
                OnLaneKeyDown(lane);
            }
        }

        for (int lane = 0; lane < LaneKeys.Arrows.Length; lane++)
        {
            if (Changed(LaneKeys.Arrows[lane], isDown: false))
            {
                OnLaneKeyUp(lane);
            }
        }
    }

    private static bool Changed(Key key, bool isDown) => InputState.Shared.Keys.Any(e => e.Key == key && e.IsDown == isDown);
}
