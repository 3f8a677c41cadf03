namespace Bopster;

/// <summary>Shows a stored best score, and hides while there is none.</summary>
public sealed class HighScore : Component
{
    /// <summary>The key of the record.</summary>
    public string id = "";

    public void RefreshInfo(string key)
    {
        id = key;
        int score = GameStatic.getHighScore(key);

        // Also in hidden children: a row of a list that was hidden for one song is used again for the next.
        if ((Object.GetInChildren<Text>() ?? Object.GetInChildren<Text>(hidden: true)) is { } text)
        {
            text.Content = "Highscore: " + StringUtils.getNumberDot(score);
        }

        Object.SetActive(score > 0);
    }

    protected override void Start() => RefreshInfo(id);
}
