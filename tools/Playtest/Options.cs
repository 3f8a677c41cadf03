using System.Globalization;
using Bopster;

namespace Playtest;

/// <summary>What the command line asks for.</summary>
internal sealed record Options
{
    public static readonly string Help = $"""
        Plays the real game with a scripted player and reports what happened.

          --song ID             the song to play; without one only the first scene is opened
          --own FILE            a sound file of the player's own to sing to, dropped on the hub
          --difficulty LEVEL    easy, normal (usual) or hard
          --mode MODE           free (usual), or one of {string.Join(", ", PlayMode.All.Select(static m => m.Name).Where(static n => n != Usual))};
                                event without a song sings all of it, and one more in the looks that it has brought;
                                challenge goes along the whole road, or with --song to the level of that id, or of that song and difficulty
          --singer ID           who sings in the character test; pip unless said
          --player PLAYER       perfect (usual); beginner, casual, good or expert, who play as people do and sing on after a loss; absent, clumsy (leaves out every sixth note, catches what falls, and has packed a star),
                                offset:MS (so many milliseconds late), comeback (is revived as often as it may, loses, and wins the next
                                time), first or second (only that one sings in a battle), drag (the slingshot with the mouse),
                                pointing or keys (how Plank hop is steered), or a FILE
                                with lines of "seconds lane down|up": seconds on the song clock, lanes 0 to 3
          --crowd N             people of every kind sing the song, or all songs, N times on every level; prints a table of their accuracy,
                                and how many plays were lost
          --from-home           go through the real menus by pressing the real buttons
          --tour                all in one run: every menu and look, a song and back to the list, and a whole story week
          --pause SECOND        presses Escape at that second of the song, looks at what comes, and sings on
          --speed max|real      as fast as it can (usual), or as fast as it sounds
          --seed N              the random seed
          --data DIR            the player's data folder; without one a fresh one that is removed again
          --screenshots DIR     one picture a second of song and one of each screen passed; needs a display
          --closeup SECOND      ten pictures a second for two seconds of song from there on, in place of one a second
          --show                draws every frame in a window, so that the report tells what drawing costs; needs a display
          --sound               can be heard, and so runs as fast as it sounds
          --window WxH          size of the picture, 720x1280 unless said
          --services KIND       starts a web server that stands for all services around the game, walks to everything that comes from
                                there, and reports what it received. It answers {string.Join(", ", Enum.GetNames<Answers>()).ToLowerInvariant()}
          --slots               with services: promotions come to the slots, in place of the banners of the banner service
          --report FILE         writes the report there as well
        """;

    public const string Comeback = "comeback";

    private const string Usual = "free";

    public string? Song { get; init; }

    public string? OwnSong { get; init; }

    public string Difficulty { get; init; } = "normal";

    public PlayMode Mode { get; init; } = ModeCalled(Usual);

    public bool IsStory => Mode.Mode is GameMode.StoryMode or GameMode.StoryModeNoteUp;

    /// <summary>The whole event, not one of its songs.</summary>
    public bool IsEvent => Mode.Mode == GameMode.EventMode && Song is null;

    public string Singer { get; init; } = SingerIds.DefaultPlayer;

    /// <summary>The levels of the road are started from buoy to buoy, as the player does it.</summary>
    public bool IsRoad => Mode.Mode == GameMode.Challenge;

    public string Player { get; init; } = "perfect";

    /// <summary>Who plays as people do; null for every other player.</summary>
    public Person? Person => Person.Called(Player);

    /// <summary>How often people of every kind sing.</summary>
    public int? Crowd { get; init; }

    public bool FromHome { get; init; }

    public bool IsTour { get; init; }

    public bool IsRealSpeed { get; init; }

    public int Seed { get; init; } = 1;

    public string? Data { get; init; }

    public string? Screenshots { get; init; }

    /// <summary>Second of the song from which on pictures are taken in quick succession.</summary>
    public double? CloseUp { get; init; }

    /// <summary>Second of the song at which the player takes a breath.</summary>
    public double? Pause { get; init; }

    public bool IsShown { get; init; }

    public bool IsHeard { get; init; }

    public int Width { get; init; } = 720;

    public int Height { get; init; } = 1280;

    public string? Report { get; init; }

    public Answers? Services { get; init; }

    public bool UsesSlots { get; init; }

    public static Options Parse(string[] args)
    {
        Options options = new();
        for (int i = 0; i < args.Length; i++)
        {
            string name = args[i];
            Options? switched = name switch
            {
                "--from-home" => options with { FromHome = true },
                "--tour" => options with { FromHome = true, IsTour = true },
                "--show" => options with { IsShown = true },
                "--sound" => options with { IsHeard = true, IsRealSpeed = true },
                "--slots" => options with { UsesSlots = true },
                _ => null,
            };
            if (switched is not null)
            {
                options = switched;
                continue;
            }

            string value = i + 1 < args.Length ? args[++i] : throw new FormatException($"{name} needs a value.");
            options = name switch
            {
                "--song" => options with { Song = value },
                "--own" => options with { OwnSong = Path.GetFullPath(value), FromHome = true },
                "--difficulty" => options with { Difficulty = OneOf(name, value, "easy", "normal", "hard") },
                "--mode" => options with { Mode = ModeCalled(OneOf(name, value, [.. PlayMode.All.Select(static m => m.Name)])) },
                "--singer" => options with { Singer = value },
                "--player" => options with { Player = value },
                "--crowd" => options with { Crowd = int.Parse(value, CultureInfo.InvariantCulture) },
                "--speed" => options with { IsRealSpeed = OneOf(name, value, "max", "real") == "real" },
                "--seed" => options with { Seed = int.Parse(value, CultureInfo.InvariantCulture) },
                "--data" => options with { Data = value },
                "--screenshots" => options with { Screenshots = value },
                "--closeup" => options with { CloseUp = double.Parse(value, CultureInfo.InvariantCulture) },
                "--pause" => options with { Pause = double.Parse(value, CultureInfo.InvariantCulture) },
                "--report" => options with { Report = value },

                // An answer takes its time, which a clock that runs ahead would not give it.
                "--services" => options with
                {
                    Services = Enum.Parse<Answers>(OneOf(name, value, [.. Enum.GetNames<Answers>().Select(static n => n.ToLowerInvariant())]), ignoreCase: true),
                    FromHome = true,
                    IsRealSpeed = true,
                },
                "--window" when value.Split('x') is [var w, var h] => options with
                {
                    Width = int.Parse(w, CultureInfo.InvariantCulture),
                    Height = int.Parse(h, CultureInfo.InvariantCulture),
                },
                _ => throw new FormatException($"Unknown option {name} {value}."),
            };
        }

        // An event is sung from its first landing to its last.
        return options.IsEvent ? options with { FromHome = true, IsTour = true } : options;
    }

    private static PlayMode ModeCalled(string name) => PlayMode.All.First(m => m.Name == name);

    private static string OneOf(string name, string value, params string[] allowed) =>
        allowed.Contains(value) ? value : throw new FormatException($"{name} is one of {string.Join(", ", allowed)}, not {value}.");
}
