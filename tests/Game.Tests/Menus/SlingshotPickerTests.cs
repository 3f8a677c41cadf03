namespace Bopster.Game.Tests.Menus;

/// <summary>The two pickers over the song list of the slingshot.</summary>
public class SlingshotPickerTests
{
    [Fact]
    public void ASlingshotThatWasTakenForACardShootsInEverySongFromThenOn()
    {
        MemoryPreferences kept = new();
        using (GameRun run = new(preferences: kept))
        {
            run.Open(SceneController.SCENE_LEVEL_SELECT_SHOTTING_GAME);
            run.Click("Guns");
            var picker = run.World.Scenes.Find<SelectGunController>()!;
            Assert.Equal("gun-1 You shoot with this one. False", Seen());
            run.Click("PreviousGun");
            Assert.Equal("gun-4 Watch a card to shoot with this one. True", Seen());
            run.Click("NextGun");
            run.Click("NextGun");
            run.Click("SelectGun");
            run.Until(() => !picker.btnSelectGun.IsActive);
            Assert.Equal("gun-2 You shoot with this one. False", Seen());

            string Seen() => $"{picker.listGuns.Single(static g => g.IsActive).Name} {picker.guideText.Content} {picker.btnSelectGun.IsActive}";
        }

        using GameRun later = new(preferences: kept);
        later.Open(SceneController.SCENE_LEVEL_SELECT_SHOTTING_GAME);
        later.Click("Play", later.World.Scenes.FindAll<SongUI>()[0].Object);
        later.Until(() => GunController.ins is not null);
        Assert.Equal("gun-2", GunController.ins!.gunID);
    }

    [Fact]
    public void WhatPipWavesIsUnlockedByACardAndKeptUnderItsOwnName()
    {
        using GameRun run = new();
        run.Open(SceneController.SCENE_LEVEL_SELECT_SHOTTING_GAME);
        run.Click("Weapons");
        Assert.Equal(("rain-umbrella", 1), (Prefs.GetText("InUseWeapon"), Prefs.GetInt("UnlockWeaponrain-umbrella")));
        var picker = run.World.Scenes.Find<WeaponSelect>()!;
        run.Click("pier-oar");
        run.Click("Unlock", picker.Object);
        run.Until(() => Prefs.GetText("InUseWeapon") == "pier-oar");
        Assert.Equal("pier oar", picker.tName!.Content);
        Assert.Equal("pier oar", Assert.Single(picker.tCharacterShow!.GetAllInChildren<WeaponProperty>()).weaponName);
        Assert.Equal("", Prefs.GetText("InUseCharacter"));
    }
}
