using System.Collections;

namespace Bopster;

/// <summary>
/// The picker of the next song's stage. A stage is large, so choosing one shows its singer first; the stage itself is
/// loaded when the player asks to see it.
/// </summary>
public sealed class MapSelect : CharacterSelect
{
    public SceneObject? previewContainer;
    public Image? iconChar;
    public Text? textInfo;
    public SceneObject? buttonPreview;

    private Routine? mapPreviewRoutine;

    public override void OnCellClick(CharacterSelectCell cell)
    {
        mapPreviewRoutine?.Stop();
        mapPreviewRoutine = null;
        base.OnCellClick(cell);
    }

    /// <summary>Shows the chosen stage, once for each choice.</summary>
    public void PreviewMap()
    {
        if (mapPreviewRoutine is null && currentCell is { } cell)
        {
            mapPreviewRoutine = StartRoutine(LoadMap(cell));
        }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (mapPreviewRoutine is { WasStopped: true })
        {
            // The panel was closed while the stage was loading.
            mapPreviewRoutine = null;
            PreviewMap();
        }
    }

    protected override IEnumerator OnCellClickCor(CharacterSelectCell cell)
    {
        MakeCurrent(cell);
        textInfo?.Content = cell.Object.GetInChildren<Text>(hidden: true)?.Content ?? "";
        if (cell.characterModel == SingerIds.DefaultStage)
        {
            PreviewMap();
            yield break;
        }

        ShowThumbnail(true);
        if (iconChar is not null)
        {
            iconChar.Sprite = cell.image?.Sprite;
            iconChar.Object.SetActive(iconChar.Sprite is not null);
            ImageUtils.FitHeightToSprite(iconChar);
        }
    }

    private void ShowThumbnail(bool isShown)
    {
        previewContainer?.SetActive(isShown);
        buttonPreview?.SetActive(isShown);
    }

    private IEnumerator LoadMap(CharacterSelectCell cell)
    {
        var load = Resources.LoadAside<Template>(templateFolder + "/" + cell.characterModel);
        yield return load;
        if (ShowPreview(load.Result))
        {
            // Some skies are larger than the frame that the stage hangs in.
            tCharacterShow!.GetAllInChildren<Renderer>(hidden: true).ForEach(static r => r.Mask = MaskUse.Inside);
            ShowThumbnail(false);
        }
    }
}

/// <summary>Fills the stage picker from the song catalogue: first "every song its own", then each stage that can be borrowed.</summary>
public sealed class MapSelectListLoad : Component
{
    public CharacterSelect? BGSelect;
    public Template? cellTemplate;

    /// <summary>What the first cell shows, for which no singer can stand.</summary>
    public Sprite? defaultIcon;

    private int nextSong = -1;
    private bool isFilled;

    // A closed panel ends its routines; the fill goes on where it stopped.
    protected override void OnEnable()
    {
        if (!isFilled)
        {
            StartRoutine(LoadMapList());
        }
    }

    private IEnumerator LoadMapList()
    {
        if (nextSong < 0)
        {
            AddMapCell(new Song { id = SingerIds.DefaultStage, singer = "As the song goes", opCharacterIcon = defaultIcon });
            nextSong = 0;
        }

        var catalogue = LevelController.ins!.songData.listSong;
        while (nextSong < catalogue.Count)
        {
            var song = catalogue[nextSong++];
            if (song is { isSelectBackground: true, isIncludeInBuild: true })
            {
                AddMapCell(song);
            }

            yield return Wait.FixedStep;
        }

        isFilled = true;
        BGSelect?.SelectInUse();
    }

    private void AddMapCell(Song song)
    {
        var cell = cellTemplate!.Create<CharacterSelectCell>(Object);
        if (cell.Object.GetInChildren<Text>(hidden: true) is { } label)
        {
            label.Content = song.songName.Length == 0 ? song.singer : song.singer + "\n" + song.songName;
        }

        (cell.characterModel, cell.characterName) = (song.id, song.songName);
        cell.BGSelect = BGSelect;
        BGSelect?.UpdateStateCell(cell);
        if (cell.image is null)
        {
            return;
        }

        cell.image.Sprite = song.opCharacterIcon;
        cell.image.Object.SetActive(song.opCharacterIcon is not null);
        ImageUtils.FitHeightToSprite(cell.image);
    }
}
