using Bopster;
using Engine;

namespace Playtest;

/// <content>The way to everything that comes from the services around the game.</content>
internal sealed partial class MenuWalker
{
    private const string Letter = "Xin chào! The lamp on the pier flickers at night. Tiếng Việt?";

    private void PlanServices()
    {
        if (options.Services is Answers.Well or Answers.Slowly)
        {
            PlanPromotions();
        }

        Go("Settings", "WriteToUs", "Letter");
        Write("AnswerTo", "juno@lantern-bay.example");
        Write("Words", Letter);
        Send("Feedback");
        Go("News");
        Write("NewsTo", "brine@lantern-bay.example");
        Send("Email");
        foreach (string page in (string[])["news", "chat", "clips", "videos"])
        {
            Go(page);
        }

        Go("CloseSupport", "close");
        steps.Enqueue(End);
    }

    // The title has seen no settings yet when it is first shown, so its slot is filled on the way back from the hub.
    private void PlanPromotions()
    {
        if (options.UsesSlots)
        {
            Go("Enter", "CloseNotice");
            steps.Enqueue(CloseRestoredStory);
            Go("Story", "PreviousWeek", "Promotion", "CloseStory", "Back", "OpenPromotion", "ClosePromotion");
        }
        else
        {
            Go("OpenBanner", "CloseBanner", "OpenCloth");
        }
    }

    private void Go(params string[] names)
    {
        foreach (string name in names)
        {
            steps.Enqueue(() => Press(name));
        }
    }

    private void Write(string field, string words)
    {
        Go(field);
        steps.Enqueue(() =>
        {
            input.KeyDown(Key.SelectAll);
            return true;
        });
        steps.Enqueue(() =>
        {
            input.Type(words);
            return true;
        });
    }

    // What could not be sent stays open, and is closed by hand.
    private void Send(string sheet)
    {
        Go("Send");
        steps.Enqueue(() => !World.Current.Scenes.FindAll<SubmitDialog>().Exists(static d => !d.submit.IsInteractable));
        steps.Enqueue(() => !World.Current.Scenes.FindAll<SubmitDialog>().Exists(static d => d.Object.IsActive) || Press("Close" + sheet));
    }
}
