using System.Numerics;
using Bopster;
using Engine;

namespace Playtest;

/// <content>What leads to the modes that are played with other hands.</content>
internal sealed partial class MenuWalker
{
    /// <summary>Another slingshot for a card, and something else to wave about.</summary>
    private static readonly string[] Pickers =
        ["Guns", "NextGun", "NextGun", "SelectGun", "CloseSlingshots", "Weapons", "pier-oar", Take, "drum-mallet", "lamp-brush", "CloseWeapons"];

    private const double LetterSeconds = 0.7;

    private double nextLetter;

    // Who sings without a fault finds the word as well; everybody else lets the time pass.
    private bool FindLetter()
    {
        if (options.Player != "perfect" || TextGameController.ins is not { IsOpen: true } puzzle)
        {
            nextLetter = Time.RealNow + LetterSeconds;
            return false;
        }

        if (Time.RealNow >= nextLetter)
        {
            nextLetter += LetterSeconds;
            string letter = puzzle.currentWord[puzzle.nextLetterIndex].ToString();
            var key = Array.Find(puzzle.textList, t => t.Object.IsActive && t.Content == letter)!.Rect;

            // The canvas is not turned, so a pixel is everywhere as large.
            hand.Press(-key.FromPixel(Vector2.Zero) / key.ToUnits(Vector2.One));
        }

        return true;
    }

    private bool TurnNotesUp()
    {
        var row = World.Current.Scenes.FindAll<SongUI>().Find(c => c.songID == options.Song);

        // A card would have to be seen first.
        row?.song?.UnlockNoteUp();
        return Press("Turn", row?.Object);
    }
}
