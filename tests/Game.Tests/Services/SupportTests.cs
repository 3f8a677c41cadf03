/*
 * Writes letters and news addresses through the settings screen and checks what the player is
 * told, what the server receives and what stays out of the log. The constructor starts the game,
 * and Open connects it to a local server with a chosen kind of answer and goes through the menus
 * to the letter. UntilServed then lets the game run until the answer has arrived, and Toasts holds
 * the messages shown. The test of the support address uses a game of its own instead of the shared
 * one.
 */
using System.Globalization;
using System.Text.Json;
using Bopster.Game.Tests.Menus;
using Playtest;

namespace Bopster.Game.Tests.Services;

/// <summary>The real screens against a real server on this machine.</summary>
public sealed class SupportTests : IDisposable
{
    /// <summary>
    /// Letters with accents, quotation marks and a line break have to come through the JSON
    /// unchanged.
    /// </summary>
    private const string Words = "Tiếng Việt: đèn trên cầu tàu \"nhấp nháy\"\nvà tắt.";
    private const string Failure = "Submit feedback failed, please try again!";

    private readonly HttpWeb web = new();
    private readonly GameRun run;
    /// <summary>
    /// Stays null in the test that never calls Open, which is why Dispose allows for it.
    /// </summary>
    private LocalServices? services;

    public SupportTests()
    {
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("vi-VN");
        run = new(SceneController.SCENE_HOME, remote: new RemoteTable(LocalServices.RemoteValues()), web: web);
    }

    /// <summary>
    /// Looked up at each use, so it works only while the settings screen's support controller is in
    /// the scene, not after another scene has been opened.
    /// </summary>
    private SubmitFeedbackUI Letter => run.World.Scenes.FindAll<CustomerSupportController>()[0].submitFeedbackUI;

    public void Dispose()
    {
        run.Dispose();
        services?.Dispose();
        web.Dispose();
    }

    [Theory]
    [InlineData("Well", "Success!")]
    [InlineData("No", "Tối nay hộp thư đầy. Juno is emptying it.")]
    [InlineData("ErrorPage", Failure)]
    [InlineData("LoginPage", Failure)]
    [InlineData("Half", Failure)]
    [InlineData("Gone", Failure)]
    public void ALetterIsThankedForOnlyWhenItHasArrived(string kind, string told)
    {
        var answers = Enum.Parse<Answers>(kind);
        Open(answers);
        bool knowsAddress = answers is Answers.Well or Answers.No;
        // The email field is filled in beforehand only if the service could tell the address;
        // otherwise it is empty.
        Assert.Equal(knowsAddress ? LocalServices.Email : "", Letter.emailInput.Content);
        Letter.emailInput.Content = LocalServices.Email;
        Letter.feedbackInput.Content = Words;
        Letter.feedbackType.Chosen = (int)FeedbackType.Bug;
        Letter.submit.Click();
        // Checked before any frame is run: the button is locked by the click itself, so a second
        // click cannot send the letter twice.
        Assert.False(Letter.submit.IsInteractable);
        run.UntilServed(() => Toasts.Count > 0);

        Assert.Equal([told], Toasts);
        Assert.Equal(answers != Answers.Well, Letter.Object.IsActive);
        // The words are cleared only after a success. After a failure the letter stays open with
        // its text, so the player can try again.
        Assert.Equal(answers == Answers.Well ? "" : Words, Letter.feedbackInput.Content);
        Assert.True(Letter.submit.IsInteractable);
        // A service that is gone has received nothing, so there is no post to look at.
        if (answers != Answers.Gone)
        {
            var post = services!.Received.Single(static r => r.Method == "POST" && r.Address.StartsWith("/support", StringComparison.Ordinal));
            var sent = JsonDocument.Parse(post.Body).RootElement.GetProperty("feedback");
            Assert.Equal(("/support/feedback", LocalServices.Token), (post.Address, post.Token));
            Assert.Equal((Words, 1, Application.InstallationId), (Text("content"), sent.GetProperty("type").GetInt32(), Text("userId")));

            string Text(string member) => sent.GetProperty(member).GetString()!;
        }

        // The address is searched for as it is and as it would stand in a link, and a word of the
        // letter as it is and as JSON may escape it.
        foreach (string secret in (string[])[LocalServices.Email, Uri.EscapeDataString(LocalServices.Email), LocalServices.Token, "nhấp", "\\u1EA5p"])
        {
            Assert.DoesNotContain(run.Log, line => line.Contains(secret, StringComparison.Ordinal));
        }
    }

