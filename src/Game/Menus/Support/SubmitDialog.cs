namespace Bopster;

/// <summary>
/// A sheet that the player fills in and sends. Until the answer is there it can't be sent again; only what has arrived is
/// thanked for, and everything else leaves the sheet as it was.
/// </summary>
public abstract class SubmitDialog : Component
{
    public InputField emailInput = null!;

    /// <summary>Sends the sheet, and says so while it is on its way.</summary>
    public Button submit = null!;

    private string rest = "";

    /// <param name="information">What the service knows of the player, or none.</param>
    public virtual void Show(GetUserInformationResponse? information) => Object.SetActive(true);

    public void Hide() => Object.SetActive(false);

    /// <summary>Tells the player when the address can't be one.</summary>
    protected bool HasEmail()
    {
        if (StringUtils.EmailValidate(emailInput.Content))
        {
            return true;
        }

        ToastManager.Instance.showToast("Please submit your correct email!");
        return false;
    }

    protected void BeginSending()
    {
        var words = submit.Object.GetInChildren<Text>(hidden: true)!;
        (rest, words.Content) = (words.Content, "ON ITS WAY");
        submit.IsInteractable = false;
    }

    /// <summary>The answer is there, perhaps after the player has left the screen.</summary>
    protected void EndSending(string message, bool hasArrived)
    {
        ToastManager.Instance.showToast(message);
        if (!this.IsAlive())
        {
            return;
        }

        submit.Object.GetInChildren<Text>(hidden: true)!.Content = rest;
        submit.IsInteractable = true;
        if (hasArrived)
        {
            Hide();
        }
    }
}

/// <summary>A letter to the makers: what it is about, where an answer can go, and the words.</summary>
public sealed class SubmitFeedbackUI : SubmitDialog
{
    public InputField feedbackInput = null!;
    public DropDown feedbackType = null!;

    public override void Show(GetUserInformationResponse? information)
    {
        base.Show(information);
        if (!string.IsNullOrEmpty(information?.Email))
        {
            emailInput.Content = information.Email;
        }
    }

    public void OnSubmitFeedback()
    {
        if (!HasEmail())
        {
            return;
        }

        if (feedbackInput.Content.Length == 0)
        {
            ToastManager.Instance.showToast("Please input your feedback!");
            return;
        }

        BeginSending();
        ApplicationClient.Instance.SupporterClient.SendFeedback(
            new SendFeedbackRequest
            {
                feedback = new Feedback { Type = (FeedbackType)feedbackType.Chosen, Content = feedbackInput.Content, Email = emailInput.Content },
            },
            OnFeedbackSent,
            OnFeedbackFailed);
    }

    protected override void Start()
    {
        foreach (string kind in Enum.GetNames<FeedbackType>())
        {
            feedbackType.Add(kind);
        }
    }

    private void OnFeedbackSent(SendFeedbackResponse response)
    {
        if (response.Success)
        {
            // The next letter begins on an empty sheet.
            feedbackInput.Live()?.Content = "";
            EndSending("Success!", hasArrived: true);
        }
        else if (string.IsNullOrEmpty(response.Message))
        {
            OnFeedbackFailed();
        }
        else
        {
            EndSending(response.Message, hasArrived: false);
        }
    }

    private void OnFeedbackFailed() => EndSending("Submit feedback failed, please try again!", hasArrived: false);
}

/// <summary>An address to which the makers send news.</summary>
public sealed class SubmitEmailUI : SubmitDialog
{
    public GetUserInformationResponse? userInformation;

    public override void Show(GetUserInformationResponse? information)
    {
        userInformation = information;
        base.Show(information);
        emailInput.Content = information?.Email ?? emailInput.Content;
    }

    public void OnSubmitEmail()
    {
        if (!HasEmail())
        {
            return;
        }

        if (userInformation is not null && emailInput.Content == userInformation.Email)
        {
            ToastManager.Instance.showToast("Your email is already submitted");
            return;
        }

        BeginSending();
        ApplicationClient.Instance.SupporterClient.FollowUs(new FollowUsRequest { email = emailInput.Content }, OnEmailSubmitted, OnEmailFailed);
    }

    private void OnEmailSubmitted(FollowUsResponse response)
    {
        if (response.success)
        {
            EndSending("Success!", hasArrived: true);
        }
        else
        {
            OnEmailFailed();
        }
    }

    private void OnEmailFailed() => EndSending("Submit failed, please try again!", hasArrived: false);
}
