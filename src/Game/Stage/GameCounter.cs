using System.Globalization;

namespace Bopster;

/// <summary>Fires when a counter comes to stand between two values, both included.</summary>
public sealed class GameCounterEvent
{
    public float countMin;
    public float countMax;
    public DoTrigger? trigger;
}

/// <summary>A number on the stage that is counted up and down, and sets something off when it reaches a range.</summary>
public sealed partial class GameCounter : Component
{
    public Text? counterText;
    public float currentCount;
    public string prefixCounterText = "";
    public string afterFixCounterText = "";

    /// <summary>Added for the eye only.</summary>
    public float offsetCountDisplay;
    public List<GameCounterEvent> listEvents = [];

    public void SetCount(float value)
    {
        currentCount = value;
        if (counterText is not null)
        {
            string number = (value + offsetCountDisplay).ToString(CultureInfo.InvariantCulture);
            counterText.Content = prefixCounterText + number + afterFixCounterText;
        }
    }

    /// <summary>Counts on. The first range that holds the new value fires, every time anew.</summary>
    public void Count(float delta)
    {
        SetCount(currentCount + delta);
        listEvents.Find(e => e.countMin <= currentCount && currentCount <= e.countMax)?.trigger.Live()?.Trigger();
    }
}
