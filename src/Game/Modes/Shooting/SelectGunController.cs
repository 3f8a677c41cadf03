namespace Bopster;

/// <summary>Shows the slingshots one at a time. For a card the player takes the one that is seen, for all songs to come.</summary>
public sealed class SelectGunController : Component
{
    private const string Taken = "You shoot with this one.";
    private const string Offered = "Watch a card to shoot with this one.";

    public GunsConfig gunsConfig = null!;

    /// <summary>Parent of the slingshots.</summary>
    public SceneObject container = null!;
    public List<SceneObject> listGuns = [];
    public SceneObject btnSelectGun = null!;
    public Text guideText = null!;
    public bool isLoaded;
    public int currentIndex;
    public int gunCount;

    /// <summary>Another one is seen: 1 for the next, -1 for the one before, 0 at first.</summary>
    public Action<int>? Turned { get; set; }

    public void Show()
    {
        Object.SetActive(true);
        if (!isLoaded)
        {
            isLoaded = true;
            LoadGuns();
        }
    }

    public void Hide() => Object.SetActive(false);

    public void NextGun() => Step(1);

    public void PrevGun() => Step(-1);

    public void SelectGun()
    {
        if (gunCount > 0)
        {
            AdsManager.ins?.ShowRewardedAd(ApplySelectedGun, null, null, true, gift: GunsConfig.Guns[currentIndex].Name);
        }
    }

    private void LoadGuns()
    {
        gunCount = gunsConfig.listGuns.Count;
        foreach (var template in gunsConfig.listGuns)
        {
            var gun = template.Build().Get<GunController>()!;
            var model = gun.gunTrans.Object;
            model.Name = gun.gunID;
            model.SetParent(container, keepWorld: false);
            model.Transform.LocalPosition = Vector3.Zero;
            model.Transform.LocalScale = Vector3.One;
            bool isCurrent = gun.gunID == PlayerStats.currentGunId;
            model.SetActive(isCurrent);
            if (isCurrent)
            {
                currentIndex = listGuns.Count;
                ShowChoice(isTaken: true);
            }

            listGuns.Add(model);
        }

        Turned?.Invoke(0);
    }

    private void Step(int step)
    {
        if (gunCount == 0)
        {
            return;
        }

        listGuns[currentIndex].SetActive(false);
        currentIndex = (currentIndex + step + gunCount) % gunCount;
        listGuns[currentIndex].SetActive(true);
        ShowChoice(listGuns[currentIndex].Name == PlayerStats.currentGunId);
        Turned?.Invoke(step);
    }

    private void ApplySelectedGun()
    {
        PlayerStats.currentGunId = listGuns[currentIndex].Name;
        PlayerStats.SetCurrentGunId(PlayerStats.currentGunId);
        ShowChoice(isTaken: true);
    }

    private void ShowChoice(bool isTaken)
    {
        btnSelectGun.SetActive(!isTaken);
        guideText.Content = isTaken ? Taken : Offered;
    }
}
