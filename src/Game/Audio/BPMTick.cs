namespace Bopster;

/// <summary>Something that moves to the beat.</summary>
public interface ITickReceiver
{
    void Tick(int bpm);
}

/// <summary>Counts beats on the frame time and raises one tick for each; the song clock counts them on the music instead.</summary>
public class BPMTick : Component
{
    /// <summary>Beats per minute; 0 raises none.</summary>
    public int bpm;

    /// <summary>Seconds.</summary>
    public float timePerBeat;

    /// <summary>Objects whose tick receivers hear every beat from the start on. Objects that come later need <see cref="Add"/> too.</summary>
    public List<SceneObject> listTick = [];
    public int beatIndex;
    public float elapsedTime;

    public delegate void TickHandler(int bpm);

    public event TickHandler? onTick;

    protected bool IsTicking { get; private set; }

    /// <summary>Lets the object's first tick receiver hear every beat.</summary>
    public void Add(SceneObject? sceneObject)
    {
        if (ReceiverOf(sceneObject) is { } receiver)
        {
            onTick += receiver.Tick;
        }
    }

    /// <summary>Appends an object to the list; when the ticker already runs, its receiver hears the beats from now on.</summary>
    public void AddToList(SceneObject sceneObject)
    {
        listTick.Add(sceneObject);
        if (IsTicking)
        {
            Add(sceneObject);
        }
    }

    /// <summary>Takes an object off the list and off the beat.</summary>
    public void RemoveFromList(SceneObject sceneObject)
    {
        if (listTick.Remove(sceneObject) && IsTicking)
        {
            Remove(sceneObject);
        }
    }

    public void RaiseTick(int bpm) => onTick?.Invoke(bpm);

    protected override void Start()
    {
        IsTicking = true;
        foreach (var sceneObject in listTick)
        {
            Add(sceneObject);
        }

        timePerBeat = 60f / bpm;
    }

    protected override void Update()
    {
        timePerBeat = 60f / bpm;
        elapsedTime += Time.FrameSeconds;
        if (elapsedTime > timePerBeat * beatIndex)
        {
            beatIndex = (int)(elapsedTime / timePerBeat) + 1;
            RaiseTick(bpm);
        }
    }

    protected override void OnDestroy()
    {
        foreach (var sceneObject in listTick)
        {
            Remove(sceneObject);
        }
    }

    private static ITickReceiver? ReceiverOf(SceneObject? sceneObject) => sceneObject.Live()?.Get<ITickReceiver>();

    private void Remove(SceneObject? sceneObject)
    {
        if (ReceiverOf(sceneObject) is { } receiver)
        {
            onTick -= receiver.Tick;
        }
    }
}
