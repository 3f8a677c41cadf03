using System.Globalization;

namespace Bopster;

/// <summary>One boost that can be packed for the next song; each time it costs a card.</summary>
public sealed class BoostItem : Component
{
    public BoostType boostType;
    public string title = "";

    /// <summary>Shown while the boost is packed.</summary>
    public SceneObject gInUse = null!;

    /// <summary>Shown in its place while it isn't.</summary>
    public SceneObject gOffer = null!;

    /// <summary>By what the boost multiplies; null for those that don't.</summary>
    public Text? txtInfo;

    public bool IsAvailable() => ActiveBoostFlags.HelpsHere(boostType);

    public void OnBtnClick() => AdsManager.ins?.ShowRewardedAd(OnActive, ShowInUse, ShowInUse, true, gift: title);

    /// <summary>The card was seen to its end.</summary>
    public void OnActive()
    {
        ActiveBoostFlags.Set(boostType, true);
        ShowInUse();
        Analytics.Design($"BoostItem:{boostType}:{LevelController.ins!.GetCurrentSong().id}");
    }

    protected override void Start()
    {
        if (!IsAvailable())
        {
            Object.SetActive(false);
            return;
        }

        float? factor = boostType switch
        {
            BoostType.Health => GameSettings.BOOST_HEALTH_FACTOR,
            BoostType.SpeedDown => GameSettings.BOOST_SPEED_DOWN_FACTOR,
            BoostType.SpeedUp => GameSettings.BOOST_SPEED_UP_FACTOR,
            _ => null,
        };
        txtInfo?.Content = string.Create(CultureInfo.InvariantCulture, $"x{factor}");
        ShowInUse();
    }

    private void ShowInUse()
    {
        bool isPacked = ActiveBoostFlags.IsActive(boostType);
        gInUse.SetActive(isPacked);
        gOffer.SetActive(!isPacked);
    }
}

/// <summary>The way to the boosts, where songs are chosen: shows that something is packed. Some modes have no boosts.</summary>
public sealed class BoostItemUI : Component
{
    public Image picture = null!;
    public Sprite? empty;
    public Sprite? packed;

    public static bool IsAvailable() => LevelController.ins!.PlayMode.HasBoosts;

    protected override void Start() => Object.SetActive(IsAvailable());

    protected override void Update() => picture.Sprite = ActiveBoostFlags.IsAnyActive ? packed : empty;
}
