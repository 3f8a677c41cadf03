namespace ContentBuilder.Art;

/// <summary>A rectangle with its edges, in whatever unit its owner names.</summary>
internal readonly record struct Box(double Left, double Top, double Right, double Bottom)
{
    public double Width => Right - Left;

    public double Height => Bottom - Top;
}

/// <summary>A place, in whatever unit its owner names; y points down, as in the drawings.</summary>
internal readonly record struct Spot(double X, double Y);
