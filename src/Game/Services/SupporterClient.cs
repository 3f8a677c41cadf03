namespace Bopster;

/// <summary>Letters to the makers, and who wants news from them. Each operation answers through one of its two actions.</summary>
public interface ISupporterClient : ICloudClient
{
    void SendFeedback(SendFeedbackRequest request, Action<SendFeedbackResponse>? onSuccess, Action? onFailed);

    void FollowUs(FollowUsRequest request, Action<FollowUsResponse>? onSuccess, Action? onFailed);

    void Subscribe(Action<GeneralResponse>? onSuccess, Action? onFailed);

    void Unsubscribe(Action<GeneralResponse>? onSuccess, Action? onFailed);

    void GetUserInformation(Action<GetUserInformationResponse>? onSuccess, Action? onFailed);
}

/// <summary>The support service. What players write and their addresses stay out of the log.</summary>
public sealed class SupporterClient(Component host) : CloudClientBase(host, new WebRequestClient { IsPrivate = true }), ISupporterClient
{
    protected override string BASE_URL => ServiceSettings.Support;

    protected override string CLOUD_TOKEN => ServiceSettings.SupportToken;

    public void SendFeedback(SendFeedbackRequest request, Action<SendFeedbackResponse>? onSuccess, Action? onFailed) =>
        Post("/feedback", request, onSuccess, onFailed);

    public void FollowUs(FollowUsRequest request, Action<FollowUsResponse>? onSuccess, Action? onFailed) =>
        Post("/follow-us", request, onSuccess, onFailed);

    public void Subscribe(Action<GeneralResponse>? onSuccess, Action? onFailed) =>
        Post("/subscribe", new SubscribeRequest(), onSuccess, onFailed);

    public void Unsubscribe(Action<GeneralResponse>? onSuccess, Action? onFailed) =>
        Post("/unsubscribe", new UnsubscribeRequest(), onSuccess, onFailed);

    public void GetUserInformation(Action<GetUserInformationResponse>? onSuccess, Action? onFailed) =>
        Get("/user-information", new GetUserInformationRequest().ToQueries(), onSuccess, onFailed);
}
