namespace Bopster;

/// <summary>Asks whether the player enjoys the game, and on a yes leads to its page in the store. It asks until the player went there.</summary>
public sealed class RatePopup : Popup
{
    private const string RatedKey = "Rated";

    // Shown by one call in so many.
    private const int Odds = 3;

    public const string enjoy = "Bạn yêu quí có thích trò chơi này hay cần thêm bài hát không?";
    public const string like = "Hãy bình luận trên trang ứng dụng giúp mình nhé?";
    public const string dont_like = "Méo thích thì thôi :))";

    public Text status = null!;
    public Button btnYes = null!;
    public Button btnNo = null!;

    public void ShowLikeQuestion() => Ask(enjoy, "Có chứ <3", ShowLike, "Ghét vãi", NotRate);

    public void ShowLike()
    {
        Ask(like, "Ngay và luôn", RateNow, "Biến !!!", RemindLater);
        ReShow();
    }

    public void showUnlike()
    {
        Ask(dont_like, "Ok, sure", RateNow, "No, thanks", RemindLater);
        ReShow();
    }

    public void RateNow()
    {
        hidePopup();
        Application.OpenLink(GameSettings.STORE_LINK);
        Prefs.SetInt(RatedKey, 1);
    }

    public void RemindLater() => hidePopup();

    public void NotRate() => hidePopup();

    /// <summary>Asks now and then, unless the player has been to the store.</summary>
    public void RandomShow()
    {
        bool isRated = Prefs.GetInt(RatedKey) == 1;
        Log.Info($" Is rate {isRated}");
        if (!isRated && Chance.Shared.Range(0, Odds) == 0)
        {
            ShowLikeQuestion();
            showPopup();
        }
    }

    protected override void Start()
    {
        base.Start();
        ShowLikeQuestion();
    }

    private void Ask(string question, string yes, Action onYes, string no, Action onNo)
    {
        status.Content = question;
        Bind(btnYes, yes, onYes);
        Bind(btnNo, no, onNo);
    }

    private static void Bind(Button button, string label, Action action)
    {
        button.Object.GetInChildren<Text>(hidden: true)!.Content = label;
        button.Added.Clear();
        button.Added.Add(action);
    }
}
