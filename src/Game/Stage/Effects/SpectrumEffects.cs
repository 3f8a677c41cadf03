/*
 * Eases each bar's vertical scale towards its band's strength times the height, whenever the sound
 * listener found at start reports a spectrum.
 */
namespace Bopster;

/// <summary>Bars that rise with the bands of the music.</summary>
public sealed class SpectrumEffects : Component
{
    /// <summary>
    /// Share of the remaining gap closed per report, not per second: from 1 towards 2, a bar goes
    /// to 1.2, then 1.36.
    /// </summary>
    private const float Follow = 0.2f;

    public List<SceneObject> cubeList = [];

    /// <summary>World units for a band of strength 1.</summary>
    public float height;
    public float width;

    protected override void Start()
    {
        if (World.Current.Scenes.Find<SoundListener>() is { } listener)
        {
            listener.Beat += static () => Log.Info("Beat!!!");
            listener.Spectrum += Show;
        }
    }

    private void Show(float[] bands)
    {
        // Bands and bars pair by index; a surplus of either is left alone.
        for (int i = 0; i < Math.Min(bands.Length, cubeList.Count); i++)
        {
            if (cubeList[i].IsAlive())
            {
                float now = cubeList[i].Transform.LocalScale.Y;
                cubeList[i].Transform.LocalScale = new(width, now + (((bands[i] * height) - now) * Follow), width);
            }
        }
    }
}
