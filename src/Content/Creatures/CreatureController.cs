namespace Content.Creatures;

using Content.Models;
using Content.Text;
using Engine;

/// <summary>The animator controller that all creatures share: a state for each written movement, started by its trigger.</summary>
public sealed class CreatureController : DerivedContent
{
    public const string MOTIONS = "fbx_monsters/creature.motions", NAME = "M_base";

    private const string SPEED = "SPEED", IS_DEAD = "ISDEAD", IDLE = "IDLE", MOVE = "MOVE", NONE = "NONE", RETURN = "RETURN";

    /// <summary>Squared units a second; below, a creature stands.</summary>
    private const float SLOWEST_WALK = .04f;

    public override void Build(ContentBuild build)
    {
        if (!build.Exists(MOTIONS))
            return;
        var scripts = ReadMotions(build);
        var triggers = scripts.Where(script => script.trigger != "").Select(script => new AnimatorParameter { m_name = script.trigger });
        build.AddTable("fbx_monsters", NAME, new AnimatorController
        {
            m_parameters =
            [
                new AnimatorParameter { m_name = SPEED, m_kind = AnimatorParameterKind.Float },
                new AnimatorParameter { m_name = IS_DEAD, m_kind = AnimatorParameterKind.Bool },
                .. triggers,
            ],
            m_layers =
            [
                Layer("Base Layer", scripts.Where(script => !script.changesSkin), IDLE),
                new AnimatorLayer { m_name = "Uniq Layer", m_states = [new AnimatorState { m_name = NONE, m_isLooping = true }, new AnimatorState { m_name = "UNIQ" }] },
                Layer("Material Layer", scripts.Where(script => script.changesSkin), NONE),
            ],
        });
    }

    public static List<MotionScript> ReadMotions(ContentBuild build)
    {
        try
        {
            return MotionScript.Read(build.Text(MOTIONS), MOTIONS);
        }
        catch (ToyException fault)
        {
            throw new ContentException(new(fault.file, fault.line), "Motion", fault.Message);
        }
    }

    private static AnimatorLayer Layer(string name, IEnumerable<MotionScript> scripts, string first) => new()
    {
        m_name = name,
        m_states = [.. scripts.OrderBy(script => script.name != first).Select(State)],
        m_anyState = [.. scripts.Where(script => script.trigger != "").Select(script => new AnimatorTransition { m_to = script.name, m_conditions = Conditions(script) })],
    };

    /// <summary>Who lies worn out hears only what belongs to that, until it is told to get up.</summary>
    private static AnimatorCondition[] Conditions(MotionScript script)
    {
        var trigger = new AnimatorCondition { m_parameter = script.trigger };
        return script.changesSkin || script.name == RETURN || script.name.StartsWith("DEAD")
            ? [trigger]
            : [trigger, new AnimatorCondition { m_parameter = IS_DEAD, m_test = AnimatorTest.IsNotSet }];
    }

    private static AnimatorState State(MotionScript script)
    {
        var state = new AnimatorState
        {
            m_name = script.name,
            m_motion = new ModelAction { name = script.name, motion = script.name, length = script.seconds, isLooping = script.isLooping },
        };
        if (script.next != "")
            state.m_transitions = [new AnimatorTransition { m_to = script.next, m_atEnd = true }];
        else if (script.name is IDLE or MOVE)
            state.m_transitions = [new AnimatorTransition
            {
                m_to = script.name == IDLE ? MOVE : IDLE,
                m_conditions = [new AnimatorCondition { m_parameter = SPEED, m_test = script.name == IDLE ? AnimatorTest.Above : AnimatorTest.Below, m_value = SLOWEST_WALK }],
            }];
        return state;
    }
}