    [Fact]
    public void TheAnswerFindsWhoHasLeftTheScreen()
    {
        Open(Answers.Well);
        Letter.feedbackInput.Content = Words;
        Letter.submit.Click();
        // The scene is left before any answer could be handled, so the toast must not depend on
        // the letter's screen still being there.
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.UntilServed(() => Toasts.Count > 0);
        Assert.Equal(["Success!"], Toasts);
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void ASilentServiceKeepsNobodyWaiting()
    {
        Open(Answers.Never);
        // Open returns only when the letter is shown, so the clock tells how long the silent
        // service was waited for: at least 10 seconds, but no more than 20.
        Assert.InRange(run.Clock.Seconds, 10, 20);
        Assert.Equal("", Letter.emailInput.Content);
        run.Seconds(1);
        Assert.Empty(run.World.Scenes.FindAll<AlphaLoading>());
    }

    [Fact]
    public void AnAddressForNewsIsSentOnce()
    {
        Open(Answers.Well);
        Letter.Hide();
        run.Click("News");
        var news = run.World.Scenes.FindAll<CustomerSupportController>()[0].submitEmailUI;
        run.UntilServed(() => news.Object.IsActive);
        foreach (string address in (string[])["pip@", LocalServices.Email, "PIP@lantern-bay.example"])
        {
            news.emailInput.Content = address;
            // No frame is run between the clicks. The first address is refused for its form and
            // the second because it is already known, and only the third is sent, as the single
            // post shows.
            news.submit.Click();
        }

        run.UntilServed(() => !news.Object.IsActive);
        Assert.Equal(["Please submit your correct email!", "Your email is already submitted", "Success!"], Toasts);
        Assert.Equal("/support/follow-us", services!.Received.Single(static r => r.Method == "POST" && r.Address.StartsWith("/support", StringComparison.Ordinal)).Address);
    }

    [Theory]
    [InlineData("1", "https://lantern-bay.example/support", true)]
    [InlineData("0", "https://lantern-bay.example/support", false)]
    [InlineData("1", "http://lantern-bay.example/support", false)]
    [InlineData("1", "http://127.0.0.1:99/support", true)]
    [InlineData("1", "", false)]
    public void WithoutASafeAddressThereIsNoWayToWrite(string isOn, string address, bool expected)
    {
        using GameRun game = new(SceneController.SCENE_HOME, remote: new RemoteTable(new Dictionary<string, string> { ["ISCLLAPI"] = isOn }));
        // Written before the first frame and before the settings open, so the address is there
        // when the button is decided on.
        game.Data.WriteText("services.json", JsonSerializer.Serialize(new { support = address }));
        game.Frames(2);
        SettingsScreen.Open();
        game.Frames(2);
        Assert.Equal(expected, game.World.Scenes.FindAll<CustomerSupportButton>().Count > 0);
    }

    private List<string> Toasts => [.. run.World.Scenes.FindAll<Toast>().Select(t => t.infoText)];

    private void Open(Answers answers)
    {
        // The services come first, because the later steps need the support address. The letter
        // itself appears only after the request for the player's address has been answered or
        // given up.
        services = new LocalServices(run.Data, answers);
        run.Frames(2);
        SettingsScreen.Open();
        run.Frames(2);
        run.Click("WriteToUs");
        run.Frames(2);
        run.Click("Letter");
        run.UntilServed(() => Letter.Object.IsActive);
    }

    /// <summary>
    /// Single makes the test fail if the name is missing or is carried by more than one button.
    /// </summary>
    private void Click(string name) => run.World.Scenes.FindAll<Button>().Single(b => b.Object.Name == name).Click();
}
