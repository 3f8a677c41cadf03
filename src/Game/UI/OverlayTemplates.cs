/*
 * Builds three overlays in code, a loading screen for scene changes, a lighter veil with a
 * percentage, and a toast, and files each builder under a name in the world's resources. Register
 * has to run before Load or MakeKept can find a name. Load hands back the template, while MakeKept
 * goes on to create the object, keep it across scenes and return the component that drives it. The
 * builders only assemble the parts and hand them to that component, which shows and hides them
 * later.
 */
namespace Bopster;

/// <summary>The overlays and notices that every scene can call for, as templates under the names by which they are loaded.</summary>
public static class OverlayTemplates
{
    public const string SceneLoadingCanvas = "SceneLoadingCanvas";
    public const string AlphaLoadingCanvas = "AlphaLoadingCanvas";
    public const string Toast = "Toast";

    /// <summary>Their places in the common drawing order, above everything that belongs to a scene.</summary>
    private const int SceneLoadingOrder = 10000;
    /// <summary>
    /// Higher than the 10000 of the scene loading, so the veil lies over it when both show; both
    /// lie over the 9000 of Notices.
    /// </summary>
    private const int AlphaLoadingOrder = 11000;

    private const string LoadingPictures = "loading";

    public static void Register(World world)
    {
        Register(world, SceneLoadingCanvas, BuildSceneLoading);
        Register(world, AlphaLoadingCanvas, BuildAlphaLoading);
        Register(world, Toast, BuildToast);
    }

    /// <summary>Makes an overlay that survives changes of scene.</summary>
    public static T MakeKept<T>(string template)
        where T : Component
    {
        // T must be the component that the builder puts on the root, such as SceneLoading for
        // SceneLoadingCanvas; with another type the result is null in spite of the signature.
        var made = Load(template).Create();
        made.KeepAcrossScenes();
        return made.Get<T>()!;
    }

    public static Template Load(string template) =>
        Resources.Load<Template>(template) ?? throw new InvalidOperationException($"The template \"{template}\" is not registered.");

    private static void Register(World world, string name, Func<SceneObject> build) =>
        world.Resources.Register(name, new Template(name, build));

    private static SceneObject BuildSceneLoading()
    {
        const float FadeIn = 0.15f;
        var canvas = Ui.Canvas(SceneLoadingCanvas, SceneLoadingOrder);
        // Stands beside "All" and not in it, so the fades of the group leave it alone.
        var shield = Ui.Fill(canvas, Color.Clear, "Shield");
        var all = Ui.Holder(canvas, "All");
        var group = all.Group();
        var background = Ui.Fill(all, Palette.Ink, "Background");
        var content = Ui.Holder(all, "Content");
        // A missing group of sprites gives an empty array. The first picture is then null and its
        // object hidden, and ElementAtOrDefault gives null for an index out of range instead of
        // throwing.
        Sprite[] pictures = [.. World.Current.Resources.Sprites.Group(LoadingPictures)?.Values ?? []];
        var picture = Ui.Image(content, pictures.FirstOrDefault(), "Picture").Place(Anchor.Center, 0, 90, 560, 560);
        picture.KeepsAspect = true;
        picture.Object.SetActive(pictures.Length > 0);
        var next = Ui.Image(content, pictures.ElementAtOrDefault(Chance.Shared.Range(0, pictures.Length)), "Next");
        next.Object.SetActive(false);
        var rope = Rope(content).Place(Anchor.Center, 0, -310, 440, 50);
        var text = Ui.Text(content, "", 44, Palette.Lantern, "Percent").Place(Anchor.Center, 0, -385, 560, 60).Outlined(4);
        text.ShrinksToFit = true;
        canvas.Object.Add<SceneLoading>(loading =>
        {
            loading.shield = shield;
            loading.bg = background;
            loading.content = content;
            loading.loadingText = text;
            loading.rope = rope;
            (loading.loadingImage, loading.nextImage) = (picture, next);
            loading.loadingSprites = pictures;

            // What covers the picture already goes on doing so. The start of the game and that of a scene are covered at once.
            loading.onShow = () =>
            {
                // A fade-out may still be running when the overlay is called again; left alone, it
                // would pull against the new fade towards 1.
                Tween.Stop(group);
                group.FadeTo(1, Time.SceneNow > 0 ? FadeIn : 0);
            };
            // The time is read at each hiding, so a later change of animTime counts.
            loading.onHide = () => group.FadeTo(0, loading.animTime);
        });
        // Only the parts are hidden; the canvas with its SceneLoading stays active.
        shield.Object.SetActive(false);
        background.Object.SetActive(false);
        content.SetActive(false);
        return canvas;
    }

    private static SceneObject BuildAlphaLoading()
    {
        var canvas = Ui.Canvas(AlphaLoadingCanvas, AlphaLoadingOrder);
        var veil = Ui.Holder(canvas, "Veil");
        // The 0.9 holds for the background alone, since the content is a sibling with a group of
        // its own.
        veil.Group().Alpha = 0.9f;
        var background = Ui.Fill(veil, Palette.Ink, "Background");
        var content = Ui.Holder(canvas, "Content");
        var lantern = Ui.Image(content, "menus/slider-knob", "Lantern").Place(Anchor.Center, 0, 30, 130, 130);
        lantern.Object.Add<Swing>();
        var text = Ui.Text(content, "", 40, Palette.Paper, "Percent").Place(Anchor.Center, 0, -80, 560, 60).Outlined(4);
        text.ShrinksToFit = true;
        canvas.Object.Add<AlphaLoading>(loading =>
        {
            loading.bg = background;
            loading.content = content.Group();
            loading.loadingText = text;
        });
        return canvas;
    }

    private static SceneObject BuildToast()
    {
        // The plate has a lantern at its left end; the words stand in the middle of what is left of it.
        const float LanternWidth = 40;
        var toast = Ui.Make<Toast>(null, Toast).Place(Anchor.Center, 0, 0, 400, 40);
        // Negative insets push the plate out past the toast: at 400 by 40 it measures 520 by 93.
        Ui.Image(toast, "menus/toast", "Plate").Stretch(-62, -27, -58, -26).IsTouchable = false;
        Ui.Text(toast, "", 25, Palette.Paper, "Message").Place(Anchor.Center, LanternWidth / 2).WidestLine = 460;
        return toast;
    }

    private static Slider Rope(SceneObject parent)
    {
        var rope = Ui.Slider(parent, "menus/slider-track", "menus/slider-fill", "menus/slider-knob", "Rope");
        // The rope only displays progress, so the player can't drag its knob.
        rope.IsInteractable = false;
        return rope;
    }
}
