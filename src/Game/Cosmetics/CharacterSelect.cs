using System.Collections;
using System.Globalization;

namespace Bopster;

/// <summary>
/// The picker of one kind of look: shows every item of the kind, a living preview of one, and unlocks it or puts it in
/// use. What is unlocked and in use is kept under keys that begin with the kind's prefix.
/// </summary>
public partial class CharacterSelect : Component
{
    private const int PreviewBpm = 100;
    private const int SingerOrder = 1000;
    private const int PreviewOrderStep = 150;

    /// <summary>A preview pops up from this share of its size.</summary>
    private const float FirstScale = 0.85f;
    private const float PopSeconds = 0.25f;

    /// <summary>The kind's prefix, one of <see cref="LookKeys"/>.</summary>
    public string selectId = "";

    public string templateFolder = "chars";
    public bool isResetPosition = true;
    public bool isLoadAsync = true;
    public float customScale = 1;

    /// <summary>Open from the start. The first one is in use as long as the player chose nothing.</summary>
    public List<string> listSpriteDefault = [];

    public SceneObject? tParentIcon;
    public SceneObject? tCharacterShow;
    public SceneObject? gButtonUse;
    public SceneObject? gButtonUnlockAds;
    public SceneObject? gButtonUnlockCoin;
    public Text? tCoinNumber;
    public Text? tName;
    public Text? tDescription;
    public ScrollView? scrollRect;
    public TabHeader? tabCharacter;
    public SceneObject[] listDisable = [];
    public Button? nextButton;
    public CharacterSelectCell? currentCell;

    private bool isInitialized;
    private Action? onNext;
    private Routine? previewRoutine;
    private CharacterSelectCell? previewed;

    /// <summary>Raised when another item of the kind is put in use.</summary>
    public event Action? onCharacterChange;

    /// <summary>What is chosen here, in the names of preferences and statistics.</summary>
    protected virtual string Kind => "Character";

    private string InUseKey => LookKeys.InUse(selectId, Kind);

    public void Open()
    {
        tabCharacter?.setActive(true);
        Object.SetActive(true);
        if (!isInitialized)
        {
            Init();
        }

        foreach (var o in listDisable)
        {
            o.SetActive(false);
        }
    }

    /// <summary>Opens the picker with a button that goes on to something else.</summary>
    public void Open(Action? onNext)
    {
        this.onNext = onNext ?? this.onNext;
        nextButton?.Object.SetActive(true);
        Open();
    }

    public void Close()
    {
        Object.SetActive(false);
        AdsManager.ins?.ShowAdsAndLoading(false, null, null);
        foreach (var o in listDisable)
        {
            o.SetActive(true);
        }
    }

    public virtual void OnCellClick(CharacterSelectCell cell)
    {
        foreach (var shown in tCharacterShow?.Children ?? [])
        {
            shown.Destroy();
        }

        previewRoutine?.Stop();
        previewed = cell;
        previewRoutine = StartRoutine(OnCellClickCor(cell));
    }

    public void OnSelectLastCell()
    {
        if (currentCell is { } cell)
        {
            OnCellClick(cell);
            UseCell(cell);
        }
    }

    /// <summary>Previews what is in use, whatever was looked at before. A choice that has no cell previews nothing.</summary>
    public void SelectInUse()
    {
        if (tParentIcon?.GetAllInChildren<CharacterSelectCell>().Find(static c => c.isInUse) is { } cell)
        {
            OnCellClick(cell);
            UseCell(cell);
        }
    }

    public void OnPreviewUse()
    {
        if (currentCell is { } cell)
        {
            UseCell(cell);
            Welcome(cell);
            Analytics.Design($"Game:{selectId}{Kind}Select:" + cell.characterModel, 1);
        }
    }

