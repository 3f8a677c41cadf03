namespace Bopster;

/// <summary>
/// How every singer moves: it bounces on the beat, snaps into a pose with squash and stretch and overshoots a little, all
/// within a tenth of a second, trembles while it holds a note, and stumbles at a miss.
/// </summary>
internal static class SingerMoves
{
    /// <summary>The child of the singer that is squashed and stretched; its foot is the joint.</summary>
    public const string Pose = "pose";

    /// <summary>The state of a singer who has won; beats don't end it, only a note does.</summary>
    public const string Cheer = "cheer";

    /// <summary>The state of a singer who is out of breath; it ends with the next beat or note.</summary>
    public const string Beaten = "beaten";

    /// <summary>Idling singers lean to the other side with every beat.</summary>
    private const string OtherFoot = "IdleBack";

    /// <summary>In degrees.</summary>
    private const float Sway = 2.2f;

    private const int Directions = 4;
    private const float SnapSeconds = 0.1f;

    /// <summary>A pose stands this long when no other note follows.</summary>
    private const float PoseSeconds = 0.5f;
    private const float IdleSeconds = 0.5f;
    private const float TrembleSeconds = 0.5f;

    /// <summary>Where the body leans in each of the four poses: left, down, up, right.</summary>
    private static readonly Vector2[] Leans = [new(-0.1f, 0), new(0, -0.05f), new(0, 0.09f), new(0.1f, 0)];

    public static AnimatorController Make(string id, SingerData singer)
    {
        string art = "singers/" + (singer.Art ?? id);
        float spring = singer.Spring;
        List<AnimatorState> states =
        [
            new("Idle", Idle("idle", art, singer.IdleFrames, spring, Sway), SpeedParameter: "IdleSpeed"),
            new(OtherFoot, Idle("idle-back", art, singer.IdleFrames, spring, -Sway), SpeedParameter: "IdleSpeed"),
        ];
        List<AnimatorTransition> transitions = [new("Idle", OtherFoot, "Idle"), new(OtherFoot, "Idle", "Idle")];
        List<AnimatorParameter> parameters = [new("Idle", ParameterKind.Trigger), new("IdleSpeed", ParameterKind.Float)];
        for (int d = 0; d < Directions; d++)
        {
            string sprite = $"{art}/sing-{d}";
            Add($"Sing{d}", Snap($"sing-{d}", sprite, Leans[d], PoseSeconds, spring), "Idle");
            Add($"SingLongStart{d}", Snap($"hold-{d}", sprite, Leans[d], SnapSeconds, spring), $"SingLong{d}");
            states.Add(new($"SingLong{d}", Tremble($"tremble-{d}", sprite, Leans[d]), SpeedParameter: $"SingLongSpeed{d}"));
            parameters.Add(new($"SingLongSpeed{d}", ParameterKind.Float));
            parameters.Add(new($"SingLongEnd{d}", ParameterKind.Trigger));
            states.Add(new($"SingLongEnd{d}", LetGo($"let-go-{d}", sprite, Leans[d], spring)));
            transitions.Add(new($"SingLongStart{d}", $"SingLongEnd{d}", $"SingLongEnd{d}"));
            transitions.Add(new($"SingLong{d}", $"SingLongEnd{d}", $"SingLongEnd{d}"));
            transitions.Add(new($"SingLongEnd{d}", "Idle", null));
            Add($"MissNote{d}", Miss($"miss-{d}", art + "/miss", Leans[d]), "Idle");
        }

        states.Add(new(Cheer, Idle(Cheer, art, ["sing-2"], spring * 1.5f, 0), SpeedParameter: "IdleSpeed"));
        states.Add(new(Beaten, Sink(art + "/miss")));
        transitions.Add(new(Beaten, "Idle", "Idle"));
        states.Add(new("hey", Hey(art, spring)));
        transitions.Add(new("hey", "Idle", null));

        // The jump of a beaten singer when the player sings the lost song again.
        parameters.Add(new(GameOverController.Confirm, ParameterKind.Trigger));
        transitions.Add(new(Beaten, "hey", GameOverController.Confirm));
        return new() { Name = id, Parameters = parameters, States = states, Transitions = transitions };

        void Add(string trigger, Clip clip, string next)
        {
            parameters.Add(new(trigger, ParameterKind.Trigger));
            states.Add(new(trigger, clip));
            transitions.Add(new(null, trigger, trigger));
            transitions.Add(new(trigger, next, null));
        }
    }

    private static Clip Idle(string name, string art, IReadOnlyList<string> frames, float spring, float lean)
    {
        float step = IdleSeconds / frames.Count;
        return new()
        {
            Name = name,
            Seconds = IdleSeconds,
            Loop = true,
            Tracks =
            [
                Sprites([.. frames.Select((f, i) => (i * step, $"{art}/{f}"))]),
                Keys(Animated.X, (0, 0)),
                Keys(Animated.Y, (0, 0)),
                Keys(Animated.Angle, (0, 0), (IdleSeconds / 2, lean), (IdleSeconds, 0)),
                Keys(Animated.ScaleX, (0, 1 + (0.04f * spring)), (0.14f, 1 - (0.018f * spring)), (0.32f, 1), (IdleSeconds, 1 + (0.04f * spring))),
                Keys(Animated.ScaleY, (0, 1 - (0.06f * spring)), (0.14f, 1 + (0.03f * spring)), (0.32f, 1), (IdleSeconds, 1 - (0.06f * spring))),
            ],
        };
    }

