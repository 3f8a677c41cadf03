using Bopster;
using Engine;

namespace Playtest;

/// <content>A battle is told in its own scene.</content>
internal sealed partial class MenuWalker
{
    private static bool IsBattleTold => World.Current.Scenes.Find<TwoBopsterGameResult>() is { Object.IsActive: true };
}
