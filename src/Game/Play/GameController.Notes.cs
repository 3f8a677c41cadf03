namespace Bopster;

/// <content>
/// From the chart to notes on their lanes. A note's place in the container follows from its time alone, so that whatever
/// happens to speed, frame rate or song time, it stands right as soon as the container does.
/// </content>
public partial class GameController
{
    private const int LaneCount = 4;

    /// <summary>Behind the tag of special notes, names the pool of their long ones.</summary>
    private const string LongKind = "-long";

    /// <summary>A note that a mapping marks as short only is drawn this long.</summary>
    private const float ShortOnlyLength = 0.5f;

    /// <summary>Notes stand in front of a stage's video.</summary>
    private const float VideoDepth = -2;

    public SpawnPool boxSquarePool = new();
    public SpawnPool boxSquareLongPool = new();
    public SpawnPool boxNumPool = new();

    /// <summary>Special notes by their tag, long ones by the tag and "-long".</summary>
    public Dictionary<string, SpawnPool> specialBoxPoolHash = [];
    public Template? boxSquareTemplate;
    public Template? boxSquareLongTemplate;

    /// <summary>Notes of the chart that were made or left out so far.</summary>
    public int generatedBoxCount;
    public int boxInScreenCount;
    public BoxBase? lastBox;
    public float lastPlayerNoteEndTime = -10;
    public List<float> laneLastNoteTime = [-10, -10, -10, -10];
    public List<float> laneLastNoteLength = [-10, -10, -10, -10];
    public List<BoxBase?> laneLastBox = [null, null, null, null];
    public Dictionary<string, float> lastSpecialNoteTime = [];
    public float minTimeBetweenTwoNote;
    public float minTimeBetweenTwoSpecialNote;

    /// <summary>The song's chart has its sides exchanged.</summary>
    public bool isDataSwap;
    public bool isTestGroupNote;

    private readonly List<BoxBase> createdInRow = [];

    /// <summary>The pools of all kinds of notes.</summary>
    private readonly List<SpawnPool> notePools = [];

    public GameController() => notePools.AddRange([boxSquarePool, boxSquareLongPool, boxNumPool]);

    public LivingNotes Notes => new(notePools);

    /// <summary>The song's last note has been sung or missed, and the music goes on.</summary>
    public bool HasSungAll => isPlaying() && HasMadeAll && notePools.TrueForAll(static pool => pool.usedObjects.TrueForAll(IsSung));

    // For the player's own music notes come until shortly before its end.
    private bool HasMadeAll => LevelController.ins?.customSongData is null
        ? musicController.levelData.numNote > 0 && (HasMadeChart || !musicController.HasNotesLeft)
        : !musicController.CanGenerateNextNote();

    // Rows without notes may follow.
    private bool HasMadeChart => generatedBoxCount >= musicController.levelData.numNote;

    /// <summary>Seconds by which every note reaches the line after its time in the chart.</summary>
    public static float ArrivalDelay => GameSettings.ChartDelay + (SettingController.timeNoteDelay / 1000);

    /// <summary>Makes the notes of the next row of the chart, when they are due.</summary>
    public void GenerateNote()
    {
        if (HasMadeChart)
        {
            // They tell the tempo in which the song ends.
            musicController.SkipNoteToTime(lookAheadTime);
            return;
        }

        if (!musicController.CanGenerateNextNote() || musicController.getNextNotes(false, lookAheadTime) is not { } row)
        {
            return;
        }

        createdInRow.Clear();
        bool isPlayersRow = row.Exists(g => g.note_id >= 0 && IsPlayerSide(g.mustHitSection));
        foreach (var group in row)
        {
            GenerateGroup(group, isPlayersRow);
        }

        if (createdInRow.Count > 2)
        {
            LinkChords();
        }
    }

    /// <summary>The special pool of a note tag, made at its first use.</summary>
    public SpawnPool GetSpecialPool(string key)
    {
        if (!specialBoxPoolHash.TryGetValue(key, out var pool))
        {
            specialBoxPoolHash[key] = pool = new();
            notePools.Add(pool);
        }

        return pool;
    }

