using System.Globalization;
using System.Reflection;

namespace Band.Notation;

/// <summary>A line of a song file, for messages.</summary>
internal readonly record struct Place(string File, int Line)
{
    /// <summary>A mistake in this line.</summary>
    public ContentException Wrong(string what) => new(File, $"line {Line}", what);
}

/// <summary>
/// The settings written behind an instrument's name. It remembers which ones were asked for, so that a misspelt one is
/// an error and not silence.
/// </summary>
internal sealed class Settings(Place place, string owner, IReadOnlyDictionary<string, string> values)
{
    private readonly SortedSet<string> known = [];

    public Place Place => place;

    public double Number(string name, double otherwise)
    {
        known.Add(name);
        if (!values.TryGetValue(name, out string? text))
        {
            return otherwise;
        }

        return double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out double number)
            ? number
            : throw place.Wrong($"'{name}' of {owner} wants a number, not '{text}'");
    }

    /// <summary>Replaces every number of a recipe that the song sets by the field's name, and returns the recipe.</summary>
    public T Overrule<T>(T recipe) where T : class
    {
        foreach (FieldInfo field in typeof(T).GetFields())
        {
            field.SetValue(recipe, Number(field.Name.ToLowerInvariant(), (double)field.GetValue(recipe)!));
        }

        return recipe;
    }

    public string Text(string name, string otherwise)
    {
        known.Add(name);
        return values.GetValueOrDefault(name, otherwise);
    }

    /// <summary>A note by name, such as e2.</summary>
    public double Pitch(string name, double otherwise)
    {
        known.Add(name);
        if (!values.TryGetValue(name, out string? text))
        {
            return otherwise;
        }

        return Notation.Pitch.TryRead(text, null, out int pitch)
            ? pitch
            : throw place.Wrong($"'{name}' of {owner} wants a note with its octave, such as e2, not '{text}'");
    }

    /// <summary>Call it when everybody has read what they need.</summary>
    public void RefuseUnknown()
    {
        foreach (string name in values.Keys)
        {
            if (!known.Contains(name))
            {
                throw place.Wrong($"{owner} has no setting '{name}'; it has {string.Join(", ", known)}");
            }
        }
    }
}
