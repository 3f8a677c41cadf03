namespace Bopster;

/// <summary>The scene in which the player chooses a singer and a tune.</summary>
/// <remarks>It starts after the list, which it fills.</remarks>
[RunOrder(10)]
public sealed class SelectCharacterController : SceneController
{
    /// <summary>Everything that can be pressed.</summary>
    public SceneObject[] pages = [];

    public void OnBackButtonClick()
    {
        if (isLoading)
        {
            return;
        }

        // The songs of another mode are listed from now on, and a singer who is opened meanwhile would look for tunes among them.
        Array.ForEach(pages, static page => page.Group().IsTouchable = false);
        LevelController.ins!.QuitEventMode();
        LoadScene(SCENE_MODE_SELECT);
    }

    protected override void Start()
    {
        base.Start();
        LevelController.ins!.SetGameMode(GameMode.CharacterTest);
        SceneLoading.Instance.EndLoading();
        ListCharacterController.ins!.LoadListCharacter();
    }
}
