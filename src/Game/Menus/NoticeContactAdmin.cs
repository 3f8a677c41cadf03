namespace Bopster;

/// <summary>Shows a notice to players in some countries. Once somebody has closed it, it stays away until the game starts again.</summary>
public sealed class NoticeContactAdmin : Component
{
    private static readonly PerRun<bool> IsRead = new(static () => false);

    /// <summary>The notice, hidden at first.</summary>
    public SceneObject bg = null!;

    public void Close()
    {
        IsRead.Value = true;
        bg.SetActive(false);
    }

    protected override void Start()
    {
        if (!IsRead.Value)
        {
            StartRoutine(GeoCountry.GetCurrentGeoCountry(OnCountryResult));
        }
    }

    private void OnCountryResult(bool ok, string? code)
    {
        if (ok && GameSettings.NOTICE_COUNTRIES.Split(',').Contains(code))
        {
            bg.SetActive(true);
        }
    }
}
