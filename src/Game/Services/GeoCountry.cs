using System.Collections;

namespace Bopster;

/// <summary>Finds out in which country the player is, from where the request comes.</summary>
public static class GeoCountry
{
    /// <summary>A routine that asks once. The action gets whether it is known, and the country's code; while the online services are off it is never called.</summary>
    public static IEnumerator GetCurrentGeoCountry(Action<bool, string?>? cb)
    {
        if (GameSettings.ONLINE_SERVICES <= 0 || ServiceSettings.Country.Length == 0)
        {
            yield break;
        }

        using var www = World.Current.Sources.Web.Send(new WebRequest(WebMethod.Get, ServiceSettings.Country + "/json"));
        yield return www;
        if (www.Outcome != WebOutcome.Success)
        {
            Log.Info(www.Error);
            cb?.Invoke(false, "");
        }
        else
        {
            var answer = JsonRecords.Read<Answer>(www.Text) ?? new Answer();
            cb?.Invoke(answer.status == "success", answer.countryCode);
        }
    }

    private sealed class Answer : IJsonRecord
    {
        public string status = "";
        public string countryCode = "";
    }
}
