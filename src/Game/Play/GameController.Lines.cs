namespace Bopster;

/// <content>Where a note stands against the lines, and how the lanes answer a press.</content>
public partial class GameController
{
    public Template? touchEffectTemplate;

    /// <summary>Touch effects by their id.</summary>
    public Dictionary<string, SpawnPool> touchEffectPoolHash = [];

    private readonly Queue<(double Until, SpawnPool Pool, SceneObject Used)> lent = new();

    /// <summary>The note has reached the perfect line.</summary>
    public virtual bool isTriggerPerfect(BoxBase box)
    {
        if (PassedLine(box) < 0)
        {
            return false;
        }

        OnBoxTriggerPrefectLine(box);
        return true;
    }

    /// <summary>Once for each note, when it reaches the perfect line.</summary>
    public virtual void OnBoxTriggerPrefectLine(BoxBase box)
    {
        if (box.isTriggerPerfect)
        {
            return;
        }

        CheckFocusCharacterChange(box);
        box.isTriggerPerfect = true;
    }

    /// <summary>No press can reach the note any more.</summary>
    public virtual bool IsBoxPassTouchArea(BoxBase box) =>
        PassedLine(box) > ReachBehind(box) + (GameSettings.HIT_LINE_TOLERANCE * GetJudgeWindow());

    /// <summary>The whole note has passed the line behind which notes leave.</summary>
    public virtual bool isTriggerExitBottom1(BoxBase box) => Passed(box, box.side.exit.LocalY) >= box.sizeY;

    public virtual bool IsBoxOverLine(BoxBase box, float margin) => PassedLine(box) >= margin;

    public virtual bool IsBoxTouchLine(BoxBase box) => MathF.Abs(PassedLine(box)) <= GameSettings.HIT_LINE_TOLERANCE;

    /// <summary>How far a note has come past its line, whichever way it travels; below 0 it is still on its way there.</summary>
    public float PassedLine(BoxBase box) => Passed(box, box.side.line.Position.Y);

    /// <summary>The lane's button sinks and comes back.</summary>
    public virtual void PlayTouchAnim(int lane, bool isUpward) => SideOf(isUpward).Press(lane, staysDown: false);

    /// <summary>The lane's button stays down while a note is held.</summary>
    public virtual void StartLoopTouchAnim(int lane, bool isUpward) => SideOf(isUpward).Press(lane, staysDown: true);

    public virtual void StopLoopTouchAnime(int lane, bool isUpward) => SideOf(isUpward).Release(lane);

    /// <summary>A splash at a place, from a pool of its kind.</summary>
    public virtual void addTouchEffect(BoxBase box, Vector3 position, int effectIndex, Template? effectTemplate)
    {
        if (!SettingController.IsShowNoteSplash || (effectTemplate ?? mapData.tapEffect ?? touchEffectTemplate) is not { } template)
        {
            return;
        }

        var pool = GetSplashPool(template);
        var splash = pool.Get() ?? MakeSplash(template, pool);
        splash.Transform.LocalPosition = position;
        var effect = splash.Get<TouchEffect>()!;
        effect.SetEffectDirection(box.isNoteDownToUp);
        effect.Play(effectIndex);
        ReleaseToPoolAfter(pool, splash, effect.time);
    }

    private SpawnPool GetSplashPool(Template template)
    {
        if (!touchEffectPoolHash.TryGetValue(template.Name, out var pool))
        {
            touchEffectPoolHash[template.Name] = pool = new();
        }

        return pool;
    }

    private SceneObject MakeSplash(Template template, SpawnPool pool)
    {
        var splash = template.Create(worldGame);
        pool.AddUsed(splash);
        return splash;
    }

    private void ReleaseToPoolAfter(SpawnPool pool, SceneObject used, float seconds) => lent.Enqueue((Time.Now + seconds, pool, used));

    private void TakeBackSplashes()
    {
        while (lent.TryPeek(out var first) && first.Until <= Time.Now)
        {
            lent.Dequeue();
            first.Pool.Release(first.Used);
        }
    }

    /// <summary>Of two players each has the notes of one half; else all lanes are one player's.</summary>
    public bool IsOnSide(BoxBase box, bool isUpper) => box.side == SideOf(isUpper);

    private float Passed(BoxBase box, float line) => box.Heading * (HeightOf(box) - line);
}
