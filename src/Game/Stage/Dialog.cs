using System.Text.Json;

namespace Bopster;

/// <summary>
/// Shows one conversation: types each line while the speaker's voice blips, goes on at a tap, and tells its caller at
/// the end. A box serves one conversation in its life.
/// </summary>
public sealed partial class Dialog : Component, IClickHandler
{
    /// <summary>How the player's own singer is called in conversations.</summary>
    internal const string Player = "bf";

    private const float SecondsPerLetter = 0.05f;
    private const float AutoRunSeconds = 1;

    /// <summary>A shorter line is a blank or a mark, and never shown.</summary>
    private const int ShortestLine = 4;

    public SceneObject? opPlayer;
    public SceneObject? myPlayer;

    /// <summary>Portraits are chosen from <see cref="listCustomPlayer"/> by the speaker's name.</summary>
    public bool isUseCustomCharacter;
    public SceneObject[] listCustomPlayer = [];
    public Text? dialogText;

    /// <summary>Names the conversation; when empty the caller of <see cref="Load(string, Action)"/> does.</summary>
    public string dialogTextId = "";

    /// <summary>Shown when the conversation that was asked for doesn't exist.</summary>
    public TextAsset? dialogTextAsset;

    /// <summary>Shows one line by chance and no more.</summary>
    public bool isRandomText;
    public AudioClip? opPlayerSound;
    public AudioClip? myPlayerSound;

    /// <summary>Goes on by itself a second after each line.</summary>
    public bool autoRun;

    public string[] lines = [];
    public int lineIndex = -1;

    private Action? onDone;
    private Tween? voiceTween;

    /// <summary>Lets a portrait show an expression, when it has one of this name.</summary>
    public static void PlayExpression(SceneObject portrait, string expression)
    {
        var animator = portrait.Get<Animator>();
        foreach (var state in animator?.Controller?.States ?? [])
        {
            if (state.Clip.Name == expression)
            {
                animator!.Play(state.Name);
            }
        }
    }

    /// <summary>
    /// Shows the conversation "maps/" + <see cref="dialogTextId"/>, or the one at the path when that is empty.
    /// </summary>
    /// <param name="onDone">Runs once: at the end, when the box is hidden by others, or at once when there is nothing to show.</param>
    public void Load(string path, Action? onDone)
    {
        this.onDone = onDone;
        var asset = Resources.Load<TextAsset>(dialogTextId.Length > 0 ? "maps/" + dialogTextId : path) ?? dialogTextAsset;
        if (asset is null)
        {
            Log.Error("Error load text assets " + path);
            Close();
            return;
        }

        lines = LinesOf(asset.Text);
        if (isRandomText && lines.Length > 0)
        {
            lines = [lines[Chance.Shared.Range(0, lines.Length)]];
        }

        if (ShowNextLine())
        {
            Object.SetActive(true);
        }
        else
        {
            Close();
        }
    }

    /// <summary>One step on: completes the line, shows the next one, or closes the box. On the last line it closes at once.</summary>
    public void Skip()
    {
        if (lineIndex < lines.Length - 1 && dialogText is not null && Tween.IsAnyRunning(dialogText))
        {
            Tween.Complete(dialogText);
        }
        else if (!ShowNextLine())
        {
            Close();
        }
    }

    public void OnClick(PointerPress press) => OnSkip();

    public void OnSkip()
    {
        Skip();
        AudioManager2.Instance.PlaySFX("clickText");
    }

    public void Close()
    {
        Object.SetActive(false);
        End();
    }

    protected override void OnDisable() => End();

    private static string[] LinesOf(string text)
    {
        if (!text.StartsWith('{'))
        {
            return text.Split('\n');
        }

        try
        {
            using var document = JsonDocument.Parse(text);
            return document.RootElement.TryGetProperty("dialogue", out var entries)
                ? [.. entries.EnumerateArray().Select(e => $":{Member(e, "portrait")}:{Member(e, "text")}:{Member(e, "expression")}")]
                : [];
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            Log.Error($"A conversation can't be read: {e.Message}");
            return [];
        }
    }

    private static string? Member(JsonElement entry, string name) =>
        entry.TryGetProperty(name, out var member) ? member.GetString() : "";

    // The part of a portrait that moves while it talks.
    private static ImageAnimate? FaceOf(SceneObject? portrait) => portrait.Live()?.GetInChildren<ImageAnimate>(hidden: true);

    private bool ShowNextLine()
    {
        while (++lineIndex < lines.Length)
        {
            if (lines[lineIndex].Length >= ShortestLine)
            {
                // A line is ":speaker:text" or ":speaker:text:expression".
                string[] fields = lines[lineIndex][1..].Split(':');
                Show(fields[0], fields.ElementAtOrDefault(1) ?? "", fields.ElementAtOrDefault(2) ?? "");
                return true;
            }
        }

        return false;
    }

    private void Show(string speaker, string text, string expression)
    {
        bool isPlayer = speaker == Player;
        ShowPortrait(speaker, isPlayer);
        if (dialogText is not null)
        {
            Type(dialogText, text, (isPlayer ? myPlayerSound : opPlayerSound) ?? Resources.Load<AudioClip>("Audio/pixelText"));
        }

        var portrait = isPlayer || isUseCustomCharacter ? myPlayer : opPlayer;
        if (portrait.IsAlive())
        {
            FaceOf(portrait)?.Play();
            PlayExpression(portrait, expression);
        }
    }

    private void ShowPortrait(string speaker, bool isPlayer)
    {
        if (!isUseCustomCharacter)
        {
            myPlayer.Live()?.SetActive(isPlayer);
            opPlayer.Live()?.SetActive(!isPlayer);
            return;
        }

        foreach (var portrait in listCustomPlayer)
        {
            bool isSpeaking = portrait.Name.Equals(speaker, StringComparison.OrdinalIgnoreCase);
            portrait.SetActive(isSpeaking);
            if (isSpeaking)
            {
                myPlayer = portrait;
            }
        }
    }

    private void Type(Text label, string text, AudioClip? voice)
    {
        label.Content = text;
        label.VisibleCharacters = 0;
        if (voice is { Seconds: > 0 })
        {
            voiceTween = Tween.Sequence()
                .Wait((float)voice.Seconds)
                .Do(() => AudioManager2.Instance.PlaySFX(voice))
                .Repeat()
                .On(label);
        }

        Tween.To(() => 0, v => label.VisibleCharacters = (int)v, text.Length, text.Length * SecondsPerLetter).On(label).Then(EndLine);
    }

    private void EndLine()
    {
        dialogText!.VisibleCharacters = null;
        voiceTween?.Stop();
        FaceOf(myPlayer)?.Stop();
        FaceOf(opPlayer)?.Stop();
        if (autoRun)
        {
            StartRoutine(DelayedCall.WaitAndRun(AutoRunSeconds, Skip));
        }
    }

    // Hiding the box ends the conversation as well, so this runs more than once; the caller hears of it once.
    private void End()
    {
        if (dialogText is not null)
        {
            Tween.Stop(dialogText);
        }

        var done = onDone;
        onDone = null;
        done?.Invoke();
    }
}
