/*
 * Runs CheckCharacter on each listed object at Start and logs an error for each thing that is
 * missing. It only writes to the log and changes nothing in the scene.
 */
namespace Bopster;

/// <summary>A developer's aid: names in the log what the singers of a scene lack.</summary>
public sealed class CharacterDataUnitTest : Component
{
    public List<SceneObject> listCharacters = [];

    public static void CheckCharacter(SceneObject o)
    {
        Log.Info("START Checking character " + o.Name);
        // Without a Character there are no fields to look at, so this one error ends the check.
        if (o.Get<Character>() is not { } singer)
        {
            Log.Error(o.Name + " :: thieu class Character");
            return;
        }

        Check(singer.idleClip is not null, "idleClip");
        Check(singer.iconDie is not null, "iconDie");
        Check(singer.icon is not null, "icon");
        Check(singer.animator is not null, "animator");

        void Check(bool isThere, string name)
        {
            if (!isThere)
            {
                Log.Error(o.Name + " :: Character thieu " + name);
            }
        }
    }

    protected override void Start() => listCharacters.ForEach(CheckCharacter);
}
