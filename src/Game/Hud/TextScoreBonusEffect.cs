namespace Bopster;

/// <summary>
/// The pop-up of one hit: how well it was judged, the combo, and a line of text. It rises, fades within a second and
/// gives itself back to its pool. Nothing is allocated for a show, because a song has more than a thousand.
/// </summary>
public sealed class TextScoreBonusEffect : Component
{
    private const float ShowSeconds = 1;
    private const float FadeStart = 0.5f;
    private const float FadeSeconds = 0.5f;
    private const float Rise = 0.3f;
    private const float Settle = 0.2f;
    private const float SettleSeconds = 0.3f;
    private const float JudgementRiseSeconds = 0.5f;
    private const float DigitRiseSeconds = 0.2f;
    private const float TextScale = 0.5f;

    /// <summary>The word lands a little too large, so that a hit is felt and not only read.</summary>
    private const float Punch = 0.26f;
    private const float PunchSeconds = 0.12f;
    private const float HalfWord = 0.3f;

    /// <summary>A combo of this length is shown so much larger than the first hits.</summary>
    private const int LongCombo = 100;
    private const float ComboGrowth = 0.16f;

    public Color colorEffectBad = Color.White;
    public Color colorEffectCool = Color.White;
    public Color colorEffectGood = Color.White;
    public Color colorEffectPerfect = Color.White;
    public SceneObject? gTextBad;
    public SceneObject? gTextCool;
    public SceneObject? gTextGood;
    public SceneObject? gTextPerfect;

    /// <summary>Root of the full layout; without it the plain one is used.</summary>
    public SceneObject? container;

    public SceneObject? ratingContainer;
    public SceneObject? comboContainer;
    public Text? mainText;

    /// <summary>The digits of the combo in reading order.</summary>
    public List<SpriteRenderer> numSprites = [];

    /// <summary>The pictures of the digits 0 to 9.</summary>
    public List<Sprite> numSpritesSource = [];

    private readonly List<float> digitRests = [];
    private SpawnPool? pool;
    private SceneObject? shown;
    private SpriteRenderer? shownSprite;
    private float shownRest;
    private Vector3 shownScale;
    private float comboScale = 1;
    private float age = ShowSeconds;

    private bool IsShowing => age < ShowSeconds;

    public void SetPool(SpawnPool value) => pool = value;

    public void PlayEffectByState(BoxState state, string comboText, string text, int sortingOrder)
    {
        var (sprite, color) = state switch
        {
            BoxState.PERFECT => (gTextPerfect, colorEffectPerfect),
            BoxState.GOOD => (gTextGood, colorEffectGood),
            BoxState.COOL => (gTextCool, colorEffectCool),
            BoxState.BAD => (gTextBad, colorEffectBad),
            _ => (null, Color.White),
        };
        if (sprite is not null)
        {
            PlayTextEffect(sprite, comboText, text, color, sortingOrder);
        }
    }

    /// <param name="comboText">A whole number; "" and "0" mean that there is no combo.</param>
    /// <param name="color">Used by the plain layout only.</param>
    public void PlayTextEffect(SceneObject gTextEffect, string comboText, string text, Color color, int sortingOrder)
    {
        if (container is null)
        {
            PlayTextEffect(gTextEffect, "x" + comboText, color, sortingOrder);
            return;
        }

        container.SetActive(true);
        ratingContainer?.SetActive(SettingController.IsShowRatingStatus);
        comboContainer?.SetActive(SettingController.IsShowComboStatus);
        mainText?.Object.SetActive(SettingController.IsShowHUD);
        Begin(gTextEffect, text, sortingOrder);
        ShowDigits(comboText, sortingOrder);
        AnimateFull();
    }

    /// <summary>The plain layout: the word, and one coloured line.</summary>
    public void PlayTextEffect(SceneObject gTextEffect, string text, Color color, int sortingOrder)
    {
        Begin(gTextEffect, text, sortingOrder);
        mainText?.Color = color;
        AnimatePlain();
    }

    /// <summary>A newer pop-up comes to the same place: this one can't be seen any more, and ends with the frame.</summary>
    public void GiveWay()
    {
        if (IsShowing)
        {
            container?.SetActive(false);
            age = MathF.BitDecrement(ShowSeconds);
        }
    }

    protected override void Update()
    {
        if (!IsShowing)
        {
            return;
        }

        age += Time.FrameSeconds;
        if (!IsShowing)
        {
            End();
        }
        else if (container is null)
        {
            AnimatePlain();
        }
        else
        {
            AnimateFull();
        }
    }

    private static float HeightAt(float age, float riseSeconds)
    {
        float risen = Rise * EaseOut(age / riseSeconds);
        return age < FadeStart ? risen : Rise + ((Settle - Rise) * EaseOut((age - FadeStart) / SettleSeconds));
    }

