/*
 * Checks when the game takes the network for lost, whom it shows the notice about contacting the
 * admin, and that a fresh game sends no request. The first and last tests use the small Web class,
 * which counts requests and answers them from a string; the notice is tested over HTTP against
 * LocalServices.
 */
using Bopster.Game.Tests.Menus;
using Playtest;

namespace Bopster.Game.Tests.Services;

public sealed class NetworkTests
{
    /// <summary>Answers in their order ("-" is a failure), and what is known then.</summary>
    [Theory]
    [InlineData("--+", true, 0, true)]
    [InlineData("---", false, 3, false)]
    [InlineData("---!-", false, 4, false)]
    [InlineData("---!+", true, 0, true)]
    public void TheNetworkIsLostAfterSoManyFailuresInARow(string answers, bool isConnected, int errors, bool isActive)
    {
        // The exclamation mark is a step of the test, not an answer. It is taken out so that the
        // position in the string matches the number of requests sent.
        Web web = new(answers.Replace("!", "", StringComparison.Ordinal));
        using GameRun run = new(web: web);
        var watch = run.Add<NetworkConnectionStatus>(w => (w.checkNetworkURL, w.checkNetworkTime, w.activeOnEnable) = ("https://bay.example/", 1, true));
        foreach (char answer in answers)
        {
            if (answer == '!')
            {
                Assert.False(watch.isActive);
                // Three failures have switched the watch off. Switching it on keeps the count, so
                // one more failure makes 4 and turns it off at once, while a success sets it back
                // to 0.
                watch.SetActive(true);
            }
            else
            {
                // Slightly more than the interval of 1 second, so one check falls due for each
                // answer. The surplus of at most 0.2 seconds never adds up to another check.
                run.Seconds(1.05);
            }
        }

        Assert.Equal((isConnected, errors, isActive), (watch.isConnected, watch.numberError, watch.isActive));
    }

    [Theory]
    [InlineData("CN", "Well", true)]
    [InlineData("VN,CN", "Well", true)]
    [InlineData("VN, CN", "Well", false)]
    [InlineData("cn", "Well", false)]
    [InlineData("CN", "No", false)]
    [InlineData("CN", "LoginPage", false)]
    [InlineData("CN", "Gone", false)]
    public void SomeCountriesAreToldHowToReachUs(string countries, string answers, bool expected)
    {
        var values = LocalServices.RemoteValues();
        // The rows show that the list is split at commas without trimming and compared by case:
        // "VN,CN" matches, while "VN, CN" and "cn" do not.
        values["COUNTRYNCA"] = countries;
        using HttpWeb web = new();
        using GameRun run = new(remote: new RemoteTable(values), web: web);
        using LocalServices services = new(run.Data, Enum.Parse<Answers>(answers));
        run.Open(SceneController.SCENE_MODE_SELECT);
        var notice = run.World.Scenes.Find<NoticeContactAdmin>()!;
        double end = run.Clock.Seconds + 1;
        // That nothing appears can only be shown by waiting, so those rows let a second pass; the
        // others stop as soon as the notice is up.
        run.UntilServed(() => expected ? notice.bg.IsActive : run.Clock.Seconds > end);
        Assert.Equal(expected, notice.bg.IsActive);
        if (expected)
        {
            run.Click("CloseNotice");
            run.Until(() => !notice.bg.IsActive);
            // Once closed, the notice must not return when the same scene is opened again.
            run.Open(SceneController.SCENE_MODE_SELECT);
            end = run.Clock.Seconds + 1;
            run.UntilServed(() => run.Clock.Seconds > end);
            Assert.False(run.World.Scenes.Find<NoticeContactAdmin>()!.bg.IsActive);
        }
    }

    /// <summary>With the game's own values, whatever the player opens, and even if it knew whom to ask.</summary>
    [Fact]
    public void AFreshGameAsksNobodyForAnything()
    {
        // No answers are given, so any request would fail, but it would still be counted.
        Web web = new("");
        using GameRun run = new(SceneController.SCENE_HOME, remote: RemoteTable.Read(new LogBook(), "remote.json", Folders.Content()), web: web);
        using LocalServices services = new(run.Data, Answers.Well);
        run.Seconds(5);
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Click("Settings");
        Assert.Empty(run.World.Scenes.FindAll<CustomerSupportButton>());
        run.Click("close");
        run.Click("Story");
        run.Open(SceneController.SCENE_HOME);
        run.Seconds(5);
        Assert.Equal(0, web.Count);
    }

    private sealed class Web(string answers) : IWeb
    {
        public int Count { get; private set; }

        public bool IsReachable => true;

        public WebReply Send(WebRequest request)
        {
            // Requests beyond the end of the string fail too. The position is read before the
            // count goes up, so the first request gets the first answer.
            bool isGood = Count < answers.Length && answers[Count] == '+';
            Count++;
            WebReply reply = new() { Outcome = isGood ? WebOutcome.Success : WebOutcome.ConnectionError };
            // The reply is finished through the world's queue and not inside Send, so that the
            // caller can have it in hand first.
            World.Current.Post(reply.Finish);
            return reply;
        }
    }
}
