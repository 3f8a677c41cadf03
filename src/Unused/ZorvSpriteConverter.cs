using System.Collections;
using System.Globalization;
using System.Xml;

namespace Bopster;

/// <summary>Plays a decoration once whose frames lie in one texture, as an XML text describes them.</summary>
public sealed class ZorvSpriteConverter : Component
{
    public SpriteRenderer? spriteRenderer;
    public Texture? texture;
    public TextAsset? textAsset;

    /// <summary>Seconds that each frame stays.</summary>
    public float animTime = 0.1f;

    public static string GetAttribute(XmlNode node, string name, string otherwise) => node.Attributes?[name]?.Value ?? otherwise;

    public static float GetFloatAttribute(XmlNode node, string name, float otherwise) =>
        HasAttribute(node, name) ? float.Parse(GetAttribute(node, name, ""), CultureInfo.InvariantCulture) : otherwise;

    public static bool HasAttribute(XmlNode node, string name) => node.Attributes?[name] is not null;

    /// <summary>One sprite for each place in the texture, in the order of the text; they stand on their lower edge.</summary>
    public List<Sprite> Convert(Texture atlas, string text)
    {
        XmlDocument document = new() { XmlResolver = null };
        document.LoadXml(text);
        HashSet<(int, int)> seen = [];
        List<Sprite> sprites = [];
        foreach (XmlNode node in document.SelectNodes("//SubTexture")!)
        {
            Log.Info(GetAttribute(node, "name", ""));
            float x = GetFloatAttribute(node, "x", 0), y = GetFloatAttribute(node, "y", 0);
            if (!seen.Add(((int)x, (int)y)))
            {
                continue;
            }

            Vector2 size = new(GetFloatAttribute(node, "width", 0), GetFloatAttribute(node, "height", 0));
            sprites.Add(new Sprite
            {
                Name = GetAttribute(node, "name", ""),
                Page = new Lazy<Texture>(atlas),
                Source = new(x, y, size.X, size.Y),
                Size = size,
                TrimmedSize = size,
                Pivot = new(0.5f, 0),
            });
        }

        return sprites;
    }

    protected override void Start() => StartRoutine(PlayFrames());

    private IEnumerator PlayFrames()
    {
        if (texture is null || textAsset is null || spriteRenderer is null)
        {
            yield break;
        }

        foreach (var sprite in Convert(texture, textAsset.Text))
        {
            spriteRenderer.Sprite = sprite;
            yield return Wait.Seconds(animTime);
        }
    }
}
