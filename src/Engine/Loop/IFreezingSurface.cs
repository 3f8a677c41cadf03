using System.Numerics;
using Engine.Drawing;

namespace Engine;

/// <summary>A full-screen surface above the game, such as a card that is shown for a moment, for which the game stands still.</summary>
public interface IFreezingSurface
{
    /// <summary>One frame of the surface; the length is in real seconds. False when it is done and the game goes on.</summary>
    bool Run(float seconds);

    /// <summary>A press anywhere on the surface, in pixels from the bottom left.</summary>
    void Press(Vector2 position);

    void Press(Key key)
    {
    }

    /// <summary>Draws over the game. A surface whose controls stand in a scene is drawn with them.</summary>
    void Draw(DrawList list)
    {
    }
}
