using System.Globalization;

namespace Bopster;

/// <summary>
/// What the animations of a stage can do to the play at a moment of their own: a clip names one of these operations and
/// gives it one value. It keeps nothing; without a play most of them do nothing. Lanes and note mappings are no files that a
/// clip could name, so only code changes those.
/// </summary>
public sealed partial class AnimationTool : Component, IClipHooks
{
    private static GameController? Game => GameController.THIS;

    private static MapData? Map => Game?.mapData.Live();

    private static bool IsSwapped => LevelController.ins?.isSwapCharacter ?? false;

    private static Character? OwnCharacter => IsSwapped ? Map?.opPlayer : Map?.myPlayer;

    private static Character? OppositeCharacter => IsSwapped ? Map?.myPlayer : Map?.opPlayer;

    /// <summary>Reads the sounds that a clip plays, which would hold up a frame later.</summary>
    internal static void Prepare(Clip clip)
    {
        foreach (var e in clip.Events)
        {
            if (e is { Hook: nameof(PlaySound), Argument: string path })
            {
                Resources.Load<AudioClip>(path);
            }
        }
    }

    /// <summary>Assets are named by the path under which the game loads them, objects by their name or path on the stage.</summary>
    public bool Call(string hook, object? argument)
    {
        string text = argument as string ?? "";
        float number = argument is int or float ? Convert.ToSingle(argument, CultureInfo.InvariantCulture) : 0;
        Action? operation = (hook, argument) switch
        {
            (nameof(ChangeMyPlayer), string) => () => ChangeMyPlayer(Resources.Load<AnimatorController>(text)),
            (nameof(ChangeOpponentPlayer), string) => () => ChangeOpponentPlayer(Resources.Load<AnimatorController>(text)),
            (nameof(ChangeGirlfriendPlayer), string) => () => ChangeGirlfriendPlayer(Resources.Load<AnimatorController>(text)),
            (nameof(ChangeMyPlayerInMap), string) => () => ChangeMyPlayerInMap(text),
            (nameof(ChangeOpPlayerInMap), string) => () => ChangeOpPlayerInMap(text),
            (nameof(ChangeMainPlayerHealth), int n) => () => ChangeMainPlayerHealth(n),
            (nameof(ChangeMainPlayerHealth), float x) => () => ChangeMainPlayerHealth(x),
            (nameof(ChangeBfHealth), int or float) => () => ChangeBfHealth(number),
            (nameof(AddGameScore), int n) => () => AddGameScore(n),
            (nameof(AddGameScore), float x) => () => AddGameScore(x),
            (nameof(SetCameraZoom), string) => () => SetCameraZoom(text),
            (nameof(SetMapZoom), string) => () => SetMapZoom(text),
            (nameof(ScreenShakePosition), string) => () => ScreenShakePosition(text),
            (nameof(ScreenShakeRotation), string) => () => ScreenShakeRotation(text),
            (nameof(ScreenShakeScale), string) => () => ScreenShakeScale(text),
            (nameof(SetPlayerHealth2), int n) => () => SetPlayerHealth2(n),
            (nameof(ChangePlayerHealth2), int n) => () => ChangePlayerHealth2(n),
            (nameof(LockFocusCharacter), _) => LockFocusCharacter,
            (nameof(UnlockFocusCharacter), _) => UnlockFocusCharacter,
            (nameof(FocusCharacter), int n) => () => FocusCharacter(n),
            (nameof(FocusSceneObject), string) => () => FocusSceneObject(FindOnStage(text)),
            (nameof(UnFocusSceneObjectIn), int or float) => () => UnFocusSceneObjectIn(number),
            (nameof(FireActionEvent), string) => () => FireActionEvent(new ActionEvent { eventId = text }),
            (nameof(PlaySound), string) => () => PlaySound(Resources.Load<AudioClip>(text)),
            (nameof(PlayBGMusic), _) => () => PlayBGMusic(text.Length > 0 ? Resources.Load<AudioClip>(text) : null),
            (nameof(ChangeListSongWeekStoryMode), string) => () => ChangeListSongWeekStoryMode(text),
            (nameof(ShowTextGameController), int n) => () => ShowTextGameController(n),
            _ => null,
        };
        operation?.Invoke();
        return operation is not null;
    }

    public void ChangeMyPlayer(AnimatorController? controller) => Reskin("Change my player", OwnCharacter, controller);

    public void ChangeOpponentPlayer(AnimatorController? controller) => Reskin("ChangeOpponentPlayer", OppositeCharacter, controller);

    public void ChangeGirlfriendPlayer(AnimatorController? controller) => Reskin("ChangeGirlfriendPlayer", Map?.girlFriendPlayer, controller);

    /// <summary>Makes a singer who already stands on the stage the player's own.</summary>
    public void ChangeMyPlayerInMap(SceneObject? singer) => Map?.ChangeMyPlayerInMap(singer);

    public void ChangeMyPlayerInMap(string path) => ChangeMyPlayerInMap(FindOnStage(path));

    public void ChangeOpPlayerInMap(SceneObject? singer) => Map?.ChangeOpPlayerInMap(singer);

    public void ChangeOpPlayerInMap(string path) => ChangeOpPlayerInMap(FindOnStage(path));

