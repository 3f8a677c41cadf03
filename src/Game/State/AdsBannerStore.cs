namespace Bopster;

/// <summary>The last collection of promotion banners that came from the service, and which of them were clicked.</summary>
public interface IAdsBannerStore : IPrefsStore
{
    void MarkBannerClicked(string bannerId);

    bool IsBannerClicked(string bannerId);

    /// <summary>The kept collection, or an expired one when there is none that can be read.</summary>
    CloudAdsBannerCollection LoadBannerCollection();

    void SaveBannerCollection(CloudAdsBannerCollection collection);
}

public sealed class AdsBannerStore : PrefsStoreBase, IAdsBannerStore
{
    private const string CacheKey = "AdsBannersCacheKey";

    public void MarkBannerClicked(string bannerId) => Set(MakeKeyForBannerClicked(bannerId), 1);

    public bool IsBannerClicked(string bannerId) => Get(MakeKeyForBannerClicked(bannerId), 0) > 0;

    public CloudAdsBannerCollection LoadBannerCollection()
    {
        string text = Get(CacheKey, "");
        return (text.Length > 0 ? JsonRecords.Read<CloudAdsBannerCollection>(text) : null) ?? new ExpiredBannerCollection();
    }

    public void SaveBannerCollection(CloudAdsBannerCollection collection) => Set(CacheKey, GameUtils.ToJson(collection));

    private static string MakeKeyForBannerClicked(string bannerId) => "BannerClickedKey_" + bannerId;
}
