namespace Bopster;

/// <summary>
/// The hand draws a golden sight from the real one, which waits for the player, to the lane of the next note, and arrives there with it.
/// </summary>
public sealed class DraggingHint : FirstNoteHint
{
    private const float DragSeconds = 0.65f;

    /// <summary>Below the real sight.</summary>
    private const int SightOrder = 109;

    /// <summary>The finger lies on the lower edge of the sight.</summary>
    private static readonly Vector3 Grip = new(0.03f, -0.5f, 0);
    private static readonly Color Gold = Color.Hex("#FFE699") with { A = 0.85f };

    private SpriteRenderer sight = null!;

    protected override void OnWake()
    {
        base.OnWake();
        Hand.Move = HandMove.Rest;
        sight = Object.AddChild("golden sight").AddSprite("shooting/sight", SightOrder);
        sight.Color = Color.Clear;
    }

    protected override void Update()
    {
        base.Update();
        sight.Color = Gold with { A = Gold.A * Hand.Light };
    }

    protected override void Show(BoxBase note)
    {
        if (GunController.ins is { } gun)
        {
            var start = gun.gunSightTrans.Position;
            float left = Math.Clamp(-Play.PassedLine(note) / (Play.boxSpeed * DragSeconds), 0, 1);
            float way = (1 + MathF.Cos(left * MathF.PI)) / 2;
            sight.Transform.Position = start with { X = float.Lerp(start.X, NoteSkin.LaneX(note.lane), way) };
            Hand.PointAt(sight.Transform.Position + Grip, note.lane);
        }
    }
}
