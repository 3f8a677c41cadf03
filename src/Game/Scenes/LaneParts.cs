namespace Bopster;

/// <summary>What the notes of a song fall over: the floor with its four lanes, and the lines that they pass.</summary>
internal static class LaneParts
{
    private const int ShadeOrder = 80;
    private const int LaneOrder = 82;
    private const int RopeOrder = 84;
    private const int ChordOrder = 86;

    public static Transform Line(SceneObject world, string name, float x, float y)
    {
        var line = world.AddChild(name).Transform;
        line.LocalPosition = new(x, y, 0);
        return line;
    }

    /// <summary>Gives a play a second set of lanes: the first one, upside down. Answers its floor.</summary>
    /// <param name="exitY">So far from the middle the notes of both leave.</param>
    public static LaneFloor AddUpperLanes(GameController play, float exitY)
    {
        var world = play.worldGame;
        var floor = BuildFloor(world, isUpper: true);
        play.bottom1Transform.LocalY = -exitY;
        play.upperLanes = new()
        {
            isUpward = true,
            container = world.AddChild("rising notes"),
            spawns = [.. play.defaulBoxPos.Select((lane, i) => Line(world, $"upper lane {i}", lane.LocalX, -lane.LocalY))],
            exit = Line(world, "upper exit", 0, exitY),
        };
        return floor;
    }

    /// <param name="isUpper">For the second of two players; one sees through it to the singers.</param>
    public static LaneFloor BuildFloor(SceneObject world, bool isUpper = false)
    {
        var root = world.AddChild("lane floor");
        var laneFloor = root.Add<LaneFloor>(floor =>
        {
            floor.isUpper = isUpper;
            floor.shade = isUpper ? Veil() : Part("shade", "hud/shade-below", ShadeOrder);
            floor.side = isUpper ? null : root.AddChild("side").Add<SideShade>(s => s.SortingOrder = ShadeOrder);
            floor.rope = Part("rope", GameScene.NoteArt + "/hit-rope", RopeOrder);
            floor.lanes = [.. Enumerable.Range(0, 4).Select(lane => Part($"light {lane}", $"{GameScene.NoteArt}/lane-{lane}", LaneOrder))];
            floor.shine = root.AddChild("shine").Add<LaneShine>(s => s.SortingOrder = LaneOrder);
        });

        root.Add<TapAreaGroupButton>(marks => (marks.isUpper, marks.groupButtonLeft, marks.groupButtonRight) = (isUpper, Chord(0), Chord(2)));
        return laneFloor;

        SpriteRenderer Veil()
        {
            var veil = root.AddChild("shade").AddSprite(Sprite.Of(Texture.White, Anchor.TopLeft), ShadeOrder);
            veil.Color = Palette.Night with { A = 0.22f };
            return veil;
        }

        SceneObject Chord(int firstLane)
        {
            var mark = Part($"chord {firstLane}", "hud/chord", ChordOrder);
            mark.Transform.LocalX = (NoteSkin.LaneX(firstLane) + NoteSkin.LaneX(firstLane + 1)) / 2;
            return mark.Object;
        }

        SpriteRenderer Part(string name, string sprite, int order) => root.AddChild(name).AddSprite(sprite, order);
    }
}
