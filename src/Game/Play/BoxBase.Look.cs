namespace Bopster;

/// <content>How a note looks: its head, its line of light, and the rest of the line while it is held.</content>
public sealed partial class BoxBase
{
    /// <summary>The opponent's lines shine less than those that the player has to hold.</summary>
    private static readonly Color OtherLine = new(0.62f, 0.62f, 0.8f);

    /// <summary>A note that nobody pressed goes out below its button, within this way and down to this light.</summary>
    private const float GoingOutLength = 1.2f;
    private const float OutLight = 0.25f;

    /// <summary>One for each lane.</summary>
    public Sprite?[] iconSpriteList = [];
    public Sprite?[] iconSpriteListOpponent = [];
    public Sprite?[] lineSpriteList = [];
    public Sprite?[] lineSpriteListOpponent = [];
    public Sprite?[] lineEndSpriteList = [];
    public Sprite?[] lineEndSpriteListOpponent = [];

    /// <summary>The line, one unit long before it is scaled; its end is a child that keeps its size.</summary>
    public SceneObject? lineObj;

    /// <summary>The same once more: what is left of the line while the note is held.</summary>
    public SceneObject? cloneLineObj;
    public SpriteRenderer? icon;
    public SpriteRenderer? line;
    public SpriteRenderer? lineEnd;
    public SpriteRenderer? lineClone;
    public SpriteRenderer? lineCloneEnd;

    /// <summary>Gives the note its length; short notes all have one size.</summary>
    public void setScaleBox(float length, int num)
    {
        if (IsLongNote(num, length))
        {
            SetScaleBoxForLongNote(length);
            return;
        }

        sizeY = length;
        Transform.LocalScale = new(GameSettings.NOTE_SIZE, GameSettings.NOTE_SIZE, 1);
    }

    public void SetScaleBoxForLongNote(float length)
    {
        sizeY = length;
        Transform.LocalScale = Vector3.One;
        if (lineObj is not null)
        {
            lineObj.SetActive(isShowNote);
            Stretch(lineObj, lineEnd, length);
        }
    }

    /// <summary>Fits the note to another speed of the notes: a held one keeps the share that was held.</summary>
    internal void Rescale(float length)
    {
        float factor = length / sizeY;
        if (factor == 1 || !IsLongNote())
        {
            return;
        }

        heldLength *= factor;
        lastHoldEffectLength *= factor;
        startTouchPositionY = Transform.Position.Y - (Heading * heldLength);
        SetScaleBoxForLongNote(length);
        if (isTouched)
        {
            lineObj?.SetActive(false);
        }
    }

    /// <summary>Draws a note that was not pressed yet so far behind the place where it is.</summary>
    internal void DrawBack(float way)
    {
        var place = Transform.Position - new Vector3(0, Heading * way, 0);
        icon?.Transform.Position = place;
        lineObj?.Transform.Position = place;
    }

    private void ShowLaneSprites()
    {
        bool isPlayerLook = !isOpponent || controller!.IsOpNoteSameWithPlayer();
        var skin = Get<NoteSpriteList>();
        ShowSprite(icon, isPlayerLook ? iconSpriteList : iconSpriteListOpponent, isPlayerLook ? skin?.iconSpriteList : skin?.iconSpriteListOpponent);
        var lines = isPlayerLook ? lineSpriteList : lineSpriteListOpponent;
        var skinLines = isPlayerLook ? skin?.lineSpriteList : skin?.lineSpriteListOpponent;
        var ends = isPlayerLook ? lineEndSpriteList : lineEndSpriteListOpponent;
        var skinEnds = isPlayerLook ? skin?.lineEndSpriteList : skin?.lineEndSpriteListOpponent;
        ShowSprite(line, lines, skinLines);
        ShowSprite(lineEnd, ends, skinEnds);
        ShowSprite(lineClone, lines, skinLines);
        ShowSprite(lineCloneEnd, ends, skinEnds);
        TintLine(isPlayerLook ? Color.White : OtherLine);
        if (controller!.isTwoBopsterMode)
        {
            StayOnSide();
        }

        cloneLineObj?.SetActive(false);
    }

    // Of two players each has half of the picture, and a mask covers the upper one.
    private void StayOnSide()
    {
        foreach (var part in (ReadOnlySpan<SpriteRenderer?>)[icon, line, lineEnd, lineClone, lineCloneEnd])
        {
            part?.Mask = isNoteDownToUp ? MaskUse.Inside : MaskUse.Outside;
        }
    }

    private void ShowSprite(SpriteRenderer? part, Sprite?[] sprites, List<SpriteListData>? animated)
    {
        if (part is null)
        {
            return;
        }

        part.Object.SetActive(isShowNote);
        if (lane < animated?.Count && part.Get<ImageAnimate>() is { } frames)
        {
            frames.spriteList = animated[lane].sprites;
            frames.UpdateSprite(0);
        }
        else if (lane < sprites.Length)
        {
            part.Sprite = sprites[lane];
        }
    }

    private void TintLine(Color color)
    {
        foreach (var part in (ReadOnlySpan<SpriteRenderer?>)[line, lineEnd, lineClone, lineCloneEnd])
        {
            part?.Color = color;
        }
    }

    /// <summary>Above the stage floor notes are dim, so that the singers behind them stay in sight. Lines see to it themselves.</summary>
    /// <param name="share">What is left of the note's light while something else is to be looked at.</param>
    internal void ShowLight(float share = 1)
    {
        float y = Transform.Position.Y;
        float left = LightLeft() * share;
        SetLight(icon, controller!.LightAt(y) * left);
        if (IsLongNote())
        {
            SetLight(line, left);
            float end = controller.LightAt(y - (Heading * sizeY));
            SetLight(lineEnd, end * left);
            SetLight(lineCloneEnd, end);
        }
    }

    private float LightLeft() =>
        Math.Clamp(1 - ((controller!.PassedLine(this) - (GameSettings.NOTE_SIZE / 2)) / GoingOutLength), OutLight, 1);

    private static void SetLight(SpriteRenderer? part, float light)
    {
        if (part is not null && part.Color.A != light)
        {
            part.Color = part.Color with { A = light };
        }
    }

    private void HideHead() => icon?.Object.SetActive(false);

    private void ShowHeldLine()
    {
        lineObj?.SetActive(false);
        if (cloneLineObj is not null && isShowNote)
        {
            cloneLineObj.SetActive(true);
            ShowHeldLength(0);
        }
    }

    private void HideHeldLine() => cloneLineObj?.SetActive(false);

    // What is left of the line hangs from the perfect line.
    private void ShowHeldLength(float holdDistance)
    {
        if (cloneLineObj is null)
        {
            return;
        }

        cloneLineObj.Transform.Position = OnLine();
        Stretch(cloneLineObj, lineCloneEnd, Math.Max(0, sizeY - Math.Max(0, holdDistance)));
    }

    private void Stretch(SceneObject body, SpriteRenderer? end, float length)
    {
        body.Transform.LocalScale = new(1, -Heading * length, 1);
        if (end is not null && length > 0)
        {
            end.Transform.LocalScale = new(1, -Heading / length, 1);
        }
    }
}
