namespace Bopster;

/// <summary>Fires while the second health lies in a range.</summary>
public readonly record struct PlayerHealthChange(int minHealth, int maxHealth, DoTrigger animationTrigger);

/// <summary>
/// A second health that a stage may bring. Only the stage's own events change it, a revival or a new start fills it, and
/// only its triggers show it; when it runs out, the play is lost as with the first one.
/// </summary>
public sealed class PlayerHealth2 : Component
{
    private static readonly PerRun<PlayerHealth2?> Current = new(static () => null);

    public int maxHealth = 20;
    public int currentHealth = 20;
    public PlayerHealthChange[] listHealthChangeTrigger = [];

    public static PlayerHealth2? ins => Current.Value;

    public void Change(int delta)
    {
        if (GameController.THIS?.isPlaying() ?? false)
        {
            Log.Info("ChangePlayerHealth2 " + delta);
            Apply(currentHealth + delta);
        }
    }

    public void SetHP(int value)
    {
        if (GameController.THIS?.isPlaying() ?? false)
        {
            Apply(value);
        }
    }

    public void RecoverFull()
    {
        currentHealth = maxHealth;
        UpdateHealthTriggers();
    }

    protected override void Start()
    {
        Current.Value = this;
        UpdateHealthTriggers();
    }

    private void Apply(int health)
    {
        currentHealth = Math.Clamp(health, 0, maxHealth);
        UpdateHealthTriggers();
        if (currentHealth < 1)
        {
            GameController.THIS?.PreGameOver();
        }
    }

    private void UpdateHealthTriggers()
    {
        foreach (var change in listHealthChangeTrigger)
        {
            if (change.minHealth <= currentHealth && currentHealth <= change.maxHealth)
            {
                change.animationTrigger.Trigger();
            }
        }
    }
}
