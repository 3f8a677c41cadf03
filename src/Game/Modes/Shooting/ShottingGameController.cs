using System.Collections;

namespace Bopster;

/// <summary>
/// The same songs, played with a slingshot: one line across the lanes, a sight that is dragged along it, and whatever passes
/// under the sight is shot.
/// </summary>
public sealed partial class ShottingGameController : GameController
{
    private const float GlowSeconds = 1;
    private const float LeastGlow = 0.2f;

    public SceneObject gunContainerTrans = null!;
    public SpriteRenderer? tapAreaSprite;

    public override void InitLayoutConstants()
    {
        base.InitLayoutConstants();
        tapLineY = GameSettings.SHOOTING_TAP_LINE_Y;
    }

    public override IEnumerator LoadSong(Song song)
    {
        yield return base.LoadSong(song);
        if (!mapData.IsAlive())
        {
            yield break;
        }

        if (GunsConfig.Find(PlayerStats.currentGunId) is { } template)
        {
            // What happens before the song hides the gun, and the countdown brings it back.
            var gun = template.Create(gunContainerTrans);
            gun.SetActive(mapData.listStartAnimation.Count == 0);
            PlaceGun();
        }

        UpdateEventHandler();
    }

    /// <summary>One line that glows on and off, without the lanes' buttons.</summary>
    public override IEnumerator LoadTapArea()
    {
        boxSquareTemplate = mapData.shortNote ?? boxSquareTemplate;
        boxSquareLongTemplate = mapData.longNote ?? boxSquareLongTemplate;
        mapData.tapArea = gDefaultTapArea;
        tTapArea = MakeTapArea(gDefaultTapArea!, new(0, tapLineY, 0));
        tapAreaSprite = tTapArea.Object.GetInChildren<SpriteRenderer>(hidden: true);
        if (tapAreaSprite is not null)
        {
            Tween.Sequence().Append(tapAreaSprite.FadeTo(LeastGlow, GlowSeconds)).Append(tapAreaSprite.FadeTo(1, GlowSeconds)).Repeat();
        }

        yield return null;
    }

    public override void CoverLanes(bool isCovered)
    {
        base.CoverLanes(isCovered);
        GunController.ins?.Object.SetActive(!isCovered);
    }

    public override void ScaleLayout(float oldSize, float newSize)
    {
        base.ScaleLayout(oldSize, newSize);
        PlaceGun();
    }

    public void UpdateEventHandler() => Zorv.EventHandler.ins?.AnswerForTaggedNotes();

    private void PlaceGun()
    {
        if (GunController.ins is { } gun)
        {
            gun.gunSightTrans.LocalY = LineY;
            gun.SetGunPosXConfig(-baseCameraSize / 2, baseCameraSize / 2);
        }
    }
}
