namespace Bopster;

/// <summary>A tab with an active and an inactive look. Under a <see cref="TabController"/> only one of them is on; alone it is a switch.</summary>
public class TabHeader : Component
{
    public bool active;

    /// <summary>Shown while the tab is on.</summary>
    public SceneObject[] listObjActive = [];

    /// <summary>Shown while the tab is off.</summary>
    public SceneObject? objInActive;

    public Text? text;
    public TabController? controller;

    /// <summary>Switches the tab on or off and paints it so. Switching one on puts out the others of its group.</summary>
    public void setActive(bool active)
    {
        if (active && !this.active)
        {
            controller.Live()?.DisableAllTab();
        }

        this.active = active;
        foreach (var o in listObjActive)
        {
            o.SetActive(active);
        }

        objInActive?.SetActive(!active);
        text?.Color = active ? GameSettings.MAIN_COLOR : Color.White;
    }

    protected override void Start() => controller = Object.GetInParent<TabController>();
}

/// <summary>Makes the tabs below it behave as one group. The keys come in at the one that is on.</summary>
public class TabController : KeyRow
{
    public TabHeader[] tabHeaders = [];

    public override Control? Entrance => Array.Find(tabHeaders, static tab => tab.active)?.Object.Get<Control>();

    public void DisableAllTab()
    {
        foreach (var tab in tabHeaders)
        {
            tab.setActive(false);
        }
    }

    protected override void Start() => tabHeaders = [.. Object.GetAllInChildren<TabHeader>()];
}
