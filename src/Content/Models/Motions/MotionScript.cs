namespace Content.Models;

using System.Globalization;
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
        var number = 0;
        foreach (var row in text.Split('\n'))
        {
            number++;
            var words = row.Split('#')[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0)
                continue;
            string Option(string name) => Array.Find(words, word => word.StartsWith(name))?[name.Length..] ?? "";
            try
            {
                if (words[0] == "motion")
                    scripts.Add(new MotionScript { name = words[1], seconds = float.Parse(words[2], CultureInfo.InvariantCulture), isLooping = words.Contains("loop"), trigger = Option("on="), next = Option("next=") });
                else
                    scripts[^1].Add(words);
            }
            catch (Exception error) when (error is InvalidDataException or FormatException or IndexOutOfRangeException or ArgumentException)
            {
                throw new ToyException(file, number, $"'{row.Trim()}': {error.Message}", error);
            }
        }
        return scripts;
    }

    private void Add(string[] words)
    {
        string[]? only = null, except = null;
        if (words[0] is "for" or "not")
        {
            var plans = words[1].TrimEnd(':').Split(',');
            (only, except) = words[0] == "for" ? (plans, except) : (only, plans);
            words = words[2..];
        }
        if (words[0] == "let")
        {
            lines.Add(new MotionLine(MotionPart.Let, "", only, except, [new Formula(words[2], names)]));
            names.Add(words[1]);
            return;
        }
        var part = Enum.Parse<MotionPart>(words[0], ignoreCase: true);
        var bones = part is MotionPart.Turn or MotionPart.Move or MotionPart.Stretch ? words[1] : "";
        var formulas = part switch
        {
            MotionPart.Turn or MotionPart.Move or MotionPart.Stretch => words[2..],
            MotionPart.Lid or MotionPart.Frown or MotionPart.Fade => words[1..2],
            MotionPart.Eyes or MotionPart.Mouth or MotionPart.Tint => words.Length > 2 ? words[2..3] : ["1"],
            _ => [],
        };
        lines.Add(new MotionLine(part, bones, only, except, Array.ConvertAll(formulas, f => new Formula(f, names)))
        {
            eyes = part == MotionPart.Eyes ? Enum.Parse<EyeMood>(words[1], ignoreCase: true) : default,
            mouth = part == MotionPart.Mouth ? Enum.Parse<MouthShape>(words[1], ignoreCase: true) : default,
            tint = part == MotionPart.Tint && Color.TryParse(words[1], out var color) ? color : default,
        });
    }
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
public sealed record MotionLine(MotionPart part, string bones, string[]? only, string[]? except, Formula[] formulas)
{
    public EyeMood eyes;
    public MouthShape mouth;
    public Color tint;

    public bool IsFor(string plan) => (only == null || only.Contains(plan)) && (except == null || !except.Contains(plan));
}
