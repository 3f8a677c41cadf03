namespace Bopster;

/// <summary>What a letter is about. The numbers travel.</summary>
public enum FeedbackType
{
    Others = 0,
    Bug = 1,
    NewFeature = 2,
}

/// <summary>A letter from the player. The fields are its JSON members.</summary>
public sealed class Feedback : IJsonRecord
{
    internal string userId = Application.InstallationId;
    internal int type;
    internal string gamePackageId = Application.PackageId;
    internal string email = "";
    internal string content = "";

    public FeedbackType Type
    {
        get => (FeedbackType)type;
        set => type = (int)value;
    }

    public string Email
    {
        get => email;
        set => email = value;
    }

    public string Content
    {
        get => content;
        set => content = value;
    }
}

public sealed class SendFeedbackRequest : IJsonRecord
{
    public Feedback? feedback;
}

public sealed class SendFeedbackResponse : GeneralResponse
{
    internal string? id;
    internal string? message;

    public bool Success => success;

    /// <summary>Meant for the player.</summary>
    public string? Message => StringUtils.Shorten(message);

    public string? FeedbackId => id;
}

/// <summary>Asks for news by mail.</summary>
public sealed class FollowUsRequest : ExtendedRequest
{
    public string email = "";
}

public sealed class FollowUsResponse : GeneralResponse
{
    internal bool subscribed;

    public bool Subscribed => subscribed;
}

public sealed class SubscribeRequest : ExtendedRequest;

public sealed class UnsubscribeRequest : ExtendedRequest;

/// <summary>Asks what the service knows about this installation. It travels in the address.</summary>
public sealed class GetUserInformationRequest : ExtendedRequest
{
    public OrderedDictionary<string, string> ToQueries() => new()
    {
        [nameof(os)] = os,
        [nameof(deviceId)] = deviceId,
        [nameof(gamePackageId)] = gamePackageId,
    };
}

public sealed class GetUserInformationResponse : IJsonRecord
{
    internal string? email;
    internal bool subscribed;

    public string? Email => StringUtils.Shorten(email);

    public bool Subscribed => subscribed;
}
