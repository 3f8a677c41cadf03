using System.Numerics;

namespace Engine;

/// <summary>Hears when another box comes to touch the one on its own object.</summary>
public interface IContactHandler
{
    void OnEntered(SceneObject other);
}

/// <summary>
/// An upright box around its object, in the object's own units. In every fixed step each pair that begins to overlap is
/// told so, both sides. Nothing is pushed: who meets whom is all there is.
/// </summary>
public sealed class ContactBox : Component
{
    public Vector2 Size { get; set; } = Vector2.One;

    public Vector2 Center { get; set; }

    internal bool Meets(ContactBox other)
    {
        var (low, high) = Edges();
        var (otherLow, otherHigh) = other.Edges();
        return low.X < otherHigh.X && otherLow.X < high.X && low.Y < otherHigh.Y && otherLow.Y < high.Y;
    }

    protected internal override void OnEnable() => Object.World!.Contacts.Boxes.Add(this);

    protected internal override void OnDisable() => Object.World!.Contacts.Remove(this);

    private (Vector2 Low, Vector2 High) Edges()
    {
        var middle = Transform.ToWorld(new(Center, 0));
        var scale = Transform.Scale;
        var half = Vector2.Abs(Size * new Vector2(scale.X, scale.Y)) / 2;
        Vector2 at = new(middle.X, middle.Y);
        return (at - half, at + half);
    }
}

/// <summary>Remembers which boxes touch, so that only a new contact is told.</summary>
internal sealed class Contacts
{
    private readonly HashSet<(ContactBox, ContactBox)> touching = [];

    public List<ContactBox> Boxes { get; } = [];

    public void Remove(ContactBox box)
    {
        Boxes.Remove(box);
        touching.RemoveWhere(pair => pair.Item1 == box || pair.Item2 == box);
    }

    public void Run()
    {
        for (int i = 0; i < Boxes.Count; i++)
        {
            for (int j = i + 1; j < Boxes.Count; j++)
            {
                var (a, b) = (Boxes[i], Boxes[j]);
                if (!a.Meets(b))
                {
                    touching.Remove((a, b));
                }
                else if (touching.Add((a, b)))
                {
                    Tell(a, b);
                    Tell(b, a);
                }
            }
        }
    }

    private static void Tell(ContactBox box, ContactBox other) => box.Object.Tell<IContactHandler>(h => h.OnEntered(other.Object));
}
