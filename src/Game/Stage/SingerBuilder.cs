namespace Bopster;

/// <summary>Makes a singer's objects from its description: the singer itself, and below it the pose that is squashed and stretched.</summary>
internal static class SingerBuilder
{
    /// <summary>Above the ground of a stage and below everyone who stands on it.</summary>
    private const int ShadowOrder = 6;

    public static SceneObject Build(string id, SingerData data, Figure? figure, AnimatorController controller)
    {
        string art = "singers/" + (data.Art ?? id);
        var idle = Resources.Sprite($"{art}/{data.IdleFrames[0]}");
        SceneObject root = new(id);
        var pose = root.AddChild(SingerMoves.Pose).Add<SingerRenderer>();
        pose.Sprite = idle;
        if (figure is not null && data.Sways.Count > 0)
        {
            pose.SetFigure(figure, idle, data.Sways);
        }

        root.AddChild("shadow").AddSprite("stages/props/shadow", ShadowOrder);
        var animator = root.Add<Animator>(a => a.Controller = controller);
        root.Add<Character>(c =>
        {
            c.animator = animator;
            c.spriteRenderer = pose;
            c.idleClip = controller.States[0].Clip;
            c.singLongClip = [.. controller.States.Where(s => s.Name.StartsWith("SingLong", StringComparison.Ordinal) && s.Clip.Loop).Select(s => s.Clip)];
            c.icon = Resources.Sprite($"{art}/icon");
            c.iconDie = Resources.Sprite($"{art}/icon-losing");
            c.offsetShowCam = data.CameraOffset;
            c.colorChangeWhenMiss = data.MissColor;
            c.isBoyfriendPrefab = data.LooksLeft;
            c.characterSelectionScale = data.Scale;
            c.tag = id;
            c.tags = [.. data.Tags];
            c.isCustomHealthBarColor = data.HealthColor is not null;
            c.healthBarColor = data.HealthColor ?? Color.White;
        });
        return root;
    }
}
