namespace Bopster;

/// <summary>Tells the player when the last sound device is gone: a song that falls silent would look like a fault of the game.</summary>
public sealed class SilenceNotice : Component
{
    private bool isTold;

    protected override void Update()
    {
        bool isLost = AudioMixer.Shared.IsLost;
        if (isLost && !isTold && ToastHolder.Instance.IsAlive())
        {
            ToastManager.Instance.showToast("The sound device is gone.");
            isTold = true;
        }

        isTold &= isLost;
    }
}
