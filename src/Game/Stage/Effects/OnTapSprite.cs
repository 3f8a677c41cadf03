namespace Bopster;

/// <summary>Hears of the sprites that it has asked to tell it.</summary>
public interface ITapSpriteListener
{
    void OnTapSpriteDown(OnTapSprite sprite);

    void OnTapSpriteUp(OnTapSprite sprite);
}

/// <summary>
/// A sprite in the world that can be pressed. One that lies among the lanes keeps the play from taking the same finger for
/// a note, for as long as any such sprite is held.
/// </summary>
[Requires(typeof(TouchArea))]
public sealed class OnTapSprite : Component, IPressHandler
{
    private static readonly PerRun<HashSet<OnTapSprite>> HeldInLanes = new(static () => []);

    public Action? onTap;
    public Action? onTapUp;

    /// <summary>Each of its <see cref="ITapSpriteListener"/>s is told of presses.</summary>
    public SceneObject? messageObject;

    public void OnPress(PointerPress press)
    {
        Log.Info("Sprite Clicked Down" + Object.Name);
        if (Transform.Position.Y <= 0)
        {
            HeldInLanes.Value.Add(this);
            ApplyToPlay();
        }

        onTap.Raise();
        messageObject.Live()?.Tell<ITapSpriteListener>(l => l.OnTapSpriteDown(this));
        Haptics.Tap();
    }

    public void OnRelease(PointerPress press)
    {
        Log.Info("Sprite Clicked Up" + Object.Name);
        LetGo();
        onTapUp.Raise();
        messageObject.Live()?.Tell<ITapSpriteListener>(l => l.OnTapSpriteUp(this));
    }

    // What hides the sprite may do so in the middle of the press.
    protected override void OnDisable() => LetGo();

    private static void ApplyToPlay()
    {
        if (GameController.THIS is { } play)
        {
            play.canTouchedNote = HeldInLanes.Value.Count == 0;
        }
    }

    private void LetGo()
    {
        HeldInLanes.Value.Remove(this);
        ApplyToPlay();
    }
}
