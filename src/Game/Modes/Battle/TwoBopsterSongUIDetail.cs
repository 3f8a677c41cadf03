namespace Bopster;

/// <summary>
/// A playing card with two heads: the lower one is sung by the first player, the upper one, upside down, by the second. Whoever is
/// chosen for the first player changes places with the other. The choice holds until the game is closed.
/// </summary>
public sealed partial class TwoBopsterSongUIDetail : Component
{
    private const string Icon = "/icon";
    private const string Whole = "/idle";

    /// <summary>Seconds in which the heads duck, and come up again.</summary>
    private const float DuckSeconds = 0.15f;
    private const float RiseSeconds = 0.25f;
    private const float Depth = 330;

    /// <summary>The middle of a head's upper edge in its half of the card, and how large and high a singer is at most.</summary>
    private static readonly Vector2 HeadPlace = new(24, -12);
    private const float Largest = 1.52f;
    private const float Highest = 365;

    private static readonly PerRun<TwoBopsterSongUIDetail?> Current = new(static () => null);

    public SceneObject container = null!;

    /// <summary>The singers of the first and of the second player.</summary>
    public Image character1 = null!;
    public Image character2 = null!;
    public Text songName = null!;

    /// <summary>The row that has asked.</summary>
    public SongUI? currentSongUI;

    /// <summary>The one of the list that is open.</summary>
    public static TwoBopsterSongUIDetail? ins => Current.Value;

    private static bool IsFirstChosen => LevelController.ins!.isSelectPlayer1;

    public void Show(SongUI row)
    {
        currentSongUI = row;
        songName.Content = row.song!.songName;
        foreach (var head in (Image[])[character1, character2])
        {
            Tween.Stop(head.Object);
            head.Transform.Parent!.LocalY = 0;
        }

        ShowSides();
        container.SetActive(true);
    }

    public void ChangePlaces() => Select(!IsFirstChosen);

    public void PlaySong() => ((TwoBopsterSongUI)currentSongUI!).StartPlaySong();

    public void Hide() => container.SetActive(false);

    protected override void OnWake() => Current.Value = this;

    private void Select(bool isFirst)
    {
        if (isFirst == IsFirstChosen)
        {
            return;
        }

        LevelController.ins!.isSelectPlayer1 = isFirst;
        foreach (var head in (Image[])[character1, character2])
        {
            var place = head.Transform.Parent!;
            Tween.Stop(head.Object);
            place.MoveLocalYTo(-Depth, DuckSeconds).On(head.Object).Then(() =>
            {
                ShowSides();
                place.MoveLocalYTo(0, RiseSeconds).On(head.Object).With(Ease.OutBack);
            });
        }
    }

    // With the row's own swap the singers have changed sides already.
    private void ShowSides()
    {
        var song = currentSongUI!.song!;
        bool isSwapped = currentSongUI.swapCharacterSelect is { isSwapCharacter: true };
        var (first, second) = IsFirstChosen ^ isSwapped ? (song.myCharacterIcon, song.opCharacterIcon) : (song.opCharacterIcon, song.myCharacterIcon);
        ShowHead(character1, first);
        ShowHead(character2, second);
    }

    // The whole singer stands beside the icon; a song from elsewhere may bring the icon alone.
    private static void ShowHead(Image image, Sprite? icon)
    {
        image.Sprite = icon is null ? null : Resources.Load<Sprite>(icon.Name.Replace(Icon, Whole, StringComparison.Ordinal)) ?? icon;
        image.Enabled = image.Sprite is not null;
        if (image.Sprite is { } sprite)
        {
            Vector2 top = new(sprite.Trim.X + (sprite.TrimmedSize.X / 2), -sprite.Trim.Y);
            float scale = Math.Min(Largest, Highest / sprite.TrimmedSize.Y);
            image.Rect.Place(Anchor.Center, HeadPlace - (top * scale), sprite.Size * scale, Anchor.TopLeft);
        }
    }
}