    public void OnPreviewUnlockWithAds()
    {
        if (currentCell is not { } cell)
        {
            return;
        }

        if (cell.eventId.Length > 0)
        {
            // The event itself hands out this item.
            if (SceneController.ins is not null)
            {
                SceneController.ins.LoadScene(cell.eventId);
            }
            else
            {
                Log.Error("NOT FOUND SceneController in scene");
            }

            return;
        }

        // Another cell may be current when the card has ended; the reward is for this one.
        AdsManager.ins?.ShowRewardedAd(
            () =>
            {
                Unlock(cell);
                Welcome(cell);
                AlphaLoading.EndIfShown(0.5f);
            },
            Notices.TellNoAds,
            null,
            true,
            gift: cell.characterName);
    }

    public void UpdateState()
    {
        for (int i = 0; i < (tParentIcon?.Children.Count ?? 0); i++)
        {
            var child = tParentIcon!.Children[i];
            if (child.ActiveSelf && child.Get<CharacterSelectCell>() is { } cell)
            {
                UpdateStateCell(cell);
            }
        }
    }

    public void UpdateStateCell(CharacterSelectCell cell)
    {
        bool isUnlocked = Prefs.GetInt(UnlockKey(cell.characterModel)) != 0;
        string? first = tParentIcon is { Children: [var firstChild, ..] } ? firstChild.Get<CharacterSelectCell>()?.characterModel : null;
        bool isInUse = Prefs.GetText(InUseKey, first) == cell.characterModel;
        bool isSelected = currentCell is not null && currentCell.characterModel == cell.characterModel;
        cell.UpdateStatus(!isUnlocked, isSelected, isInUse);
        if (isInUse)
        {
            currentCell ??= cell;
        }
    }

    protected virtual void Init()
    {
        isInitialized = true;
        foreach (string id in listSpriteDefault)
        {
            Prefs.SetInt(UnlockKey(id), 1);
        }

        UpdateState();
        OnSelectLastCell();
        if (scrollRect is { } view)
        {
            Tween.To(() => view.Position, v => view.Position = v, 0, 1).On(view);
        }
    }

    protected virtual IEnumerator OnCellClickCor(CharacterSelectCell cell)
    {
        Template? template;
        string path = templateFolder + "/" + cell.characterModel;
        if (isLoadAsync)
        {
            var load = Resources.LoadAside<Template>(path);
            yield return load;
            template = load.Result;
        }
        else
        {
            template = Resources.Load<Template>(path);
        }

        if (!ShowPreview(template))
        {
            yield break;
        }

        MakeCurrent(cell);
    }

    /// <summary>Puts a copy of an item into the preview. False with an error line when there is no such item.</summary>
    protected bool ShowPreview(Template? template)
    {
        if (template is null || tCharacterShow is null)
        {
            Log.Error("Character selection khong ton tai trong Resources/" + templateFolder
                + ". Kiem tra lai id cua nhan vat trong CharacterSelectCell->characterModel");
            return false;
        }

        var shown = template.Create(tCharacterShow);
        if (shown.Get<Character>() is { } singer)
        {
            AddBeatTick(shown);
            shown.Transform.LocalScale = new(singer.characterSelectionScale);
            if (shown.GetInChildren<SpriteRenderer>() is { } first)
            {
                first.SortingOrder = SingerOrder;
            }
        }

        if (shown.Get<MapData>() is { } stage)
        {
            if (shown.Get<AllModLoader>() is { } medley)
            {
                // No song goes on here that would change the stage: it is shown as the song begins.
                var first = medley.GetCurrentMap().map!;
                first.SetActive(true);
                stage = first.Get<MapData>()!;
                medley.DestroyComponent();
            }

            stage.myPlayer.Live()?.Object.SetActive(false);
            stage.girlFriendPlayer.Live()?.Object.SetActive(false);
            stage.opPlayer.Live()?.Object.SetActive(false);
            shown.GetAllInChildren<WindowPose>().ForEach(static pose => pose.KeepUpright());
            RaiseOrder(shown);
        }

        if (shown.Get<NoteThemeData>() is not null)
        {
            RaiseOrder(shown);
        }

        if (isResetPosition)
        {
            shown.Transform.LocalPosition = Vector3.Zero;
        }

        shown.Transform.LocalAngles = Vector3.Zero;
        var rest = shown.Transform.LocalScale * customScale;
        shown.Transform.LocalScale = rest * FirstScale;
        shown.Transform.ScaleTo(rest, PopSeconds).With(Ease.OutBack);
        return true;
    }

