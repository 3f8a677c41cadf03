namespace Bopster;

/// <summary>
/// Remembers how a stage looks before the first note, so that the song can be sung again on it: by its end the sun has set, the
/// lights are out, and other singers stand there.
/// </summary>
internal sealed class StageMemory
{
    private readonly MapData stage;
    private readonly (Character? Player, Character? Opponent, Character? Companion) singers;
    private readonly List<Part> parts = [];

    public StageMemory(MapData stage)
    {
        this.stage = stage;
        singers = (stage.myPlayer, stage.opPlayer, stage.girlFriendPlayer);
        foreach (var child in stage.Object.Children)
        {
            Remember(child);
        }
    }

    public void Restore()
    {
        stage.Object.GetAllInChildren<ClipPlayer>(hidden: true).ForEach(static clip => clip.Stop());
        parts.ForEach(static part => part.Restore());
        (stage.myPlayer, stage.opPlayer, stage.girlFriendPlayer) = singers;
        PlayerHealth2.ins?.RecoverFull();
    }

    private void Remember(SceneObject part)
    {
        parts.Add(new(part));
        foreach (var child in part.Children)
        {
            Remember(child);
        }
    }

    private sealed class Part(SceneObject part)
    {
        private readonly bool isActive = part.ActiveSelf;
        private readonly (Vector3 Position, Vector3 Angles, Vector3 Scale) pose = (part.Transform.LocalPosition, part.Transform.LocalAngles, part.Transform.LocalScale);
        private readonly AnimatorController? moves = part.Get<Animator>()?.Controller;
        private readonly (IColored Coloured, Color Color)[] colours = [.. part.Components.OfType<IColored>().Select(static c => (c, c.Color))];

        public void Restore()
        {
            if (!part.IsAlive())
            {
                return;
            }

            Tween.Stop(part);
            foreach (var component in part.Components)
            {
                Tween.Stop(component);
            }

            part.SetActive(isActive);

            // So a held note ends as well, of which the stage has heard no end.
            part.Get<Animator>()?.Controller = moves;
            foreach (var (coloured, color) in colours)
            {
                coloured.Color = color;
            }

            // The window may have another shape by now.
            if (part.Get<WindowPose>() is null)
            {
                (part.Transform.LocalPosition, part.Transform.LocalAngles, part.Transform.LocalScale) = pose;
                part.Get<ParallaxBackground>()?.Reset();
            }
        }
    }
}
