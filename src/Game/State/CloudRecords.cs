namespace Bopster;

/// <summary>What every request says about who asks. The fields are JSON members.</summary>
public abstract class ExtendedRequest : IJsonRecord
{
    protected string deviceId = Application.InstallationId;
    protected string gamePackageId = Application.PackageId;
    protected string os = ServiceSettings.Os;
}

/// <summary>A service's verdict; false when its answer has none.</summary>
public class GeneralResponse : IJsonRecord
{
    public bool success;
}
