namespace Bopster;

/// <summary>
/// Tells the player what a won level has changed on the road: its buoy lights up, the light runs on along the rope, what it reaches
/// is open, and the boat rows there. Otherwise the boat lies where the next level waits.
/// </summary>
public sealed class RoadNews : Component
{
    /// <summary>The road has only begun to be seen.</summary>
    private const float FirstLook = 0.5f;
    private const float RowSeconds = 0.6f;

    /// <summary>The buoys that the player has seen shine in this run of the game; null until the first look at the road.</summary>
    private static readonly PerRun<HashSet<BaseChallenge>?> Seen = new(static () => null);

    public SceneObject road = null!;
    public Transform boat = null!;

    /// <summary>Runs down the ropes.</summary>
    public Template lightTemplate = null!;

    private bool isStale;
    private ChallengeItemController? from;
    private ChallengeItemController? to;
    private float share = 1;

    /// <summary>The road has been built anew.</summary>
    public void Refresh() => isStale = true;

    /// <summary>Follows the road to where the boat lies, or will when it has rowed.</summary>
    public void ShowBoat(ScrollView view)
    {
        Look();
        if (to.IsAlive())
        {
            view.Reveal(to.light.cover.Rect(), RowSeconds);
        }
    }

    /// <summary>Whether the keys begin where the boat lies; while a sheet is open they are needed there.</summary>
    public void LeadKeys(bool isFirst) => to.Live()?.LeadKeys(isFirst);

    protected override void Update()
    {
        Look();
        boat.Object.SetActive(to.IsAlive());
        if (to.IsAlive())
        {
            var place = BerthAt(to);
            boat.Position = from.IsAlive() ? Vector3.Lerp(BerthAt(from), place, share) : place;
        }
    }

    // Beside the portraits; at the right edge of the road there is only water on the other side.
    private static Vector3 BerthAt(ChallengeItemController buoy)
    {
        var berth = buoy.Challenge.ChallengeAchievements.Length > 1 ? new Vector3(112, 10, 0) : new Vector3(92, -34, 0);
        return buoy.Transform.ToWorld(buoy.IsAtRight ? berth with { X = -berth.X } : berth);
    }

    private static BaseChallenge? FindWaiting(BaseChallenge from) =>
        from.IsGotOver ? from.NextChallenges.Select(FindWaiting).FirstOrDefault(static found => found is not null) : from;

    private void Look()
    {
        if (!isStale)
        {
            return;
        }

        isStale = false;
        var buoys = road.GetAllInChildren<ChallengeItemController>();
        var shining = buoys.FindAll(static buoy => buoy.Challenge.IsGotOver);
        var fresh = Seen.Value is { } seen ? shining.FindAll(buoy => !seen.Contains(buoy.Challenge)) : [];
        Seen.Value = [.. shining.Select(static buoy => buoy.Challenge)];
        (from, to, share) = (null, FindGoal(buoys), 1);
        LeadKeys(true);
        InputState.Shared.BeginKeysAnew();
        if (fresh is [var won])
        {
            (from, share) = (won, 0);
            Celebrate(won);
        }
    }

    private static ChallengeItemController? FindGoal(List<ChallengeItemController> buoys)
    {
        if (buoys.Count == 0)
        {
            return null;
        }

        var played = BaseChallenge.PlayingChallenge ?? buoys[0].Challenge;
        var goal = FindWaiting(played) ?? FindWaiting(buoys[0].Challenge) ?? played;
        return buoys.Find(buoy => buoy.Challenge == goal);
    }

    private void Celebrate(ChallengeItemController won)
    {
        var next = RoadLayout.BuoysBelow(won.Object).FindAll(static buoy => !buoy.Challenge.IsGotOver);
        next.ForEach(static buoy => buoy.light.Close());
        float lit = won.light.LightUp(FirstLook);
        float opened = lit;
        foreach (var buoy in next)
        {
            opened = Math.Max(opened, RunLight(won, buoy, lit));
        }

        Tween.To(this, static news => news.share, static (news, value) => news.share = value, 1, RowSeconds).With(Ease.InOutSine).After(opened).On(this);
    }

    // Down to the fork, if there is one, along its rope, and down again.
    private float RunLight(ChallengeItemController won, ChallengeItemController next, float after)
    {
        const float Seconds = 0.4f;
        var fork = next.Object.Parent!.Transform.Position;
        Vector3[] way = [won.Transform.Position, fork, fork with { X = next.Transform.Position.X }, next.Transform.Position];
        float length = way.Zip(way.Skip(1), Vector3.Distance).Sum();
        var light = lightTemplate.Create(road);
        light.Transform.Position = way[0];
        light.SetActive(false);
        var run = Tween.Sequence().Wait(after).Do(() => light.SetActive(true));
        for (int i = 1; i < way.Length; i++)
        {
            run.Append(light.Transform.MoveLocalTo(road.Transform.ToLocal(way[i]), Seconds * Vector3.Distance(way[i - 1], way[i]) / length).With(Ease.Linear));
        }

        run.Then(light.Destroy).On(light);
        return next.light.Open(after + Seconds);
    }
}
