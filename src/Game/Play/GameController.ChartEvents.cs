using System.Globalization;

namespace Bopster;

/// <content>What the play does when the song reaches an event of the chart.</content>
public partial class GameController
{
    private const string DefaultStageZoom = "0.015";
    private const string DefaultCameraZoom = "0.03";

    public void HandleEvent(Zorv.NoteEventItem item)
    {
        item.onTrigger.Raise();
        string data1 = item.mappingEventData1 ?? "";
        string data2 = item.mappingEventData2 ?? "";
        switch (item.triggerType)
        {
            case Zorv.NoteEventTriggerType.Add_Camera_Zoom:
                AddCameraZoom(data1, data2);
                break;
            case Zorv.NoteEventTriggerType.Play_Animation:
                PlaySingerAnimation(data1, data2);
                break;
            case Zorv.NoteEventTriggerType.Change_Character:
                ChangeCharacter(data1, data2);
                break;
            case Zorv.NoteEventTriggerType.Lyric:
                ShowLyric(data1, data2);
                break;
            case Zorv.NoteEventTriggerType.Screen_Shake:
                var events = DataEventHandler.ins;
                ScreenShake(data1, data2, events?.isShakePostion ?? true, events?.isShakeRotation ?? false, events?.isShakeScale ?? false);
                break;
            case Zorv.NoteEventTriggerType.Change_Scroll_Speed:
                ChangeScrollSpeed(ReadNumber(data1, 1), ReadNumber(data2, 0));
                break;
        }
    }

    private void AddCameraZoom(string stageText, string cameraText)
    {
        if (!TryReadZoom(stageText, DefaultStageZoom, out float stage) || !TryReadZoom(cameraText, DefaultCameraZoom, out float camera))
        {
            Log.Warning($"The camera zoom \"{stageText}\", \"{cameraText}\" is no number.");
            return;
        }

        // The camera's zoom enlarges the stage as well; that part is taken back.
        SetMapZoom(stage - (camera / (camera + 1)), musicController.timePerBeat);
        SetCameraZoom(camera, musicController.timePerBeat);
    }

    private static bool TryReadZoom(string text, string otherwise, out float zoom) =>
        float.TryParse(text.Length == 0 ? otherwise : text, NumberStyles.Float, CultureInfo.InvariantCulture, out zoom) && zoom > -1;

    private void PlaySingerAnimation(string animation, string who)
    {
        Log.Info($"Anim to play: {animation} charcter {who}");
        bool isSwapped = LevelController.ins?.isSwapCharacter ?? false;
        var player = isSwapped ? mapData.opPlayer : mapData.myPlayer;
        var opponent = isSwapped ? mapData.myPlayer : mapData.opPlayer;
        var singer = who.Trim().ToLowerInvariant() switch
        {
            "bf" or "boyfriend" or "1" => player,
            "gf" or "girlfriend" or "2" => mapData.girlFriendPlayer,
            _ => opponent,
        };
        if (singer.IsAlive())
        {
            singer.PlayAnimationByName(animation);
        }
        else
        {
            Log.Warning("Can not find character to play animation");
        }
    }

    private void ChangeCharacter(string sideText, string name)
    {
        int side = sideText switch
        {
            "gf" or "girlfriend" => 2,
            "dad" or "opponent" => 1,
            _ => int.TryParse(sideText, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) ? number : 0,
        };
        Log.Info($"Auto Change_Character: {sideText} to {name} Char type {side}");
        bool isSwapped = LevelController.ins?.isSwapCharacter ?? false;
        (Character? current, List<Character> candidates, Action<SceneObject> apply)? choice = side switch
        {
            0 => (isSwapped ? mapData.opPlayer : mapData.myPlayer, isSwapped ? mapData.opPlayers : mapData.myPlayers, mapData.ChangeMyPlayerInMap),
            1 => (isSwapped ? mapData.myPlayer : mapData.opPlayer, isSwapped ? mapData.myPlayers : mapData.opPlayers, mapData.ChangeOpPlayerInMap),
            2 => (mapData.girlFriendPlayer, mapData.girlFriendPlayers, mapData.ChangeGirlfriendInMap),
            _ => null,
        };
        if (choice is not ({ } current, { } candidates, { } apply) || !current.IsAlive() || IsCalled(current, name))
        {
            return;
        }

        if (!candidates.Contains(current))
        {
            candidates.Add(current);
        }

        if (candidates.Find(c => c.IsAlive() && IsCalled(c, name)) is not { } next)
        {
            Log.Info("Can not find character name " + name.Trim().ToLowerInvariant());
            return;
        }

        next.Object.SetActive(true);
        next.SetAlpha(current.GetAlpha());
        current.SetAlpha(0);
        current.Object.SetActive(false);
        apply(next.Object);
    }

    private static bool IsCalled(Character character, string name)
    {
        return Is(character.Object.Name) || Is(character.standsInFor);

        bool Is(string? called) => string.Equals(called?.Trim(), name.Trim(), StringComparison.OrdinalIgnoreCase);
    }

    private void ShowLyric(string path, string text)
    {
        var line = (path.Length > 0 ? mapData.Object.Find(path)?.Get<TextAnimation>() : null)
            ?? mapData.Object.GetInChildren<TextAnimation>(hidden: true);
        if (line is null)
        {
            Log.Warning("Can not find TextAnimation component InGameShowText");
        }
        else
        {
            line.Play(text);
        }
    }

    private void ChangeScrollSpeed(float factor, float seconds)
    {
        float speed = factor * StandardSpeed;
        Log.Info($"Change scroll speed from {boxSpeed} to {speed}in {seconds}");
        Tween.Stop(boxsContainer);
        if (!(factor > 0) || seconds <= 0)
        {
            ChangeSpeed(speed);
        }
        else
        {
            Tween.To(() => boxSpeed, ChangeSpeed, speed, seconds).With(Ease.Linear).On(boxsContainer);
        }
    }
}