    /// <summary>Makes a cell the one that the buttons act on, and shows what can be done with it.</summary>
    protected void MakeCurrent(CharacterSelectCell cell)
    {
        currentCell = cell;
        UpdateState();
        bool isOfEvent = cell.eventId.Length > 0;
        ShowButtons(cell);
        if (gButtonUnlockAds is not null)
        {
            if (gButtonUnlockAds.GetInChildren<Text>(hidden: true) is { } label)
            {
                label.Content = isOfEvent ? "EVENT" : Notices.ShowCard;

                // Beside the picture of a card.
                label.Stretch(isOfEvent ? 12 : 66, 8, 12, 4);
            }

            gButtonUnlockAds.Find("InUse")?.SetActive(!isOfEvent);
        }

        tCoinNumber?.Content = cell.coin.ToString(CultureInfo.InvariantCulture);
        tName?.Content = cell.characterName;
        tDescription?.Content = cell.characterDescription;
    }

    /// <summary>Lets a previewed item move to a beat.</summary>
    protected void AddBeatTick(SceneObject shown) => shown.Add<BPMTick>(tick =>
    {
        tick.bpm = PreviewBpm;
        tick.listTick = [shown];
    });

    protected override void OnEnable()
    {
        if (!isInitialized)
        {
            Init();
        }
        else if (previewed is { } cell && previewRoutine is { WasStopped: true })
        {
            // The panel was closed while the preview was loading.
            OnCellClick(cell);
        }
    }

    protected override void Start() => nextButton?.Added.Add(GoOn);

    private static void RaiseOrder(SceneObject shown)
    {
        foreach (var renderer in shown.GetAllInChildren<SpriteRenderer>())
        {
            renderer.SortingOrder += PreviewOrderStep;
        }
    }

    // Going on also chooses the look that is shown, without a press on its own button.
    private void GoOn()
    {
        if (currentCell is { } cell)
        {
            UseCell(cell);
        }

        onNext?.Invoke();
    }

    private string UnlockKey(string id) => LookKeys.Unlocked(selectId, id, Kind);

    private void ShowButtons(CharacterSelectCell cell)
    {
        gButtonUnlockAds?.SetActive(cell.isLock && cell.coin < 1);
        gButtonUnlockCoin?.SetActive(cell.isLock && cell.coin > 0 && cell.eventId.Length == 0);
        gButtonUse?.SetActive(!cell.isLock && !cell.isInUse);

        // Going on chooses the look that is shown, which a locked one can't be.
        nextButton?.IsInteractable = !cell.isLock;
    }

    private void Unlock(CharacterSelectCell cell)
    {
        Prefs.SetInt(UnlockKey(cell.characterModel), 1);
        UpdateStateCell(cell);
        UseCell(cell);
        Analytics.Design($"Game:{selectId}{Kind}Unlock:" + cell.characterModel, 1);
    }

    // Who was chosen jumps for joy.
    private void Welcome(CharacterSelectCell cell)
    {
        if (cell == currentCell)
        {
            AudioManager2.Instance.PlaySFX("star");
            tCharacterShow?.GetInChildren<Character>()?.PlayAnimationByName("hey");
        }
    }

    private void UseCell(CharacterSelectCell cell)
    {
        if (Prefs.GetInt(UnlockKey(cell.characterModel)) == 0)
        {
            return;
        }

        string? old = Prefs.GetText(InUseKey, listSpriteDefault.FirstOrDefault());
        Prefs.SetText(InUseKey, cell.characterModel);
        if (old != cell.characterModel)
        {
            onCharacterChange?.Invoke();
        }

        UpdateState();
        if (currentCell == cell)
        {
            ShowButtons(cell);
        }
    }
}
