namespace Bopster;

/// <summary>The stage after a battle: the lanes are gone, the winner sings on and the other one has to hear it. After a draw both sing.</summary>
internal static class BattleEnding
{
    private const float MoveSeconds = 0.4f;

    /// <summary>How large singers are then, and how far from the middle of their room in an upright window, in world units.</summary>
    private static readonly (float Size, float Aside) Winner = (1.5f, 0.95f), Loser = (0.85f, 2.3f), Equal = (1.15f, 1.4f);

    /// <summary>A wide window shows singers so much larger.</summary>
    private const float WideRoom = 1.3f;

    public static void Show(TwoBopsterGameController play, IBattleMatch match)
    {
        var stage = play.mapData;
        SceneObject?[] gone =
        [
            play.worldGame, play.tTapArea?.Object, play.tTapArea2?.Object, play.gameUI.Object,
            stage.girlFriendPlayer.Live()?.Object, stage.Object.Find("view/singers/seat"), stage.Object.Find("view/lyric"),
        ];
        Array.ForEach(gone, static part => part?.SetActive(false));
        Tween.Stop(play.background);
        play.background.Transform.Position = new(PlayLayout.StageX, 0, 0);
        float side = stage.myPlayer.IsAlive() && stage.opPlayer.IsAlive() && stage.myPlayer.GetFootPosition().X < stage.opPlayer.GetFootPosition().X ? -1 : 1;
        End(stage.myPlayer.Live(), side, match.Result, BattleResult.FirstPlayerWin);
        End(stage.opPlayer.Live(), -side, match.Result, BattleResult.SecondPlayerWin);
        GameResultScene.Celebrate(play.background);
        GameResultScene.AddShade(play.background);
    }

    private static void End(Character? singer, float side, BattleResult result, BattleResult ownWin)
    {
        if (singer is null)
        {
            return;
        }

        bool isBeaten = result != ownWin && result != BattleResult.Draw;
        var (size, aside) = result == BattleResult.Draw ? Equal : isBeaten ? Loser : Winner;
        if (isBeaten)
        {
            // The next beat would put it on its feet again.
            singer.animator?.ResetTrigger("Idle");
            singer.isPlayingAnimation = true;
            singer.SetColor(new() { r = 0.75f, g = 0.7f, b = 0.8f, time = MoveSeconds });
        }

        singer.animator?.Play(isBeaten ? SingerMoves.Beaten : SingerMoves.Cheer);
        singer.Transform.ScaleTo(singer.Transform.LocalScale * size, MoveSeconds).With(Ease.OutBack);

        // In a wide window the card has the right half.
        float room = Camera.Main!.ToWorld(new(Screen.Shared.Width * (PlayLayout.IsWide ? 0.26f : 0.5f), 0)).X;
        float x = room + (side * aside * (PlayLayout.IsWide ? WideRoom : 1));
        singer.Transform.MoveTo(singer.Transform.Position with { X = x }, MoveSeconds);
    }
}
