using Bopster;
using Bopster.Skyrail;
using Engine;

namespace Playtest;

/// <summary>Points with the mouse at the platform that comes.</summary>
internal sealed class HopPlayer : IPlayer
{
    public void Play(GameController game, double songSeconds, Keyboard keys)
    {
        if (SkyrailGameManager.ins?.player is { targetPlatform: { } target } ball)
        {
            keys.MoveMouse(ball.mainCamera.ToScreen(target.Position));
        }
    }

    /// <summary>The song time that a ball in the air shows by how far it is from its platform; null when there is none.</summary>
    public static double? ShownSeconds() => SkyrailGameManager.ins?.player is { isMoving: true, hopProgress: > 0, targetPlatform: { } target } ball
        ? target.Object.Get<Platform>()!.timePlay + SkyrailMusicController.ArrivalDelay - ball.SecondsToLanding
        : null;
}

/// <summary>Leads the ball with the keys, and lets go as soon as it is on its way into the right lane.</summary>
internal sealed class HopKeysPlayer : IPlayer
{
    private const float HalfLane = 1;

    private Key held;

    public void Play(GameController game, double songSeconds, Keyboard keys)
    {
        float way = SkyrailGameManager.ins?.player is { targetPlatform: { } target } ball ? target.Position.X - ball.lateralOffset : 0;
        var wanted = way < -HalfLane ? LaneKeys.Letters[1] : way > HalfLane ? LaneKeys.Letters[2] : Key.None;
        if (wanted != held)
        {
            keys.Release(held);
            held = keys.Press(wanted, 0);
        }
    }
}
