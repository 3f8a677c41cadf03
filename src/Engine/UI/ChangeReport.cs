namespace Engine.UI;

/// <summary>
/// Tells the listeners of a control about its value: only of a real change, whoever made it, and never from within
/// their own answer, so that two controls can follow each other.
/// </summary>
internal struct ChangeReport<T>(T initial)
{
    private T told = initial;
    private bool isTelling;

    public void Tell(T value, Action<T>? listeners)
    {
        if (EqualityComparer<T>.Default.Equals(value, told))
        {
            return;
        }

        told = value;
        if (isTelling || listeners is null)
        {
            return;
        }

        isTelling = true;
        try
        {
            listeners.Raise(value);
        }
        finally
        {
            isTelling = false;
        }
    }
}
