namespace Bopster;

/// <summary>Makes a stage's own picture for the screen after a loss. It waits on the stage, hidden, until it is needed.</summary>
internal static class StageEnding
{
    /// <summary>Above everything on the stage, below the buttons.</summary>
    private const int PictureOrder = 30;
    private const int WordsOrder = 31;

    /// <summary>World units from the middle of the window, and in a wide one from the middle of the picture.</summary>
    private const float Height = 0.7f;
    private const float WordsHeight = 3.05f;
    private const float WideX = -3.4f;

    public static Animator? Build(AfterLossData data)
    {
        if (Resources.Load<VideoClip>(data.Film) is not { Shots: [var waits, var sings] } || Resources.Load<Figure>(waits.Figure) is not { } figure)
        {
            Log.Error($"The film \"{data.Film}\" has not the two shots of a picture after a loss.");
            return null;
        }

        const string Waits = "waits", Sings = "sings";
        var root = figure.Build(static _ => PictureOrder);
        root.Add<WindowPose>(pose => (pose.UprightPosition, pose.WidePosition) = (new(0, Height), new(WideX, 0)));
        Ui.Text(root.AddCanvas("words", new(0, WordsHeight), WordsOrder), data.Words, 78, Palette.Paper).Outlined(9).Heavy();
        AnimatorState[] states = [new(Waits, waits.Clip.ToClip(Waits)), new(Sings, sings.Clip.ToClip(Sings))];
        var light = root.Add<SoftLight>();
        Array.ForEach(states, state => light.Watch(state.Clip));
        root.SetActive(false);
        return root.Add<Animator>(a => a.Controller = new()
        {
            Name = data.Film,
            Parameters = [new(GameOverController.Confirm, ParameterKind.Trigger)],
            States = states,
            Transitions = [new(null, Sings, GameOverController.Confirm)],
        });
    }
}
