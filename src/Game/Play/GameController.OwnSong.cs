namespace Bopster;

/// <content>Notes for the player's own music: one for each sound that stands out, and the singers take turns.</content>
public partial class GameController
{
    /// <summary>Sounds that differ less than this in strength count as equally strong.</summary>
    private const float LeastRange = 4;

    /// <summary>Whatever is no further from a beat counts as on it, in beats.</summary>
    private const double OnBeat = 0.15;

    /// <summary>Between two beats only sounds of this strength are sung on normal, and so far apart: quick music would have too many notes.</summary>
    private const float LeastBetween = 38;
    private const double BetweenGap = 2 + OnBeat;

    /// <summary>After so long without a note whatever sounds is sung: music that keeps no steady beat would have hardly any notes.</summary>
    private const double LongestSilence = 1 + OnBeat + OnBeat;
    private const double LongestEasySilence = 3 + OnBeat + OnBeat;

    /// <summary>The easy play has no more than every second beat; in the hard one each bar begins with two hands.</summary>
    private const double EasyGap = 2 - OnBeat - OnBeat;
    private const int BeatsInBar = 4;

    private int lastBar;

    // In beats: the last note of either singer, and the last one between two beats.
    private double lastSung = double.NegativeInfinity;
    private double lastBetween = double.NegativeInfinity;

    public List<Onset> onsetBuffer = [];
    public List<Beat> beatBuffer = [];
    public float lastOnsetQueryTime;
    public float minOnsetStrength;
    public float maxOnsetStrength;

    /// <summary>Whether anything in this music would be the player's to sing.</summary>
    public static bool HasPlayersNote(BeatAnalysis music) =>
        music.Onsets.Any(o => o.Time >= 0 && IsFirstSide(music.Beats.Count(b => b.Time < o.Time)) && IsOnBeat(music.PlaceOf(o.Time)));

    /// <summary>Makes the notes of the sounds that are due.</summary>
    public void GenerateCustomSongNote()
    {
        if (!musicController.CanGenerateNextNote() || LevelController.ins?.customSongData is not { } music)
        {
            return;
        }

        onsetBuffer.Clear();
        music.GetOnsets(lastOnsetQueryTime, lookAheadTime, onsetBuffer);
        lastOnsetQueryTime = lookAheadTime;
        if (onsetBuffer.Count == 0)
        {
            return;
        }

        beatBuffer.Clear();
        music.GetBeats(0, lookAheadTime, beatBuffer);
        var difficulty = LevelController.ins.gameDifficultMode;
        bool isFirstSide = IsFirstSide(beatBuffer.Count);
        bool isPlayer = IsPlayerSide(isFirstSide);
        foreach (var (time, length, strength) in onsetBuffer)
        {
            int loudness = Math.Abs((int)(strength * 100 / StrengthRange(strength)));
            double place = music.PlaceOf(time);
            if (!IsSung(difficulty, place, strength)
                || (isPlayer && difficulty == DifficultyMode.easy && place - music.PlaceOf(lastPlayerNoteEndTime) is >= 0 and < EasyGap))
            {
                continue;
            }

            lastSung = place;
            lastBetween = IsOnBeat(place) ? lastBetween : place;
            bool isShown = isPlayer || IsOpponentNoteShown(time, lastPlayerNoteEndTime);
            if (isPlayer)
            {
                lastPlayerNoteEndTime = time;
            }

            int id = loudness % (isFirstSide ? 4 : 8);
            CreateBox(time, 1, length, 0, GameSettings.NOTE_SIZE, isPlayer, id, isShown, "", 0);
            int bar = beatBuffer.Count / BeatsInBar;
            if (isPlayer && difficulty == DifficultyMode.hard && bar != lastBar)
            {
                lastBar = bar;
                CreateBox(time, 1, length, 0, GameSettings.NOTE_SIZE, isPlayer, LaneCount - 1 - (id % LaneCount), isShown, "", 0);
            }
        }
    }

    /// <summary>After so many beats it is the turn of who began, the player.</summary>
    private static bool IsFirstSide(int beats) => GameSettings.TURN_BEATS == 0 || beats / GameSettings.TURN_BEATS % 2 == 0;

    /// <param name="place">Where a sound lies, in beats.</param>
    private static bool IsOnBeat(double place) => Math.Abs(place - Math.Round(place)) < OnBeat;

    private bool IsSung(DifficultyMode difficulty, double place, float strength) => IsOnBeat(place) || difficulty switch
    {
        DifficultyMode.easy => place - lastSung >= LongestEasySilence,
        DifficultyMode.normal => place - lastSung >= LongestSilence || (strength >= LeastBetween && place - lastBetween >= BetweenGap),
        _ => true,
    };

    private float StrengthRange(float strength)
    {
        minOnsetStrength = Math.Min(minOnsetStrength, strength);
        float range = Math.Max(maxOnsetStrength, strength) - minOnsetStrength;
        if (range < LeastRange)
        {
            maxOnsetStrength = minOnsetStrength + 1;
            return 1;
        }

        maxOnsetStrength = Math.Max(maxOnsetStrength, strength);
        return range;
    }
}