    private static float AlphaAt(float age) => 1 - EaseOut((age - FadeStart) / FadeSeconds);

    private static float EaseOut(float share)
    {
        float t = Math.Clamp(share, 0, 1);
        return t * (2 - t);
    }

    private static void SetAlpha(IColored? colored, float alpha) => colored?.Color = colored.Color with { A = alpha };

    private void Begin(SceneObject gTextEffect, string text, int sortingOrder)
    {
        gTextBad?.SetActive(gTextBad == gTextEffect);
        gTextCool?.SetActive(gTextCool == gTextEffect);
        gTextGood?.SetActive(gTextGood == gTextEffect);
        gTextPerfect?.SetActive(gTextPerfect == gTextEffect);
        if (IsShowing && shown is not null)
        {
            // The earlier show ends where it stands, but its word keeps its own size.
            shown.Transform.LocalScale = shownScale;
        }

        shown = gTextEffect;
        shownSprite = gTextEffect.Get<SpriteRenderer>();
        shownRest = gTextEffect.Transform.LocalY;
        shownScale = gTextEffect.Transform.LocalScale;
        shownSprite?.SortingOrder = sortingOrder;
        if (mainText is not null)
        {
            mainText.Content = text;
            mainText.Transform.LocalScale = new(TextScale, TextScale, 0);
        }

        digitRests.Clear();
        foreach (var digit in numSprites)
        {
            digitRests.Add(digit.Transform.LocalY);
        }

        age = 0;
    }

    private void ShowDigits(string comboText, int sortingOrder)
    {
        const int LeastDigits = 3;
        int length = comboText is "" or "0" ? 0 : Math.Max(LeastDigits, comboText.Length);
        _ = int.TryParse(comboText, out int combo);
        comboScale = 1 + (ComboGrowth * Math.Min(1, combo / (float)LongCombo));
        while (numSprites.Count < length && numSprites.Count > 1)
        {
            AddDigit();
        }

        int zeros = length - comboText.Length;
        for (int i = 0; i < numSprites.Count; i++)
        {
            var digit = numSprites[i];
            digit.Object.SetActive(i < length);
            if (i < length)
            {
                digit.Sprite = numSpritesSource[i < zeros ? 0 : comboText[i - zeros] - '0'];
                digit.SortingOrder = sortingOrder;
            }
        }
    }

    // One more place to the right, as far from the last as that is from the one before.
    private void AddDigit()
    {
        var last = numSprites[^1].Transform;
        var step = last.LocalPosition - numSprites[^2].Transform.LocalPosition;
        SceneObject place = new("digit") { Transform = { LocalPosition = last.LocalPosition + step, LocalScale = last.LocalScale } };
        last.Object.Parent!.AddChild(place);
        numSprites.Add(place.Add<SpriteRenderer>());
        digitRests.Add(place.Transform.LocalY);
    }

    private void AnimateFull()
    {
        float alpha = AlphaAt(age);
        float punch = Punch * (1 - EaseOut(age / PunchSeconds));

        // A larger word grows upwards: below it stands the info line.
        shown!.Transform.LocalY = shownRest + HeightAt(age, JudgementRiseSeconds) + (punch * HalfWord);
        shown.Transform.LocalScale = shownScale * (1 + punch);
        if (comboContainer is not null)
        {
            // It has less room at its sides than the word.
            float scale = comboScale * (1 + (punch / 2));
            comboContainer.Transform.LocalScale = new(scale, scale, 1);
        }

        SetAlpha(shownSprite, alpha);
        SetAlpha(mainText, alpha);
        float height = HeightAt(age, DigitRiseSeconds);
        for (int i = 0; i < numSprites.Count; i++)
        {
            numSprites[i].Transform.LocalY = digitRests[i] + height;
            SetAlpha(numSprites[i], alpha);
        }
    }

    private void AnimatePlain()
    {
        const float GrowSeconds = 0.1f;
        const float FadeFrom = 0.6f;
        if (mainText is not null)
        {
            float scale = TextScale + ((1 - TextScale) * EaseOut(age / GrowSeconds));
            mainText.Transform.LocalScale = new(scale, scale, 1);
            SetAlpha(mainText, 1 - EaseOut((age - FadeFrom) / (ShowSeconds - FadeFrom)));
        }
    }

    private void End()
    {
        if (container is null)
        {
            shown!.SetActive(false);
        }
        else
        {
            container.SetActive(false);
            shown!.Transform.LocalY = shownRest;
            shown.Transform.LocalScale = shownScale;
            SetAlpha(shownSprite, 1);
            SetAlpha(mainText, 1);
            for (int i = 0; i < numSprites.Count; i++)
            {
                numSprites[i].Transform.LocalY = digitRests[i];
                SetAlpha(numSprites[i], 1);
            }
        }

        pool?.Release(Object);
    }
}
