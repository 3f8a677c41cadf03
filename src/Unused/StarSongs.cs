namespace Bopster;

/// <summary>A song of the star list. Its name stands for it, also where its stars are kept.</summary>
public sealed class SongSkyrail(string name)
{
    public string name = name;
    public AudioClip? song;

    /// <summary>Beats a minute.</summary>
    public int BPM;
    public int stars;

    public void LoadStars() => stars = Prefs.GetInt(name + "Stars");
}

/// <summary>One song of the star list with its three stars.</summary>
public sealed class SongHolder : Component
{
    public SongSkyrail song = null!;
    public Text songName = null!;
    public Image[] stars = new Image[3];
    public Color activeStars = Color.White;
    public Color inactiveStars = Color.Black;

    public void SetSong(SongSkyrail entry)
    {
        song = entry;
        UpdateInfo();
    }

    public void UpdateInfo()
    {
        song.LoadStars();
        for (int i = 0; i < 3; i++)
        {
            stars[i].Color = i < song.stars ? activeStars : inactiveStars;
        }

        songName.Content = song.name;
    }
}

/// <summary>Fills the star list with every song that lies under "Songs".</summary>
public sealed class SongManager : Component
{
    /// <summary>Carries a <see cref="SongHolder"/>.</summary>
    public Template songHolderTemplate = null!;
    public SceneObject contentHolder = null!;
    public SongSkyrail[] songs = [];

    protected override void OnWake()
    {
        songs = Resources.Load<SongSkyrail[]>("Songs") ?? [];
        foreach (var song in songs)
        {
            songHolderTemplate.Create<SongHolder>(contentHolder).SetSong(song);
        }
    }
}
