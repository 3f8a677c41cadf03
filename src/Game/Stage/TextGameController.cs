namespace Bopster;

/// <summary>
/// A word puzzle that a stage opens in the middle of a song: a word has lost its letters, and the player presses or types them in
/// their order before the time is up. The song goes on meanwhile. What comes of it is told by events.
/// </summary>
public sealed class TextGameController : Component, ITapSpriteListener
{
    /// <summary>Where stages find it that open one.</summary>
    public const string TemplatePath = "word-puzzle";

    /// <summary>Until the sign is up no letter counts: the press may be meant for the note before.</summary>
    public const float RiseSeconds = 0.35f;

    /// <summary>The word, and its seconds, when no list has one.</summary>
    private const string LastResort = "HAHA";
    private const int LastResortSeconds = 12;

    private static readonly PerRun<TextGameController?> Current = new(static () => null);

    public TimeCountDown timeCountDown = null!;

    /// <summary>Letters of glass; each is found by the beginning of its name.</summary>
    public List<Sprite> missingAlphaBet = [];

    /// <summary>The letters of the word in their order, each with its cover as the first child.</summary>
    public ImageAnimate[] missingTextList = [];

    /// <summary>What is written on the buttons. Each button tells this of its presses.</summary>
    public Text[] textList = [];

    public Action? onOpen;
    public Action? onCompleteText;
    public Action? onOutOfTime;
    public Action? onWrongText;
    public Action? onTrueText;
    public Action? onClose;

    public int nextLetterIndex;
    public int countdownSeconds;
    public string currentWord = "TEST";

    /// <summary>The letter that was pressed last, right or wrong.</summary>
    public Text? pressedLetter;

    private float openedAt;

    /// <summary>The puzzle of the scene that runs now. While none stands there, nothing opens.</summary>
    public static TextGameController? ins => Current.Value.Live();

    /// <summary>The word can be found.</summary>
    public bool IsOpen { get; private set; }

    internal IReadOnlyList<TextGameTextList> dataConfig { get; set; } = [];

    private static float SongTime => GameController.THIS?.musicController.GetCurrentTimePlay() ?? 0;

    /// <summary>Opens a puzzle; one that is open makes room for it.</summary>
    /// <param name="maxTime">Seconds that its word may take at most.</param>
    public void Play(int maxTime)
    {
        currentWord = RandomText(maxTime).Replace(" ", "", StringComparison.Ordinal);
        currentWord = currentWord[..Math.Min(currentWord.Length, missingTextList.Length)];
        nextLetterIndex = 0;
        IsOpen = true;
        timeCountDown.StartRun(countdownSeconds, OnTimeOut, null);
        for (int i = 0; i < missingTextList.Length; i++)
        {
            bool isUsed = i < currentWord.Length;
            missingTextList[i].Object.SetActive(isUsed);
            CoverOf(i).SetActive(true);
            textList[i].Object.Parent!.SetActive(isUsed);
            if (isUsed)
            {
                ShowLetter(missingTextList[i], currentWord[i]);
            }
        }

        char[] shuffled = currentWord.ToCharArray();
        for (int i = shuffled.Length - 1; i >= 0; i--)
        {
            int other = Chance.Shared.Range(0, i + 1);
            (shuffled[i], shuffled[other]) = (shuffled[other], shuffled[i]);
            textList[i].Content = shuffled[i].ToString();
        }

        openedAt = SongTime;
        onOpen.Raise();
    }

    /// <summary>A word that may take so many seconds; what it does take is the countdown's from now on.</summary>
    public string RandomText(float maxTime)
    {
        var lists = dataConfig.Where(list => list.Time <= maxTime).ToList();
        float chance = Chance.Shared.Range(0, lists.Sum(static list => list.Percent));
        foreach (var list in lists)
        {
            if (chance < list.Percent)
            {
                countdownSeconds = (int)list.Time;
                return list.ListText[Chance.Shared.Range(0, list.ListText.Count)];
            }

            chance -= list.Percent;
        }

        countdownSeconds = LastResortSeconds;
        return LastResort;
    }

    public void Close()
    {
        // A word that is found can't run out of time any more.
        timeCountDown.Stop();
        IsOpen = false;
        onClose.Raise();
    }

    public void OnTapSpriteDown(OnTapSprite sprite)
    {
        if (!IsOpen || nextLetterIndex >= currentWord.Length || SongTime < openedAt + RiseSeconds)
        {
            return;
        }

        pressedLetter = sprite.Object.GetInChildren<Text>()!;
        string expected = currentWord[nextLetterIndex].ToString(), pressed = pressedLetter.Content;
        Log.Info($" {expected} == {pressed}");
        if (pressed != expected)
        {
            onWrongText.Raise();
            Close();
            return;
        }

        CoverOf(nextLetterIndex).SetActive(false);
        nextLetterIndex++;
        AudioManager2.Instance.PlaySFX("clickText");
        sprite.Object.SetActive(false);
        onTrueText.Raise();
        if (nextLetterIndex == currentWord.Length)
        {
            Close();
            onCompleteText.Raise();
        }
    }

    public void OnTapSpriteUp(OnTapSprite sprite)
    {
    }

    // It came with the stage, but stays where it is when the stage moves.
    protected override void Start()
    {
        if (GameController.THIS is { } play)
        {
            Current.Value = this;
            Object.SetParent(play.Object.Parent);
            Transform.LocalScale = Vector3.One;
        }
    }

    // The song may be lost meanwhile, or sung again from its start.
    protected override void Update()
    {
        if (IsOpen && (GameController.THIS is { gameState: GameState.GAME_OVER } || SongTime < openedAt))
        {
            Close();
        }

        if (GameController.THIS?.isPlaying() == true)
        {
            foreach (var key in InputState.Shared.Keys)
            {
                Type(key);
            }
        }
    }

    private void Type(KeyEvent key)
    {
        if (IsOpen && key is { IsDown: true, Key: >= Key.A and <= Key.Z }
            && Array.Find(textList, t => t.Object.IsActive && t.Content == key.Key.ToString()) is { } letter)
        {
            OnTapSpriteDown(letter.Object.GetInParent<OnTapSprite>()!);
        }
    }

    private void OnTimeOut(bool isOver)
    {
        onOutOfTime.Raise();
        Close();
    }

    private SceneObject CoverOf(int letter) => missingTextList[letter].Object.Children[0];

    private void ShowLetter(ImageAnimate place, char letter)
    {
        string name = letter == '?' ? "question-" : letter + "-";
        place.spriteList = [.. missingAlphaBet.Where(s => s.Name.AsSpan(s.Name.LastIndexOf('/') + 1).StartsWith(name, StringComparison.OrdinalIgnoreCase))];
        place.UpdateSprite(0);
        var rect = place.Object.Rect();
        rect.SizeDelta = new(rect.Size.Y * place.spriteList[0].Size.X / place.spriteList[0].Size.Y, rect.Size.Y);
    }
}
