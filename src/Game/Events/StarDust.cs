namespace Bopster;

/// <summary>Little stars that fly up from every hit as long as a lucky star helps.</summary>
public sealed class StarDust : Component
{
    public LuckyItemManager stars = null!;

    /// <summary>One for each lane, so that what flies stays where it was hit.</summary>
    public ParticleSystem[] lanes = [];

    protected override void Start() => GameController.THIS!.onTouchBox += Fly;

    private void Fly(BoxBase? box)
    {
        if (box is { isOpponent: false } && stars.IsAnyActivating)
        {
            float line = box.side.line.Position.Y;
            lanes[box.lane].Transform.Position = new(NoteSkin.LaneX(box.lane), line, 0);
            lanes[box.lane].Play();
        }
    }
}
