namespace Bopster;

/// <summary>Types a text out, character by character, and hides when it is done.</summary>
public sealed class TextAnimation : Component
{
    private const float SecondsPerCharacter = 0.05f;

    public Text textUI = null!;

    /// <summary>Without it the text is there at once and stays.</summary>
    public bool isPlayAnimation = true;

    public bool autoHideWhenFinish = true;

    public void Play(string text)
    {
        // An older line that is still being typed would hide this one when it ends.
        Tween.Stop(this);
        Object.SetActive(true);
        textUI.Content = text;
        if (!isPlayAnimation)
        {
            textUI.VisibleCharacters = null;
            return;
        }

        textUI.VisibleCharacters = 0;
        Tween.To(textUI, static _ => 0, static (t, shown) => t.VisibleCharacters = (int)shown, (float)textUI.CharacterCount, SecondsPerCharacter * text.Length)
            .On(this)
            .Then(Finish);
    }

    private void Finish()
    {
        textUI.VisibleCharacters = null;
        if (autoHideWhenFinish)
        {
            Object.SetActive(false);
        }
    }
}
