using System.ComponentModel;
using Component = Engine.Component;

namespace Bopster;

/// <summary>Features that can be switched off from outside; the descriptions are the keys of the switches.</summary>
public enum RemoteSwitch
{
    [Description("ODEFAULT")]
    DEFAULT = 0,

    [Description("ONOTEUP")]
    NOTE_UP_MODE = 1,

    [Description("OTWOBP")]
    TWO_BOPSTER_MODE = 2,

    [Description("OCHALLEGE")]
    CHALLENGE_MODE = 3,

    [Description("OSKYRAIL")]
    SKYRAIL_MODE = 4,

    [Description("OSHOOTINGG")]
    SHOOTING_GAME_MODE = 5,

    [Description("OCHARTEST")]
    CHARACTER_TEST_MODE = 6,

    [Description("OLSBT")]
    LUCKY_STAR_BOOST_ITEM = 7,
}

/// <summary>Shows its object while a feature is switched on, which all are by default.</summary>
public sealed class ObjectEnableController : Component
{
    public const int DEFAULT = 1;

    public RemoteSwitch name;

    public static bool IsOn(RemoteSwitch feature) => RemoteConfig.GetRemoteInt(GameUtils.GetEnumDescription(feature), DEFAULT) > 0;

    public void Refresh() => Object.SetActive(IsOn(name));

    protected override void Start()
    {
        Refresh();
        if (RemoteConfig.ins is { } config)
        {
            config.onRemoteConfigLoad += Refresh;
        }
    }

    // A hidden object goes on listening, so that it can come back.
    protected override void OnDestroy()
    {
        if (RemoteConfig.ins is { } config)
        {
            config.onRemoteConfigLoad -= Refresh;
        }
    }
}
