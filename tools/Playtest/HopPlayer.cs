using System.Numerics;
using Bopster;
using Bopster.Skyrail;

namespace Playtest;

/// <summary>Steers the ball to every platform with the mouse.</summary>
internal sealed class HopPlayer : IPlayer
{
    public void Play(GameController game, double songSeconds, Keyboard keys)
    {
        if (SkyrailGameManager.ins?.player is not { targetPlatform: { } target } ball)
        {
            return;
        }

        Vector3 onPane = new(target.Position.X / SettingController.PlayerSensitivity, ball.Transform.Position.Y, ball.Transform.Position.Z);
        keys.MoveMouse(ball.mainCamera.ToScreen(onPane));
    }

    /// <summary>The song time that a ball in the air shows by how far it is from its platform; null when there is none.</summary>
    public static double? ShownSeconds() => SkyrailGameManager.ins?.player is { isMoving: true, hopProgress: > 0, targetPlatform: { } target } ball
        ? target.Object.Get<Platform>()!.timePlay + SkyrailMusicController.ArrivalDelay - ball.SecondsToLanding
        : null;
}
