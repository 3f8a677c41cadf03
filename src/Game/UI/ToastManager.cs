namespace Bopster;

/// <summary>Takes back toasts that have finished.</summary>
public interface IToastCache
{
    void backToCache(SceneObject toastObject);
}

/// <summary>
/// Shows short notices over the current scene. Its pool outlives the scenes, the toasts in it do not: they end with the
/// holder under which they were shown.
/// </summary>
public sealed class ToastManager : Singleton<ToastManager>, IToastCache
{
    public SpawnPool toastPool = new();

    /// <summary>Lets a message rise over the scene; the action runs when it is gone.</summary>
    /// <param name="flag">Has no effect.</param>
    public void showToast(string message, bool flag = false, Action? onDone = null)
    {
        if (ToastHolder.Instance is null)
        {
            Log.Error("Can not find toast holder. Please add one");
            return;
        }

        var holder = ToastHolder.Instance.Object;
        var toast = toastPool.Get();
        if (toast is null)
        {
            toast = OverlayTemplates.Load(OverlayTemplates.Toast).Create(holder);
            toastPool.AddUsed(toast);
        }

        toast.SetActive(true);
        toast.SetParent(holder);
        toast.Transform.LocalScale = Vector3.One;
        toast.Transform.Position = Vector3.Zero;
        toast.Get<Toast>()!.showToast(this, message, onDone);
    }

    public void backToCache(SceneObject toastObject) => toastPool.Release(toastObject);
}
