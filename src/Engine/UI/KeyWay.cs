using System.Numerics;

namespace Engine.UI;

/// <summary>Finds the control that lies next in a direction, as one sees it: by the edges of what can be pressed, not by middles.</summary>
/// <param name="from">Where the keys stand.</param>
/// <param name="way">One step left, right, up or down.</param>
/// <param name="eye">Of several that lie equally near, the one at this pixel is meant.</param>
internal sealed class KeyWay(Control from, Vector2 way, Vector2 eye)
{
    /// <summary>Pixels by which neighbours may overlap or touch.</summary>
    private const float Slack = 4;

    private readonly KeyRow? ownRow = from.Object.GetInParent<KeyRow>();

    private bool IsAcross => way.X != 0;

    public Control? Next(List<Control> controls)
    {
        if (ownRow is not null && IsAcross && NextInRow(controls) is { } neighbour)
        {
            return neighbour;
        }

        var best = Nearest(ownRow is null ? Control.PixelsOf(from.Reach ?? from.Rect()) : SeenOf(ownRow), controls);
        if (best is null && IsAcross && from.Object.GetInParent<ScrollArea>() is { IsVertical: true } list)
        {
            // What stands beside a list is beside each of its rows.
            best = Nearest(Control.PixelsOf(list.Rect()), controls);
        }

        return best?.Object.GetInParent<KeyRow>() is { } next ? InRow(next, controls) : best;
    }

    private Control? Nearest(in Vector4 start, List<Control> controls)
    {
        Control? best = null;
        float least = float.MaxValue;
        foreach (var control in controls)
        {
            // What lies in the same row lies neither above nor below.
            var row = control.Object.GetInParent<KeyRow>();
            if (control != from && (row is null || row != ownRow))
            {
                float cost = Cost(start, row is null ? SeenOf(control.Reach ?? control.Rect()) : SeenOf(row));
                if (cost < least)
                {
                    (best, least) = (control, cost);
                }
            }
        }

        return best;
    }

    private static float MiddleOf(Control control) => Control.MiddleOf(control.Reach ?? control.Rect()).X;

    // A strip is a row from edge to edge, however much it holds.
    private static Vector4 SeenOf(KeyRow row) =>
        row.Object.GetInParent<ScrollArea>() is { IsVertical: false } strip ? Control.PixelsOf(strip.Rect()) : SeenOf(row.Rect());

    // A list or a strip shows only a part of what lies at its edge.
    private static Vector4 SeenOf(RectTransform rect)
    {
        var box = Control.PixelsOf(rect);
        if (rect.Object.GetInParent<ScrollArea>() is not { } area)
        {
            return box;
        }

        var edge = Control.PixelsOf(area.Rect());
        return new(Math.Max(box.X, edge.X), Math.Max(box.Y, edge.Y), Math.Min(box.Z, edge.Z), Math.Min(box.W, edge.W));
    }

    // All controls of a row lie one after another, also those that stand a little higher than others.
    private Control? NextInRow(List<Control> controls)
    {
        Control? best = null;
        float least = float.MaxValue;
        foreach (var control in controls)
        {
            float ahead = (MiddleOf(control) - MiddleOf(from)) * way.X;
            if (ahead > 0 && ahead < least && control.Object.GetInParent<KeyRow>() == ownRow)
            {
                (best, least) = (control, ahead);
            }
        }

        return best;
    }

    private Control? InRow(KeyRow row, List<Control> controls)
    {
        string name = from.Object.Name;
        var own = controls.FindAll(c => c.Object.GetInParent<KeyRow>() == row);
        return IsAcross ? own.MinBy(c => Math.Abs(MiddleOf(c) - MiddleOf(from))) : own.Find(c => ownRow is not null && c.Object.Name == name) ?? own.Find(c => c == row.Entrance)
            ?? own.Find(static c => c.IsFirstForKeys) ?? own.MaxBy(MiddleOf);
    }

    /// <summary>
    /// Left and right stay in the line. Up and down, near is good, but straight ahead is better; what lies to the side and no further
    /// ahead is no step in that direction.
    /// </summary>
    private float Cost(in Vector4 start, in Vector4 goal)
    {
        const float Aside = 2;
        const float FromEye = 0.2f;
        const float BrushedShare = 0.2f;
        var (begin, end) = Along(start);
        var (near, far) = Along(goal);
        float steps = (near + far - begin - end) / 2;
        float gap = near - end;
        var (low, high) = IsAcross ? (start.Y, start.W) : (start.X, start.Z);
        var (goalLow, goalHigh) = IsAcross ? (goal.Y, goal.W) : (goal.X, goal.Z);

        // Boxes that overlap sideways by less than this share count as beside each other.
        float brushed = BrushedShare * Math.Min(high - low, goalHigh - goalLow);
        float aside = Math.Max(0, Math.Max(goalLow - high, low - goalHigh) + brushed);
        if (steps <= 1 || (aside > 0 && (IsAcross || gap < -Slack)))
        {
            return float.MaxValue;
        }

        float at = IsAcross ? eye.Y : eye.X;
        return Math.Max(0, gap) + (Aside * aside) + (FromEye * Math.Max(0, Math.Max(goalLow - at, at - goalHigh)));
    }

    /// <summary>Where a box begins and ends for somebody who goes this way.</summary>
    private (float Near, float Far) Along(in Vector4 box) => IsAcross
        ? way.X > 0 ? (box.X, box.Z) : (-box.Z, -box.X)
        : way.Y > 0 ? (box.Y, box.W) : (-box.W, -box.Y);
}
