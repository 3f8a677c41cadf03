namespace Bopster.Skyrail;

/// <content>
/// Steering. The ball is where the mouse points, with or without a button; a finger drags it along; a key leads it to the next lane, and
/// on while it is held. Until one of them moves, it stays where it is. Mouse and finger count in a pane that stands upright before the
/// eye at the ball, so it doesn't matter how high in the picture they are.
/// </content>
public sealed partial class Player
{
    private const float MostOffset = 5;
    private const float StepSeconds = 1 / 60f;

    /// <summary>The share of the way to the pointer that the ball makes in a step.</summary>
    private const float Follow = 0.4f;

    /// <summary>World units a second to where a key leads.</summary>
    private const float KeySpeed = 18;

    /// <summary>When a key is let go this close behind a lane, in world units, the ball returns to that lane.</summary>
    private const float Overrun = 0.7f;

    /// <summary>A mouse that doesn't lead is only pushed by accident, unless it goes farther than this share of the picture's height.</summary>
    private const float Push = 0.01f;

    private static readonly Key[] LeftKeys = [.. LaneKeys.Letters[..2], LaneKeys.Arrows[0]];
    private static readonly Key[] RightKeys = [.. LaneKeys.Letters[2..], LaneKeys.Arrows[^1]];

    /// <summary>The camera that sees the road.</summary>
    public Camera mainCamera = null!;

    /// <summary>The player's own setting: how far the ball goes for a unit of a finger's way.</summary>
    public float dragSensitivity;

    /// <summary>The ball's place across the road.</summary>
    public float lateralOffset;

    /// <summary>Mouse or finger lead the ball.</summary>
    public bool isDragging;

    /// <summary>From here the way of the finger counts, so that a new finger begins where the ball is.</summary>
    public Vector3 dragAnchor;

    private float pointedAt;

    /// <summary>Where the mouse was when it led the ball last, or when somebody else took over.</summary>
    private Vector2 lastMouse;
    private float stepsDue;

    /// <summary>The lane to which the keys lead, and on which side it lies: -1 or 1.</summary>
    private int lane;
    private int side;

    /// <summary>In the countdown as well, so that the player can try the steering before the first plank.</summary>
    public bool IsSteered => gameController.isPlaying() || gameController is { gameState: GameState.PREPARING, isGameStarted: true };

    /// <summary>Somebody has moved the ball since it stood still.</summary>
    public bool IsLed => isDragging || side != 0;

    private static float[] Lanes => Road.lanePositions;

    private void Steer(float seconds)
    {
        ReadMouse();
        ReadFingers();
        ReadKeys();
        stepsDue += seconds / StepSeconds;
        for (; stepsDue >= 1; stepsDue--)
        {
            if (isDragging)
            {
                lateralOffset = float.Lerp(lateralOffset, pointedAt, Follow);
            }
            else if (side != 0)
            {
                float way = Lanes[!IsHeld(side) ? lane : side < 0 ? 0 : ^1] - lateralOffset;
                lateralOffset += Math.Clamp(way, -KeySpeed * StepSeconds, KeySpeed * StepSeconds);
            }
        }
    }

    /// <summary>Nobody leads the ball any more. Where the mouse rests, or has gone meanwhile, doesn't count.</summary>
    private void LetGo()
    {
        (isDragging, side) = (false, 0);
        lastMouse = InputState.Shared.MousePosition;
    }

    private void ReadMouse()
    {
        var mouse = InputState.Shared.MousePosition;
        if (Vector2.Distance(mouse, lastMouse) <= (isDragging ? 0 : Push * Screen.Shared.Height))
        {
            return;
        }

        lastMouse = mouse;
        if (isDragging || mouse.X >= mainCamera.Part.X * Screen.Shared.Width)
        {
            // Only a mouse that comes from the road leads on beside it.
            (isDragging, side) = (true, 0);
            pointedAt = Math.Clamp(OnPane(mouse).X, Lanes[0], Lanes[^1]);
        }
    }

    private void ReadFingers()
    {
        var touches = InputState.Shared.Touches;
        for (int i = 0; i < touches.Count; i++)
        {
            var touch = touches[i];
            if (touch.IsMouse || touch.IsTaken)
            {
                continue;
            }

            var point = OnPane(touch.Position);
            if (touch.Phase == TouchPhase.Began)
            {
                dragSensitivity = SettingController.PlayerSensitivity;
                dragAnchor = point with { X = point.X - (lateralOffset / dragSensitivity) };
            }

            (isDragging, side) = (touch.Phase is not (TouchPhase.Ended or TouchPhase.Cancelled), 0);
            pointedAt = Math.Clamp((point.X - dragAnchor.X) * dragSensitivity, -MostOffset, MostOffset);
            return;
        }
    }

    private void ReadKeys()
    {
        var keys = InputState.Shared.Keys;
        for (int i = 0; i < keys.Count; i++)
        {
            int pressed = !keys[i].IsDown ? 0 : LeftKeys.Contains(keys[i].Key) ? -1 : RightKeys.Contains(keys[i].Key) ? 1 : 0;
            if (pressed != 0)
            {
                lane = Math.Clamp((side == 0 ? LaneAt(lateralOffset) : lane) + pressed, 0, Lanes.Length - 1);
                (isDragging, side) = (false, pressed);
                lastMouse = InputState.Shared.MousePosition;
            }
        }

        if (side != 0 && !IsHeld(side) && IsHeld(-side))
        {
            side = -side;
        }

        if (side != 0 && IsHeld(side))
        {
            int reached = LaneAt(lateralOffset + (side * (1 - Overrun)));
            lane = side < 0 ? Math.Min(lane, reached) : Math.Max(lane, reached);
        }
    }

    private static bool IsHeld(int side)
    {
        foreach (var key in side < 0 ? LeftKeys : RightKeys)
        {
            if (InputState.Shared.IsDown(key))
            {
                return true;
            }
        }

        return false;
    }

    private static int LaneAt(float x)
    {
        int lane = 0;
        while (lane + 1 < Lanes.Length && x > (Lanes[lane] + Lanes[lane + 1]) / 2)
        {
            lane++;
        }

        return lane;
    }

    private Vector3 OnPane(Vector2 point)
    {
        var (eye, direction) = mainCamera.Ray(point);
        var ahead = Vector3.Transform(Vector3.UnitZ, mainCamera.Transform.Rotation);
        return eye + (direction * (Vector3.Dot(Transform.Position - eye, ahead) / Vector3.Dot(direction, ahead)));
    }
}
