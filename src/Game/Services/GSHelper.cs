using System.Text.Json.Nodes;

namespace Bopster;

/// <summary>Words the requests to the callback service, and reads its answers.</summary>
public sealed class GSHelper : Singleton<GSHelper>
{
    private const string StoredBanners = "ads_master.json";

    public JsonObject GetRequestBaseData() => [];

    /// <summary>Asks for the promotions of one place in a game. The action gets none when there is no list; while the online services are off it is never called.</summary>
    public void RQGetAdsData(string gameId, string adsId, Action<BannerDataList?>? callback)
    {
        if (GameSettings.ONLINE_SERVICES <= 0)
        {
            return;
        }

        var request = GetRequestBaseData();
        request["get_banner_ads"] = true;
        request["gameId"] = gameId;
        request["adsId"] = adsId;
        var client = GSRestAPI.Instance!;
        client.isUseBackupServer = GameSettings.BACKUP_SERVER > 0;
        client.GetRequest(request.ToJsonString(), OnAnswer, () => callback?.Invoke(null), StoredBanners);

        void OnAnswer(string text)
        {
            bool hasList = text.Length > 0 && text != "{}" && !text.Contains("No have function", StringComparison.Ordinal);
            var list = hasList ? JsonRecords.Read<BannerDataList>(text) : null;

            // An error page may repeat the address, and with it the key and the secret.
            Log.Info($"Banner + {gameId} - {adsId} : {list?.list?.Count ?? 0} promotions in {text.Length} characters");
            callback?.Invoke(list);
        }
    }
}
