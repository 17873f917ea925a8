namespace Content.Models;

using Engine;

/// <summary>A movement as it is written down, for creatures of every build.</summary>
public sealed class MotionScript
{
    /// <summary>
    /// t runs from 0 to 1, w from 0 to a full turn, s counts seconds. side is 1 left, -1 right; link counts along a chain.
    /// bounce, size, flap (beats of the wings in a breath) and tall (0 lies flat) belong to the creature.
    /// </summary>
    public static readonly string[] VARIABLES = ["t", "w", "s", "side", "link", "bounce", "size", "flap", "tall"];

    public required string name;
    public float seconds;
    public bool isLooping;

    /// <summary>The animator's trigger that starts it from anywhere, and the state that follows its end.</summary>
    public string trigger = "", next = "";
    public readonly List<string> names = [.. VARIABLES];
    public readonly List<MotionLine> lines = [];

    /// <summary>These belong to the skin and run beside those of the body.</summary>
    public bool changesSkin => lines.Exists(line => line.part is MotionPart.Tint or MotionPart.Fade);

    /// <summary>
    /// A file holds many movements. Each begins with `motion STATE seconds`, then `loop` if it has no end,
    /// `on=TRIGGER` and `next=STATE`. `for quad,crawler:`
    /// in front of a line keeps it for some builds, `not float:` keeps it from some.
    /// </summary>
    public static List<MotionScript> Read(string text, string file)
    {
        var scripts = new List<MotionScript>();
        WrittenLine.ReadAll(text, file, line =>
        {
            if (line.kind == "motion")
                scripts.Add(new MotionScript { name = line.Word(0), seconds = line.numbers[0], isLooping = line.Has("loop"), trigger = line.Text("on", ""), next = line.Text("next", "") });
            else
                scripts[^1].Add(line.TakeAll(), line.place);
        });
        return scripts;
    }

    private void Add(string[] words, int place)
    {
        var plans = Enum.GetValues<BodyPlan>();
        if (words[0] is "for" or "not")
        {
            var named = Array.ConvertAll(words[1].TrimEnd(':').Split(','), WrittenLine.Choice<BodyPlan>);
            plans = words[0] == "for" ? named : [.. plans.Except(named)];
            words = words[2..];
        }
        if (words[0] == "let")
        {
            lines.Add(new MotionLine(MotionPart.Let, "", plans, [new Formula(words[2], names)]));
            names.Add(words[1]);
            return;
        }
        var part = WrittenLine.Choice<MotionPart>(words[0]);
        var bones = part is MotionPart.Turn or MotionPart.Move or MotionPart.Stretch ? words[1] : "";
        var formulas = part switch
        {
            MotionPart.Turn or MotionPart.Move or MotionPart.Stretch => words[2..],
            MotionPart.Lid or MotionPart.Frown or MotionPart.Fade => words[1..2],
            MotionPart.Eyes or MotionPart.Mouth or MotionPart.Tint => words.Length > 2 ? words[2..3] : ["1"],
            _ => [],
        };
        lines.Add(new MotionLine(part, bones, plans, Array.ConvertAll(formulas, f => new Formula(f, names)))
        {
            place = place,
            eyes = part == MotionPart.Eyes ? WrittenLine.Choice<EyeMood>(words[1]) : default,
            mouth = part == MotionPart.Mouth ? WrittenLine.Choice<MouthShape>(words[1]) : default,
            tint = part == MotionPart.Tint ? ReadColor(words[1]) : default,
        });
    }

    private static Color ReadColor(string text) => Color.TryParse(text, out var color) ? color : throw new InvalidDataException($"'{text}' is no colour. Write it as FF8800.");
}

public enum MotionPart
{
    /// <summary>Keeps a value for the lines below.</summary>
    Let,

    /// <summary>Degrees about x, y and z. On the right side y and z are mirrored.</summary>
    Turn,
    Move,

    /// <summary>Factors; what is left out stays 1.</summary>
    Stretch,

    /// <summary>These hold while their formula is above a half.</summary>
    Eyes, Mouth,
    Lid, Frown, Tint, Fade,

    /// <summary>Keeps the lowest point of the creature on the ground.</summary>
    Ground,
}

/// <summary>One line of a movement. Bones are addressed by the beginning of their names.</summary>
/// <param name="plans">Whom it is for.</param>
public sealed record MotionLine(MotionPart part, string bones, BodyPlan[] plans, Formula[] formulas)
{
    public int place;
    public EyeMood eyes;
    public MouthShape mouth;
    public Color tint;
}
