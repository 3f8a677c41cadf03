namespace Bopster.Skyrail;

/// <content>
/// Steering. The mouse steers wherever it is, with or without a button; a finger drags. Both count in a pane that stands upright before
/// the eye at the ball, so it doesn't matter how high in the picture they are.
/// </content>
public sealed partial class Player
{
    private const float MostOffset = 5;
    private const float StepSeconds = 1 / 60f;

    /// <summary>The share of the way to the pointer that the ball makes in a step.</summary>
    private const float Follow = 0.4f;

    /// <summary>The camera that sees the road.</summary>
    public Camera mainCamera = null!;

    /// <summary>The player's own setting: how far the ball goes for a unit of the pointer's way.</summary>
    public float dragSensitivity;

    /// <summary>The ball's place across the road.</summary>
    public float lateralOffset;
    public bool isDragging;

    /// <summary>Where the finger came down; the middle of the road for the mouse.</summary>
    public Vector3 dragAnchor;

    private Vector2 pointer;
    private Vector2 lastMouse;
    private float stepsDue;

    private void Steer(float seconds)
    {
        ReadPointer();
        stepsDue += seconds / StepSeconds;
        for (; stepsDue >= 1; stepsDue--)
        {
            if (isDragging && pointer != default)
            {
                float wanted = (OnPane(pointer).X - dragAnchor.X) * dragSensitivity;
                lateralOffset = Math.Clamp(float.Lerp(lateralOffset, wanted, Follow), -MostOffset, MostOffset);
            }
        }
    }

    // A mouse that is not there, or rests while fingers play, never moves.
    private void ReadPointer()
    {
        var input = InputState.Shared;
        if (input.MousePosition != lastMouse)
        {
            pointer = lastMouse = input.MousePosition;
            dragAnchor = default;
            isDragging = true;
        }

        foreach (var touch in input.Touches)
        {
            if (touch.Finger == 0 || touch.IsTaken)
            {
                continue;
            }

            pointer = touch.Position;
            if (touch.Phase == TouchPhase.Began)
            {
                dragAnchor = OnPane(pointer);
            }

            isDragging = touch.Phase is not (TouchPhase.Ended or TouchPhase.Cancelled);
            return;
        }
    }

    private Vector3 OnPane(Vector2 point)
    {
        var (eye, direction) = mainCamera.Ray(point);
        var ahead = Vector3.Transform(Vector3.UnitZ, mainCamera.Transform.Rotation);
        return eye + (direction * (Vector3.Dot(Transform.Position - eye, ahead) / Vector3.Dot(direction, ahead)));
    }
}
