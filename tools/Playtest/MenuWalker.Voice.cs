using Bopster;
using Engine;

namespace Playtest;

/// <content>The singers of the character test.</content>
internal sealed partial class MenuWalker
{
    private string RecordKey => options.Mode.Mode == GameMode.CharacterTest
        ? GameStatic.MakeKeyForCharacterTestMode(options.Song ?? "", options.Singer)
        : options.Mode.RecordKey(options.Song ?? "");

    private void ChooseSinger()
    {
        var singers = Resources.Load<CharacterConfig>(nameof(CharacterConfig))!.characterData;
        LevelController.ins!.currentCharacterIndex = singers.FindIndex(s => s.characterID == options.Singer);
    }

    // Who is still locked comes for a card, and so does a tune.
    private void PlanTune()
    {
        steps.Enqueue(() => FindSinger() is { iconLock.ActiveSelf: false } || Press("Unlock", FindSinger()?.Object));
        steps.Enqueue(() => FindSinger() is { btnDetail.ActiveSelf: true } singer && Press("Open", singer.Object));
    }

    private CharacterItemUI? FindSinger() => World.Current.Scenes.FindAll<CharacterItemUI>().Find(item => item.data?.characterID == options.Singer);
}
