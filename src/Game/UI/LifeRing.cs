namespace Bopster;

/// <summary>The life ring round whatever the keys have selected. Nothing else in the game is red and white.</summary>
internal static class LifeRing
{
    /// <summary>Above every menu, notice and question; below the developers' console and the house cards.</summary>
    private const int Order = 13000;

    public static void Hang(World world)
    {
        var canvas = Ui.Canvas(world.Scenes.Kept, "LifeRing", Order);
        canvas.Object.Add(new KeyMark { Square = Ring("menus/selected"), Round = Ring("menus/selected-round") });

        Image Ring(string sprite)
        {
            var ring = Ui.Image(canvas, sprite);
            ring.IsTouchable = false;
            ring.Object.SetActive(false);
            return ring;
        }
    }
}