    /// <summary>Gives health when positive, takes it when negative.</summary>
    public void ChangeMainPlayerHealth(int change)
    {
        if (Game is { } game)
        {
            game.DecreaseHP(-(change < 0 ? (int)(change * game.bfDamageReceivedRatio) : change));
        }
    }

    public void ChangeMainPlayerHealth(float change)
    {
        if (Game is { } game)
        {
            game.DecreaseHP(-(change < 0 ? change * game.bfDamageReceivedRatio : change));
        }
    }

    /// <summary>The same for the side that the player sings when the sides are not swapped.</summary>
    public void ChangeBfHealth(float change)
    {
        if (Game is not { } game)
        {
            return;
        }

        if (LevelController.ins is not null)
        {
            change = IsSwapped ? -change : change;
            change = change < 0 ? change * game.bfDamageReceivedRatio : change;
        }

        game.DecreaseHP(-change);
    }

    /// <summary>A whole number becomes the score; it is not added.</summary>
    public void AddGameScore(int score) => Game?.updateScore(score);

    public void AddGameScore(float factor)
    {
        if (Game is { } game)
        {
            game.updateScore((int)(game.score * factor));
        }
    }

    /// <param name="zoomAndSeconds">Two numbers with a colon between them.</param>
    public void SetCameraZoom(string zoomAndSeconds)
    {
        if (Numbers(zoomAndSeconds) is var (zoom, seconds))
        {
            Game?.SetCameraZoom(zoom, seconds);
        }
    }

    public void SetMapZoom(string zoomAndSeconds)
    {
        if (Numbers(zoomAndSeconds) is var (zoom, seconds))
        {
            Game?.SetMapZoom(zoom, seconds);
        }
    }

    /// <param name="stageAndCamera">Each "seconds,strength", with a colon between them.</param>
    public void ScreenShakePosition(string stageAndCamera)
    {
        if (Halves(stageAndCamera) is var (stage, camera))
        {
            Game?.ScreenShakePosition(stage, camera);
        }
    }

    public void ScreenShakeRotation(string stageAndCamera)
    {
        if (Halves(stageAndCamera) is var (stage, camera))
        {
            Game?.ScreenShakeRotation(stage, camera);
        }
    }

    public void ScreenShakeScale(string stageAndCamera)
    {
        if (Halves(stageAndCamera) is var (stage, camera))
        {
            Game?.ScreenShakeScale(stage, camera);
        }
    }

    public void SetPlayerHealth2(int health) => PlayerHealth2.ins?.SetHP(health);

    public void ChangePlayerHealth2(int change) => PlayerHealth2.ins?.Change(change);

    public void LockFocusCharacter() => Game?.LockFocusCharacter();

    public void UnlockFocusCharacter() => Game?.UnlockFocusCharacter();

    /// <param name="who">0 the companion, 1 the player's singer, anything else the other singer.</param>
    public void FocusCharacter(int who) => Game?.FocusCharacter(who switch
    {
        0 => Map?.girlFriendPlayer,
        1 => OwnCharacter,
        _ => OppositeCharacter,
    });

    public void FocusSceneObject(SceneObject? target)
    {
        if (target.IsAlive())
        {
            Game?.FocusObject(target);
        }
    }

    /// <summary>Ends the look at an object after some seconds; -1 lets it last.</summary>
    public void UnFocusSceneObjectIn(float seconds) => Game?.SetTimeCameraFocusObject(seconds);

    public void FireActionEvent(ActionEvent actionEvent) => GameActivityCenter.Instance.PushActivity(new ActionEventActivity(actionEvent));

    public void PlaySound(AudioClip? clip) => AudioManager2.Instance.PlaySFX(clip);

    public void PlayBGMusic(AudioClip? clip)
    {
        if (clip is null)
        {
            AudioManager2.Instance.StopBGM();
        }
        else
        {
            AudioManager2.Instance.PlayBGMusic(clip);
        }
    }

    public void ChangeListSongWeekStoryMode(string weekAndSongs)
    {
        if (LevelController.ins is { } level && level.IsStoryMode() && weekAndSongs.Contains(':', StringComparison.Ordinal))
        {
            level.ChangeListSongWeek(weekAndSongs);
            level.needUpdateListSong = true;
        }
    }

    /// <summary>Opens a word puzzle over the lanes, with a word for so many seconds at most. Who sings the other side has notes there.</summary>
    public void ShowTextGameController(int maxTime)
    {
        if (!IsSwapped && Game is { isTwoBopsterMode: false, defaulBoxPos.Length: > 0 })
        {
            TextGameController.ins?.Play(maxTime);
        }
    }

    private static void Reskin(string line, Character? singer, AnimatorController? controller)
    {
        if (Game is not null)
        {
            Log.Info(line);
            if (controller is not null)
            {
                singer.Live()?.ChangeAnimator(controller);
            }
        }
    }

    private static SceneObject? FindOnStage(string path) => Map?.Object.Find(path);

    private static (string First, string Second)? Halves(string text)
    {
        string[] parts = text.Split(':');
        return parts.Length > 1 ? (parts[0], parts[1]) : null;
    }

    private static (float First, float Second)? Numbers(string text) =>
        Halves(text) is var (first, second)
        && float.TryParse(first, CultureInfo.InvariantCulture, out float a)
        && float.TryParse(second, CultureInfo.InvariantCulture, out float b)
            ? (a, b)
            : null;
}
