namespace Content.Creatures;

using Content.Models;
using Content.Text;
using Engine;

/// <summary>The animator controller that all creatures share: a state for each written movement, started by its trigger.</summary>
public sealed class CreatureController : DerivedContent
{
    public const string MOTIONS = "fbx_monsters/creature.motions", NAME = "M_base", MOVE = "MOVE";

    private const string SPEED = "SPEED", IS_DEAD = "ISDEAD", IDLE = "IDLE", NONE = "NONE", RETURN = "RETURN";

    /// <summary>Squared units a second; below, a creature stands.</summary>
    private const float SLOWEST_WALK = .04f;

    public override void Build(ContentBuild build)
    {
        if (!build.Exists(MOTIONS))
            return;
        var scripts = ReadMotions(build);
        CheckBones(scripts, build);
        var triggers = scripts.Where(script => script.trigger != "").Select(script => new AnimatorParameter { name = script.trigger });
        build.AddTable("fbx_monsters", NAME, new AnimatorController
        {
            parameters =
            [
                new AnimatorParameter { name = SPEED, kind = AnimatorParameterKind.Float },
                new AnimatorParameter { name = IS_DEAD, kind = AnimatorParameterKind.Bool },
                .. triggers,
            ],
            layers =
            [
                Layer("Base Layer", scripts.Where(script => !script.changesSkin), IDLE),
                new AnimatorLayer { name = "Uniq Layer", states = [new AnimatorState { name = NONE, isLooping = true }, new AnimatorState { name = "UNIQ" }] },
                Layer("Material Layer", scripts.Where(script => script.changesSkin), NONE),
            ],
        });
    }

    /// <summary>A line about bones that nobody has would move nothing.</summary>
    private static void CheckBones(List<MotionScript> scripts, ContentBuild build)
    {
        var bones = new ToyBox(build, ToyBox.CREATURES).all.SelectMany(static toy => toy.bones).Select(static bone => bone.name).ToHashSet();
        foreach (var line in scripts.SelectMany(static script => script.lines).Where(line => !bones.Any(bone => bone.StartsWith(line.bones))))
            build.Error(new(MOTIONS, line.place), "UnknownBone", $"No creature has a bone that begins with '{line.bones}'. There are {Similarity.Sort(line.bones, bones)}.");
    }

    public static List<MotionScript> ReadMotions(ContentBuild build) => MotionScript.Read(build.Text(MOTIONS), MOTIONS);

    private static AnimatorLayer Layer(string name, IEnumerable<MotionScript> scripts, string first) => new()
    {
        name = name,
        states = [.. scripts.OrderBy(script => script.name != first).Select(State)],
        anyState = [.. scripts.Where(script => script.trigger != "").Select(script => new AnimatorTransition { to = script.name, conditions = Conditions(script) })],
    };

    /// <summary>Who lies worn out hears only what belongs to that, until it is told to get up.</summary>
    private static AnimatorCondition[] Conditions(MotionScript script)
    {
        var trigger = new AnimatorCondition { parameter = script.trigger };
        return script.changesSkin || script.name == RETURN || script.name.StartsWith("DEAD")
            ? [trigger]
            : [trigger, new AnimatorCondition { parameter = IS_DEAD, test = AnimatorTest.IsNotSet }];
    }

    private static AnimatorState State(MotionScript script)
    {
        var state = new AnimatorState
        {
            name = script.name,
            motion = new ModelAction { name = script.name, motion = script.name, length = script.seconds, isLooping = script.isLooping },
        };
        if (script.next != "")
            state.transitions = [new AnimatorTransition { to = script.next, atEnd = true }];
        else if (script.name is IDLE or MOVE)
            state.transitions = [new AnimatorTransition
            {
                to = script.name == IDLE ? MOVE : IDLE,
                conditions = [new AnimatorCondition { parameter = SPEED, test = script.name == IDLE ? AnimatorTest.Above : AnimatorTest.Below, value = SLOWEST_WALK }],
            }];
        return state;
    }
}
