using Engine.Drawing;

namespace Bopster;

/// <summary>Lets a developer record when the beats of a song are heard, in seconds from the start of the recording.</summary>
public sealed class DNBGenerateDataController : Component
{
    public string songID = "";
    public string songName = "";
    public string singer = "";
    public AudioSource audioSource = null!;
    public SoundListener audioProcessor = null!;
    public SpectrumLines? lines;
    public bool isPlaying;
    public float currentTime;
    public List<float> listNotes = [];

    public void StartGenerateData()
    {
        Log.Info($"StartGenerateData :: songID :: {songID} -- songName :: {songName} -- singer :: {singer}");
        audioSource.Stop();
        audioSource.Play();
        (isPlaying, currentTime) = (true, 0);
        listNotes.Clear();
    }

    public void FinishGenerateData()
    {
        Log.Info("FinishGenerateData");
        audioSource.Stop();
        Log.Info("numNote :: " + listNotes.Count);
        BinaryFileStore.Instance.Save(listNotes, songID);
        isPlaying = false;
    }

    protected override void Start()
    {
        audioProcessor.Beat += RecordBeat;
        audioProcessor.Spectrum += DrawSpectrum;
    }

    protected override void Update()
    {
        if (isPlaying)
        {
            currentTime += Time.FrameSeconds;
        }
    }

    private void RecordBeat()
    {
        Log.Info("Beat!!! --- currentTime :: " + currentTime);
        listNotes.Add(currentTime);
    }

    private void DrawSpectrum(float[] spectrum) => lines?.heights = spectrum;
}

/// <summary>A line for each band of a spectrum, one unit beside the other.</summary>
public sealed class SpectrumLines : Renderer
{
    private const float Width = 0.1f;

    public float[] heights = [];

    public override void Draw(DrawList list)
    {
        var matrix = Transform.WorldMatrix;
        for (int i = 0; i < heights.Length; i++)
        {
            list.Quad(
                Texture.White,
                new(At(i - Width, heights[i]), default, Color.White),
                new(At(i + Width, heights[i]), default, Color.White),
                new(At(i + Width, 0), default, Color.White),
                new(At(i - Width, 0), default, Color.White));
        }

        Vector3 At(float x, float y) => Vector3.Transform(new Vector3(x, y, 0), matrix);
    }
}
