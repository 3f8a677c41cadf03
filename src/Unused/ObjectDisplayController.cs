namespace Bopster;

/// <summary>Switches a panel together with what belongs to it and what has to make room for it.</summary>
public sealed class ObjectDisplayController : Component
{
    public List<SceneObject> listObjectsEnable = [];
    public List<SceneObject> listObjectsDisable = [];

    public void Show() => Switch(true);

    public void Hide() => Switch(false);

    private void Switch(bool isShown)
    {
        Object.SetActive(isShown);
        listObjectsEnable.ForEach(o => o.SetActive(isShown));
        listObjectsDisable.ForEach(o => o.SetActive(!isShown));
    }
}