    /// <summary>Empties the pools and puts the container back to its start.</summary>
    public virtual void ClearBoxPools(bool isDestroy)
    {
        foreach (var pool in notePools)
        {
            if (isDestroy)
            {
                pool.DestroyAll();
            }
            else
            {
                pool.ReleaseAll();
            }
        }

        currentTimeMusic = elapsedMovingTime = 0;
        boxInScreenCount = passedBoxCount = generatedBoxCount = 0;
        MoveBoxsContainer();
        touchedBoxes.Clear();
    }

    private static bool IsSung(SceneObject note) =>
        note.Get<BoxBase>() is { isTouched: true } box && (box.isTouchEnded || !box.IsLongNote());

    /// <summary>True when an odd number of the three hold: the chart's own side, the player's swap, the song's swap.</summary>
    private bool IsPlayerSide(bool mustHitSection) => mustHitSection ^ (LevelController.ins?.isSwapCharacter ?? false) ^ isDataSwap;

    /// <summary>The opponent's notes are shown only where they don't stand in the way of the player's.</summary>
    private bool IsOpponentNoteShown(float start, float playerNoteEnd) =>
        start - playerNoteEnd > GameSettings.OPPONENT_NOTE_MIN_GAP && SettingController.isDisplayOpNote
        && (songID != Song.TutorialId || GameSettings.SHOW_OPPONENT_NOTES_IN_TUTORIAL == 1);

    private void GenerateGroup(NoteGroup group, bool isPlayersRow)
    {
        if (Map(group) is not var (id, tag, mustHit))
        {
            return;
        }

        // Notes without a lane still set off the stage's reactions.
        bool isTakenOver = Zorv.EventHandler.ins?.HandleEvent(Zorv.ChartEventType.GENERATE_NOTE, new(id, tag, mustHit)) ?? false;
        if (isTakenOver || id < 0)
        {
            return;
        }

        if (group.notes.Count > 0)
        {
            group.notes[0].time = group.start_time;
        }

        bool isPlayer = IsPlayerSide(mustHit);
        float start = group.start_time;
        float previousEnd = lastPlayerNoteEndTime;
        if (isPlayer)
        {
            lastPlayerNoteEndTime = start + group.length;
        }

        float drawnLength = Math.Max(group.length * boxSpeed, GameSettings.NOTE_SIZE);
        bool isLong = BoxBase.IsLongNote(group.num, drawnLength);
        bool isSpecial = tag.Length > 0 && mapData.noteMappingData?.GetTemplate(id, tag, isPlayer, isLong) is not null;
        int lane = id % LaneCount;
        if (isPlayer && IsTooClose(start, group.length, lane, previousEnd, isSpecial, tag))
        {
            generatedBoxCount++;
            return;
        }

        if (isPlayer && isLong)
        {
            CutPreviousNote(start, lane);
        }

        bool isShown = isPlayer || isTwoBopsterMode || (!isPlayersRow && IsOpponentNoteShown(start, previousEnd));
        var box = CreateBox(start, group.num, group.length, group.speed, drawnLength, isPlayer, id, isShown, tag, group.midi);
        createdInRow.Add(box);
        if (isTestGroupNote && group.notes.Count == 1)
        {
            for (int extra = 1; extra <= 2; extra++)
            {
                createdInRow.Add(CreateBox(
                    start, group.num, group.length, group.speed, drawnLength, isPlayer, (id + extra) % LaneCount, isShown, tag, group.midi));
                generatedBoxCount--;
            }
        }

        if (isPlayer)
        {
            laneLastNoteTime[lane] = start;
            laneLastNoteLength[lane] = group.length;
            laneLastBox[lane] = box;
            if (isSpecial)
            {
                lastSpecialNoteTime[tag] = start;
            }
        }
    }

