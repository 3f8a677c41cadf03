namespace Bopster;

/// <summary>Stands in a scene that could not be built, and leads to the title.</summary>
internal sealed class WayOut : Component
{
    protected override void Start()
    {
        SceneLoading.Instance.EndLoading();
        AlphaLoading.EndIfShown(fadeTime: 0);
        Notices.TellLoadFailure(static () => World.Current.Scenes.Load(SceneController.SCENE_HOME));
    }
}
