namespace Bopster;

/// <summary>Says "go" when the countdown that carries this component has ended.</summary>
public sealed class GoSign : Component
{
    private const float Seconds = 0.55f;

    public Image? sign;

    protected override void OnDisable()
    {
        if (!sign.IsAlive() || GameController.THIS is not { gameState: GameState.PREPARING or GameState.PLAYING })
        {
            return;
        }

        Tween.Stop(sign);
        sign.Object.SetActive(true);
        sign.Color = Color.White;
        sign.Transform.LocalScale = new(0.5f);
        sign.Transform.ScaleTo(1, Seconds / 2).On(sign).With(Ease.OutBack);
        sign.FadeTo(0, Seconds / 2).After(Seconds / 2).Then(() => sign.Object.SetActive(false));
    }
}