    private static Clip Snap(string name, string sprite, Vector2 lean, float seconds, float spring) => new()
    {
        Name = name,
        Seconds = seconds,
        Tracks =
        [
            Sprites((0, sprite)),
            Keys(Animated.X, (0, lean.X * 1.6f), (SnapSeconds, lean.X)),
            Keys(Animated.Y, (0, lean.Y * 1.6f), (SnapSeconds, lean.Y)),
            Keys(Animated.Angle, (0, 0)),
            Keys(Animated.ScaleX, (0, 1 + (0.13f * spring)), (0.045f, 1 - (0.05f * spring)), (SnapSeconds, 1)),
            Keys(Animated.ScaleY, (0, 1 - (0.15f * spring)), (0.045f, 1 + (0.07f * spring)), (SnapSeconds, 1)),
        ],
    };

    private static Clip Tremble(string name, string sprite, Vector2 lean)
    {
        const int Swings = 8;
        const float Reach = 0.022f;
        var shake = Enumerable.Range(0, Swings + 1).Select(i => (i * TrembleSeconds / Swings, lean.X + (i % 2 == 0 ? -Reach : Reach)));
        var breath = Enumerable.Range(0, Swings + 1).Select(i => (i * TrembleSeconds / Swings, i % 2 == 0 ? 1.012f : 1.03f));
        return new()
        {
            Name = name,
            Seconds = TrembleSeconds,
            Loop = true,
            Tracks =
            [
                Sprites((0, sprite)),
                Keys(Animated.X, [.. shake]),
                Keys(Animated.Y, (0, lean.Y)),
                Keys(Animated.Angle, (0, 0)),
                Keys(Animated.ScaleX, (0, 1)),
                Keys(Animated.ScaleY, [.. breath]),
            ],
        };
    }

    private static Clip LetGo(string name, string sprite, Vector2 lean, float spring) => new()
    {
        Name = name,
        Seconds = 0.22f,
        Tracks =
        [
            Sprites((0, sprite)),
            Keys(Animated.X, (0, lean.X), (0.2f, lean.X / 2)),
            Keys(Animated.Y, (0, lean.Y), (0.2f, 0)),
            Keys(Animated.ScaleX, (0, 1 - (0.04f * spring)), (0.1f, 1 + (0.02f * spring)), (0.2f, 1)),
            Keys(Animated.ScaleY, (0, 1 + (0.07f * spring)), (0.1f, 1 - (0.02f * spring)), (0.2f, 1)),
        ],
    };

    private static Clip Miss(string name, string sprite, Vector2 lean) => new()
    {
        Name = name,
        Seconds = 0.45f,
        Tracks =
        [
            Sprites((0, sprite)),
            Keys(Animated.X, (0, lean.X), (0.05f, -0.06f), (0.11f, 0.05f), (0.17f, -0.03f), (0.24f, 0)),
            Keys(Animated.Y, (0, 0)),
            Keys(Animated.Angle, (0, 0)),
            Keys(Animated.ScaleX, (0, 1.08f), (SnapSeconds, 1)),
            Keys(Animated.ScaleY, (0, 0.86f), (SnapSeconds, 1)),
        ],
    };

    // Stumbles, sinks together and breathes heavily.
    private static Clip Sink(string sprite) => new()
    {
        Name = Beaten,
        Seconds = 1.6f,
        Loop = true,
        Tracks =
        [
            Sprites((0, sprite)),
            Keys(Animated.X, (0, 0)),
            Keys(Animated.Y, (0, 0)),
            Keys(Animated.Angle, (0, 0)),
            Keys(Animated.ScaleX, (0, 1.07f), (0.8f, 1.02f), (1.6f, 1.07f)),
            Keys(Animated.ScaleY, (0, 0.86f), (0.8f, 0.93f), (1.6f, 0.86f)),
        ],
    };

    // A jump for joy; stages call it by its name.
    private static Clip Hey(string art, float spring) => new()
    {
        Name = "hey",
        Seconds = 0.7f,
        Tracks =
        [
            Sprites((0, art + "/idle"), (0.1f, art + "/sing-2")),
            Keys(Animated.X, (0, 0)),
            Keys(Animated.Y, (0, 0), (0.1f, 0), (0.28f, 0.45f * spring), (0.46f, 0)),
            Keys(Animated.Angle, (0, 0)),
            Keys(Animated.ScaleX, (0, 1.1f), (0.12f, 0.94f), (0.46f, 1.1f), (0.56f, 1)),
            Keys(Animated.ScaleY, (0, 0.84f), (0.12f, 1.1f), (0.46f, 0.86f), (0.56f, 1)),
        ],
    };

    private static ClipTrack Keys(Animated property, params (float Seconds, float Value)[] keys) =>
        new(Pose, property, [.. keys.Select(k => new ClipKey(k.Seconds, k.Value, Ease.InOutSine))]);

    private static ClipTrack Sprites(params (float Seconds, string Sprite)[] keys) =>
        new(Pose, Animated.Sprite, [.. keys.Select(k => new ClipKey(k.Seconds, 0, Ease.Linear, k.Sprite))]);
}
