namespace Bopster;

/// <summary>Hears of the sprites that it has asked to tell it.</summary>
public interface ITapSpriteListener
{
    void OnTapSpriteDown(OnTapSprite sprite);

    void OnTapSpriteUp(OnTapSprite sprite);
}

/// <summary>A sprite in the world that can be pressed. The lanes behind it don't hear of that finger.</summary>
[Requires(typeof(TouchArea))]
public sealed class OnTapSprite : Component, IPressHandler
{
    public Action? onTap;
    public Action? onTapUp;

    /// <summary>Each of its <see cref="ITapSpriteListener"/>s is told of presses.</summary>
    public SceneObject? messageObject;

    public void OnPress(PointerPress press)
    {
        Log.Info("Sprite Clicked Down" + Object.Name);
        onTap.Raise();
        messageObject.Live()?.Tell<ITapSpriteListener>(l => l.OnTapSpriteDown(this));
        Haptics.Tap();
    }

    public void OnRelease(PointerPress press)
    {
        Log.Info("Sprite Clicked Up" + Object.Name);
        onTapUp.Raise();
        messageObject.Live()?.Tell<ITapSpriteListener>(l => l.OnTapSpriteUp(this));
    }
}
