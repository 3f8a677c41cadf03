using System.Globalization;

namespace Bopster;

/// <summary>
/// The player's health, shown as a tug between the two singers. Who loses looks worried.
/// </summary>
public class HealthBar : Component
{
    /// <summary>Below this share the player looks worried; above the rest of it the opponent does.</summary>
    protected const float LosingShare = 0.25f;

    private const float MoveSeconds = 0.5f;

    public float currentHealth = 30;

    /// <summary>Shows the health that is missing.</summary>
    public Image? fillImage;

    /// <summary>Carries the icons to where the two sides meet.</summary>
    public Slider? iconSlider;
    public Image? myIcon;
    public Image? opIcon;
    public Text? txtHealth;

    /// <summary>Runs after every loss that leaves no health.</summary>
    public Action? onDie;
    public float MAX_HEALTH = 30;

    /// <summary>The two sides of the bar, in the singers' colours.</summary>
    public Image? myHealthImage;
    public Image? opHealthImage;

    private float shown = 0.5f;
    private float shownBefore;
    private float goal;
    private float moving = MoveSeconds;

    /// <summary>What is left of the health, from 0 to 1.</summary>
    public float Share => currentHealth / MAX_HEALTH;

    /// <summary>Starts a play on a stage with half of its health.</summary>
    public void Reset(MapData map)
    {
        float atDifficulty = GameController.THIS?.maxHealth ?? 0;
        float maximum = atDifficulty > 0 ? atDifficulty : map.maxHealth >= 1 ? map.maxHealth : GameSettings.BASE_MAX_HEALTH;
        float atMode = LevelController.ins is { gameDifficultMode: DifficultyMode.normal } level ? level.PlayMode.HealthOnNormal : 0;
        MAX_HEALTH = Math.Max(maximum, GameSettings.BASE_MAX_HEALTH * atMode) * ActiveBoostFlags.GetHealthFactor();
        currentHealth = MAX_HEALTH * 0.5f;
        UpdateBar();
    }

    public virtual void Increase(int amount)
    {
        currentHealth = Math.Clamp(currentHealth + (amount * GameSettings.HEALTH_GAIN_FACTOR), 0, MAX_HEALTH);
        UpdateBar();
    }

    public virtual void Decrease(float amount) => Decrease(amount, 0);

    /// <summary>Takes health down to a floor. Health that already lies below it stays as it is.</summary>
    public virtual void Decrease(float amount, int floor)
    {
        float before = currentHealth;
        currentHealth = Math.Clamp(currentHealth - amount, Math.Min(floor, MAX_HEALTH), MAX_HEALTH);
        if (amount >= 0)
        {
            currentHealth = Math.Min(currentHealth, before);
        }

        if (currentHealth <= 0)
        {
            onDie?.Invoke();
        }

        UpdateBar();
    }

    public void SetPlayerHealth(float value)
    {
        currentHealth = Math.Clamp(value, 0, MAX_HEALTH);
        UpdateBar();
    }

    /// <summary>Brings icons, number and colours in line with the health; the bar follows within half a second.</summary>
    public virtual void UpdateBar()
    {
        MoveTo(Share);
        txtHealth?.Content = currentHealth.ToString(CultureInfo.InvariantCulture);
        if (GameController.THIS is not { } controller || !controller.mapData.IsAlive())
        {
            return;
        }

        var (player, opponent) = (controller.mapData.myPlayer, controller.mapData.opPlayer);
        ShowIcon(myIcon, player, isLosing: Share <= LosingShare);
        ShowIcon(opIcon, opponent, isLosing: Share >= 1 - LosingShare);
        controller.LoadCustomCharacterHealthBar(player, opponent);
    }

    // Health changes with nearly every note, so the bar moves by itself instead of starting tweens.
    protected override void Update()
    {
        if (moving >= MoveSeconds)
        {
            return;
        }

        moving += Time.FrameSeconds;
        float way = Math.Min(1, moving / MoveSeconds);
        shown = shownBefore + ((goal - shownBefore) * way * (2 - way));
        fillImage?.FillAmount = 1 - shown;
        iconSlider?.Value = shown;
        if (way == 1)
        {
            Arrive();
        }
    }

    /// <summary>The bar stands where it was to go.</summary>
    protected virtual void Arrive()
    {
    }

    /// <summary>Lets the bar go to a share of the first singer.</summary>
    protected void MoveTo(float share) => (shownBefore, goal, moving) = (shown, share, 0);

    protected static void ShowIcon(Image? image, Character? singer, bool isLosing)
    {
        if (image is not null && (isLosing ? singer?.iconDie : singer?.icon) is { } sprite && image.Sprite != sprite)
        {
            image.Sprite = sprite;
            ImageUtils.FitHeightToSprite(image);
        }

        // A singer who is missing has no face, and an image without a picture is a white square.
        image?.Enabled = image.Sprite is not null;
    }
}
