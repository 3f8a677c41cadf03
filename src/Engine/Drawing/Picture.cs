using Engine.UI;

namespace Engine.Drawing;

/// <summary>
/// Draws the loaded scenes in the common order of sprites and canvases. It changes no state of the game, so a frame
/// may go undrawn.
/// </summary>
public sealed class Picture(World world)
{
    private readonly List<Item> items = [];
    private readonly HashSet<Renderer> broken = [];
    private readonly List<SpriteMask> masks = [];
    private readonly CutList cut = new();
    private readonly FadedList faded = new();
    private readonly Comparison<Item> compare = static (a, b) =>
        a.Order != b.Order ? a.Order.CompareTo(b.Order)
        : a.Z != b.Z ? b.Z.CompareTo(a.Z)
        : a.Place.CompareTo(b.Place);

    public void Draw(DrawList list)
    {
        Collect();
        items.Sort(compare);
        bool isWorldView = false;
        SeenBy? seenBy = null;
        int covering = items.FindLastIndex(static i => i.Renderer.Cover is not null);
        for (int i = 0; i < items.Count; i++)
        {
            var item = items[i];
            if (item.SeenBy != seenBy)
            {
                seenBy = item.SeenBy;
                isWorldView = false;
                list.SetClip(seenBy?.Clip);
            }

            if (item.Renderer is ICanvasRenderer)
            {
                // A canvas sets the view that it needs.
                isWorldView = false;
            }
            else if (!isWorldView)
            {
                isWorldView = true;
                list.SetView((seenBy?.Camera ?? Camera.Main)?.View ?? System.Numerics.Matrix4x4.Identity);
            }

            try
            {
                DrawList target = list;
                if (item.Renderer.Mask != MaskUse.None)
                {
                    cut.Begin(list, item.Renderer.Mask, masks);
                    target = cut;
                }
                else if (i < covering && isWorldView && seenBy is null)
                {
                    cut.Begin(list, items[covering].Renderer.Cover!.Value);
                    target = cut;
                }

                if (isWorldView && item.Renderer.Object.GetInParent<Canvas>(hidden: true) is { Space: CanvasSpace.Camera } canvas)
                {
                    // A sprite among controls moves, fades and ends with them.
                    isWorldView = DrawInTree(item.Renderer, canvas.StateOf(item.Renderer.Object), list, target);
                }
                else
                {
                    item.Renderer.Draw(target);
                }
            }
            catch (Exception e)
            {
                // The rest of the picture appears all the same. One line is enough: it happens again in every picture.
                list.SetClip(seenBy?.Clip);
                isWorldView = false;
                if (broken.Add(item.Renderer))
                {
                    Log.Exception(e, item.Renderer);
                }
            }
        }

        if (seenBy is not null)
        {
            list.SetClip(null);
        }

        world.FrozenBy?.Draw(list);
    }

    /// <summary>The pages of what the next press may show: controls that are hidden now, and buttons in their other states.</summary>
    /// <param name="all">Also what is seen now and may be hidden for a while, and sprites, such as the singers on a closed panel.</param>
    public HashSet<Lazy<Texture>> PagesToCome(bool all)
    {
        HashSet<Lazy<Texture>> pages = [];
        foreach (var image in world.Scenes.FindAll<Image>(hidden: true))
        {
            if (all || !image.IsActiveAndEnabled)
            {
                Add(image.Sprite);
            }
        }

        foreach (var button in world.Scenes.FindAll<Button>(hidden: true))
        {
            Add(button.PressedSprite);
            Add(button.HighlightedSprite);
            Add(button.DisabledSprite);
        }

        if (all)
        {
            world.Scenes.FindAll<SpriteRenderer>(hidden: true).ForEach(s => Add(s.Sprite));
        }

        return pages;

        void Add(Sprite? sprite)
        {
            if (sprite is not null)
            {
                pages.Add(sprite.Page);
            }
        }
    }

    /// <returns>Whether the view is still that of the world.</returns>
    private bool DrawInTree(Renderer renderer, in TreeState state, DrawList list, DrawList target)
    {
        if (state.Alpha <= 0)
        {
            return true;
        }

        bool hasOwnView = state.View != state.Root.View;
        if (hasOwnView)
        {
            list.SetView(state.View);
        }

        if (state.Clip is not null)
        {
            list.SetClip(state.Clip);
        }

        if (state.Alpha < 1)
        {
            faded.Begin(target, state.Alpha);
            target = faded;
        }

        renderer.Draw(target);
        if (state.Clip is not null)
        {
            list.SetClip(null);
        }

        return !hasOwnView;
    }

    private void Collect()
    {
        items.Clear();
        masks.Clear();
        bool hasOtherCameras = false;
        foreach (var component in world.ActiveComponents)
        {
            if (component is Renderer renderer)
            {
                // Who names a camera comes before all that it is for, so most need not ask.
                var seenBy = hasOtherCameras ? renderer.Object.GetInParent<SeenBy>() : null;
                items.Add(new(renderer, seenBy, renderer.SortingOrder, renderer.Transform.Position.Z, items.Count));
            }
            else if (component is SpriteMask mask)
            {
                masks.Add(mask);
            }
            else if (component is SeenBy)
            {
                hasOtherCameras = true;
            }
        }
    }

    private readonly record struct Item(Renderer Renderer, SeenBy? SeenBy, int Order, float Z, int Place);
}

/// <summary>A renderer that draws a whole tree of controls in a view of its own.</summary>
public interface ICanvasRenderer;