    /// <summary>What the stage makes of a note of the chart; null when it drops it.</summary>
    private (int Id, string Tag, bool MustHit)? Map(NoteGroup group)
    {
        var (id, tag, mustHit) = (group.note_id, group.note_tag.Replace("\"", "", StringComparison.Ordinal), group.mustHitSection);
        if (mapData.noteMappingData?.FindMapping(id, tag, mustHit) is not { } mapping)
        {
            return (id, tag, mustHit);
        }

        id = mapping.mappingId == NoteMappingData.ID_FOR_ALL_NOTE ? id : mapping.mappingId;
        return mapping.mappingNoteType switch
        {
            -1 => null,
            1 => (id, mapping.mappingTag, false),
            2 => (id, mapping.mappingTag, true),
            _ => (id, mapping.mappingTag, mustHit),
        };
    }

    // A negative gap means that the stage doesn't ask.
    private bool IsTooClose(float start, float length, int lane, float previousEnd, bool isSpecial, string tag) => isSpecial
        ? minTimeBetweenTwoSpecialNote >= 0 && lastSpecialNoteTime.TryGetValue(tag, out float last) && start - last < minTimeBetweenTwoSpecialNote
        : start - laneLastNoteTime[lane] <= GameSettings.LANE_NOTE_MIN_GAP
            || start + length < laneLastNoteTime[lane] + laneLastNoteLength[lane]
            || (minTimeBetweenTwoNote >= 0 && start - previousEnd < minTimeBetweenTwoNote);

    // A held note that begins inside another one of its lane ends that one.
    private void CutPreviousNote(float start, int lane)
    {
        if (laneLastBox[lane] is { } previous && previous.IsAlive() && previous.IsLongNote()
            && previous.noteStartTime == laneLastNoteTime[lane] && start < laneLastNoteTime[lane] + laneLastNoteLength[lane])
        {
            previous.midiLengthNote = start - previous.noteStartTime;
            previous.SetScaleBoxForLongNote(LengthAtSpeed(previous));
        }
    }

    // One finger holds two notes of a chord in the same half.
    private void LinkChords()
    {
        foreach (var box in createdInRow)
        {
            if (!IsForTouch(box) || box.relationshipBox is not null)
            {
                continue;
            }

            foreach (var other in createdInRow)
            {
                if (IsForTouch(other) && other.isNoteDownToUp == box.isNoteDownToUp && other.relationshipBox is null && (other.lane ^ box.lane) == 1)
                {
                    box.relationshipBox = other;
                    other.relationshipBox = box;
                    break;
                }
            }
        }
    }

    private BoxBase CreateBox(
        float start, int num, float length, float speed, float drawnLength, bool isPlayer, int id, bool isShown, string tag, int midi)
    {
        var box = TakeBox(drawnLength, id, tag, isPlayer);
        box.side = LanesFor(start, isPlayer);
        box.Object.SetParent(box.side.container, keepWorld: false);
        if (tag.Length > 0 && mapData.noteMappingData?.FindTemplateRow(id, tag, isPlayer) is { isShortNoteOnly: true })
        {
            drawnLength = ShortOnlyLength;
        }

        int lane = id % LaneCount;
        Vector3 place = new(box.side.spawns[lane].LocalX, HeightInContainer(start, box.side), mapData.videoPlayer is null ? 0 : VideoDepth);
        generatedBoxCount++;
        float playedLength = length == 0 ? musicController.levelData.minLength : length;
        box.initBox(
            generatedBoxCount, num, speed, playedLength, place, lane, id, !isPlayer, isShown, tag, start, id, midi);
        box.setScaleBox(drawnLength, num);
        box.isLastBox = generatedBoxCount == musicController.levelData.numNote;
        box.ignoreTouch = isPlayer && !isShown;
        box.previousBox = lastBox;
        box.nextBox = null;
        lastBox?.nextBox = box;
        lastBox = box;
        return box;
    }

    /// <summary>The lanes on which a note of the chart comes.</summary>
    protected virtual LaneSide LanesFor(float start, bool isPlayer) => lanes;

