using System.Globalization;

namespace Bopster;

/// <summary>
/// The living picture on a house card. The names of its parts tell how they move: "actor-2" is the second singer at rest and
/// "actor-2-a" the same one singing, "late-3" comes after three seconds, "passing" crosses the window, and everything else
/// that has a joint of its own sways. It is moved by hand, because the game stands still meanwhile.
/// </summary>
public sealed class CardScene : Component
{
    private const string Actor = "actor-";
    private const string Late = "late-";
    private const string Passing = "passing";

    private const float BeatSeconds = 0.5f;

    /// <summary>Then it is the next singer's turn.</summary>
    private const int BeatsOfPhrase = 4;

    /// <summary>A new pose is low and wide at first, and overshoots; on other beats a singer only bobs.</summary>
    private const float PoseSeconds = 0.22f;
    private const float PoseSquash = 0.14f;
    private const float BobSquash = 0.04f;

    private const float SwayDegrees = 3.5f;
    private const float SwayUnits = 3;

    /// <summary>In canvas units a second, and how far before its place it begins.</summary>
    private static readonly Vector2 PassingSpeed = new(-120, -14);
    private const float PassingLead = 2.6f;

    private readonly List<Part> loose = [];
    private readonly List<(float Start, Part Part)> late = [];
    private readonly List<Part> passing = [];

    /// <summary>The poses of each singer, the one at rest first.</summary>
    private readonly List<List<Part>> actors = [];

    public static CardScene Make(SceneObject parent, CardContent content)
    {
        var scene = Ui.Make<CardScene>(parent, "Scene");
        scene.AddFigure(content.Scene);
        return scene;
    }

    /// <summary>Brings everything to its place after so many seconds.</summary>
    public void Show(float seconds)
    {
        for (int i = 0; i < loose.Count; i++)
        {
            // Each part in its own time, or the whole town would nod together.
            float phase = (seconds * (1.6f + (i % 5 * 0.2f))) + i;
            loose[i].Rect.Angle = MathF.Sin(phase) * SwayDegrees;
            loose[i].Rect.AnchoredPosition = loose[i].Home + new Vector2(0, MathF.Sin(phase * 0.8f) * SwayUnits);
        }

        foreach (var (start, part) in late)
        {
            part.Rect.LocalScale = new(EaseCurve.At(Ease.OutBack, Math.Clamp((seconds - start) / PoseSeconds, 0, 1)));
        }

        foreach (var part in passing)
        {
            part.Rect.AnchoredPosition = part.Home + (PassingSpeed * (seconds - PassingLead));
        }

        int beat = (int)(seconds / BeatSeconds);
        float settled = EaseCurve.At(Ease.OutBack, Math.Min(1, ((seconds / BeatSeconds) - beat) * BeatSeconds / PoseSeconds));
        for (int i = 0; i < actors.Count; i++)
        {
            bool sings = beat / BeatsOfPhrase % actors.Count == i;
            int pose = sings ? (beat + 1) % actors[i].Count : 0;
            float squash = (sings ? PoseSquash : BobSquash) * (1 - settled);
            for (int p = 0; p < actors[i].Count; p++)
            {
                actors[i][p].Rect.Object.SetActive(p == pose);
            }

            actors[i][pose].Rect.LocalScale = new(1 + squash, 1 - squash, 1);
        }
    }

    private void AddFigure(string name)
    {
        if (Resources.Load<Figure>(name) is not { } figure)
        {
            Log.Error($"There is no figure \"{name}\".");
            return;
        }

        var places = new Vector2[figure.Parts.Count];
        for (int i = 0; i < places.Length; i++)
        {
            var part = figure.Parts[i];
            places[i] = (new Vector2(part.X, part.Y) * Sprite.PixelsPerUnit) + (part.Parent < 0 ? Vector2.Zero : places[part.Parent]);
        }

        foreach (int i in Enumerable.Range(0, places.Length).OrderBy(i => figure.Parts[i].Order))
        {
            Sort(figure.Parts[i].Name, AddPart(figure.Parts[i].Sprite, places[i]), hasJoint: figure.Parts[i] is not { X: 0, Y: 0 });
        }
    }

    private void Sort(string name, Part part, bool hasJoint)
    {
        if (name.StartsWith(Actor, StringComparison.Ordinal))
        {
            if (name.LastIndexOf('-') < Actor.Length)
            {
                actors.Add([]);
            }

            actors[^1].Add(part);
        }
        else if (name.StartsWith(Late, StringComparison.Ordinal))
        {
            late.Add((float.Parse(name.AsSpan(Late.Length), CultureInfo.InvariantCulture), part));
        }
        else if (name == Passing)
        {
            passing.Add(part);
        }
        else if (hasJoint)
        {
            loose.Add(part);
        }
    }

    private Part AddPart(string sprite, Vector2 place)
    {
        var image = Ui.Image(Object, sprite);
        image.IsTouchable = false;
        image.Rect.Pivot = image.Sprite?.Pivot ?? image.Rect.Pivot;
        image.Rect.AnchoredPosition = place;
        return new(image.Rect, place);
    }

    private readonly record struct Part(RectTransform Rect, Vector2 Home);
}
