namespace Bopster;

/// <content>Whose press it is, and what a hit, a wrong press and a missed note come to.</content>
public sealed partial class TwoBopsterGameController
{
    public override bool IsForTouch(BoxBase box) => true;

    /// <summary>Each good press is felt, whoever made it.</summary>
    public override void TruePressButton(bool isOpponentNote) => base.TruePressButton(isOpponentNote: false);

    public override void HandleTouchSuccessNote(BoxBase box)
    {
        // Only a perfect hold splashes on.
        box.boxState = GetBoxTouchState(box);
        addTouchEffect(box, new(box.Transform.Position.X, box.side.line.Position.Y, 0), box.lane, box.touchEffTemplate);
        if (box.noteTag.Length > 0)
        {
            // Such notes don't count in the totals either.
            return;
        }

        int units = BoxBase.CountUnits(box.midiLengthNote, countedSpeed);
        if (box.isOpponent)
        {
            battleMatch!.SecondPlayerHit(units, box.boxState);
        }
        else
        {
            battleMatch!.FirstPlayerHit(units, box.boxState);
        }

        RefreshBalanceBar();
    }

    /// <summary>An empty lane was pressed: that costs the player of the half, and nobody else.</summary>
    public override void MissPressButton(int lane, bool isUpward)
    {
        PlayTouchAnim(lane, isUpward);
        if (isUpward == IsFirstBelow)
        {
            battleMatch!.SecondPlayerMiss();
        }
        else
        {
            battleMatch!.FirstPlayerMiss();
        }

        RefreshBalanceBar();
    }

    /// <summary>The match isn't told: a note that passes costs only the points that it would have given.</summary>
    public override void HandleMissNote(BoxBase box)
    {
        musicController.musicPlayer.SetVolume(isVoice: true, 0);
        (box.isOpponent ? mapData.opPlayer : mapData.myPlayer).Live()?.MissNote(box.lane);
        box.side.PutOut(box.lane);
    }
}
