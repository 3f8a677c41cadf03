namespace Bopster;

/// <summary>Fires when something that it is looking for comes into its box.</summary>
[Requires(typeof(ContactBox))]
public sealed class ColliderDetector : Component, IContactHandler
{
    public DoTrigger[] triggers = [];
    public string myID = "";

    /// <summary>The ids it is looking for.</summary>
    public string[] otherIDs = [];

    public void OnEntered(SceneObject other)
    {
        if (other.Get<ColliderDetector>() is { } detector && otherIDs.Contains(detector.myID))
        {
            foreach (var trigger in triggers)
            {
                trigger.Trigger();
            }
        }
    }
}