    // The head's place; it stands on its line at its time, whatever hangs behind it.
    private float HeightInContainer(float start, LaneSide side) =>
        side.HeightBehind((elapsedMovingTime - lookAheadTime + ArrivalDelay + start) * boxSpeed);

    private BoxBase TakeBox(float drawnLength, int id, string tag, bool isPlayer)
    {
        bool isLong = BoxBase.IsLongNote(0, drawnLength);
        if (tag.Length > 0)
        {
            var special = GetSpecialPool(isLong ? tag + LongKind : tag);
            if (special.Get()?.Get<BoxBase>() is { } free)
            {
                return free;
            }

            if (mapData.noteMappingData?.GetTemplate(id, tag, isPlayer, isLong) is { } template)
            {
                return MakeBox(template, special);
            }
        }

        var pool = isLong ? boxSquareLongPool : boxSquarePool;
        return pool.Get()?.Get<BoxBase>() ?? MakeBox((isLong ? boxSquareLongTemplate : boxSquareTemplate)!, pool);
    }

    /// <summary>Takes all notes out of the picture. What was held counts as far as it was, and what was played has finished its way.</summary>
    private void TakeBackNotes()
    {
        foreach (var box in Notes)
        {
            if (box.isTouched || box.isTriggerMissed)
            {
                box.touchEnd();
                countBoxPass(!box.isOpponent);
            }
        }

        notePools.ForEach(static pool => pool.ReleaseAll());
        touchedBoxes.Clear();
    }

    // Else the notes of a passage that is played again would stand too close to themselves.
    private void ForgetLastNotes()
    {
        lastPlayerNoteEndTime = -10;
        lastSung = lastBetween = double.NegativeInfinity;
        lastBox = null;
        for (int lane = 0; lane < LaneCount; lane++)
        {
            (laneLastNoteTime[lane], laneLastNoteLength[lane], laneLastBox[lane]) = (-10, -10, null);
        }

        lastSpecialNoteTime.Clear();
    }

    /// <summary>Makes what a usual song needs at once before it starts, so that nothing has to be built between two notes.</summary>
    private void FillPools()
    {
        const int ShortNotes = 26, LongNotes = 12, SpecialNotes = 4, Splashes = 6, Words = 3;
        if (mapData.textScoreBonusEffect is not null)
        {
            Fill(Words, textTouchEffPool, () => GetTextScoreEffect());
        }

        if (defaulBoxPos.Length == 0)
        {
            return;
        }

        Fill(ShortNotes, boxSquarePool, () => MakeBox(boxSquareTemplate!, boxSquarePool));
        Fill(LongNotes, boxSquareLongPool, () => MakeBox(boxSquareLongTemplate!, boxSquareLongPool));
        foreach (var kind in mapData.noteMappingData?.listNoteTemplate ?? [])
        {
            FillSpecial(kind.template, GetSpecialPool(kind.tag));
            FillSpecial(kind.templateLong, GetSpecialPool(kind.tag + LongKind));
        }

        if (boxSquarePool.freeObjects[0].Get<BoxBase>()!.touchEffTemplate is { } splash)
        {
            var pool = GetSplashPool(splash);
            Fill(Splashes, pool, () => MakeSplash(splash, pool));
        }

        void FillSpecial(Template? template, SpawnPool pool)
        {
            if (template is not null)
            {
                Fill(SpecialNotes, pool, () => MakeBox(template, pool));
            }
        }

        static void Fill(int count, SpawnPool pool, Action make)
        {
            for (int i = 0; i < count; i++)
            {
                make();
            }

            pool.ReleaseAll();
        }
    }

    private BoxBase MakeBox(Template template, SpawnPool pool)
    {
        var made = template.Create(boxsContainer);
        pool.AddUsed(made);
        var box = made.Get<BoxBase>() ?? throw new InvalidOperationException($"The note template \"{template}\" has no {nameof(BoxBase)}.");
        box.setInfo(this, pool);
        return box;
    }
}
