using Bopster;
using Engine;

namespace Playtest;

/// <content>The singers of the character test.</content>
internal sealed partial class MenuWalker
{
    private void ChooseSinger()
    {
        var singers = Resources.Load<CharacterConfig>(nameof(CharacterConfig))!.characterData;
        LevelController.ins!.currentCharacterIndex = singers.FindIndex(s => s.characterID == options.Singer);
    }
}
