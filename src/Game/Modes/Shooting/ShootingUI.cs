namespace Bopster;

/// <summary>
/// The display over a song that is shot. In an upright window the slingshot stands in the middle of the info line, so that is written at
/// both sides of it.
/// </summary>
public sealed class ShootingUI : GameUI
{
    public override void UpdateScoreInfo()
    {
        textInfo?.IsParted = !PlayLayout.IsWide;
        base.UpdateScoreInfo();
    }

    public override void StartAnimation()
    {
        base.StartAnimation();
        GunController.ins?.Object.SetActive(false);
    }

    public override void EndAnimation()
    {
        GunController.ins?.Object.SetActive(true);
        base.EndAnimation();
    }

    protected override string SongLine(string sung, string speed) => PlayLayout.IsWide ? base.SongLine(sung, speed) : speed;
}
