using System.Collections;

namespace Bopster;

/// <summary>When the tunes of a singer are opened, the others go, and the singer comes to the middle, larger; closed, everybody is back.</summary>
public sealed class SingerSpotlight : Component
{
    /// <summary>So long the singer is heard where it stands.</summary>
    public const float ListenSeconds = 0.4f;

    private const float StepSeconds = 0.35f;

    /// <summary>All singers, and the place of one alone.</summary>
    public Group everybody = null!;
    public SceneObject stage = null!;
    public SoloSinger singer = null!;
    public CharacterDetailUI detail = null!;

    private Routine? step;

    protected override void Start()
    {
        detail.Opened += character => step = StartRoutine(StepForward(character));
        detail.Closed += StepBack;
        StepBack();
    }

    private IEnumerator StepForward(CharacterData character)
    {
        everybody.IsTouchable = false;
        yield return Wait.Seconds(ListenSeconds);
        everybody.Alpha = 0;
        stage.SetActive(true);
        singer.Show(character);
        singer.SetLocked(false);

        // From where it stood among the others.
        var place = singer.Transform;
        var (goal, scale) = (place.LocalPosition, place.LocalScale);
        var from = World.Current.Scenes.FindAll<CharacterItemUI>().Find(item => item.data == character)!.singer.Transform;
        place.Position = from.Position;
        place.LocalScale = scale * (from.Scale.X / place.Scale.X);
        place.MoveLocalTo(goal, StepSeconds).With(Ease.OutQuad);
        place.ScaleTo(scale, StepSeconds).With(Ease.OutQuad);
    }

    private void StepBack()
    {
        step?.Stop();
        Tween.Stop(singer.Object);
        stage.SetActive(false);
        everybody.IsTouchable = true;
        everybody.Alpha = 1;
    }
}
