namespace Content.Effects;

using System.Numerics;
using Content.Models;
using Engine;
using Kelvo.Effect;
using Kelvo.Sound;

/// <summary>
/// An effect as it is written down: which pieces it throws about, and how each copy of them moves. One with a * in its name
/// stands for a whole family, one for each element.
/// </summary>
public sealed class EffectScript
{
    /// <summary>
    /// t runs from 0 to 1, w from 0 to a full turn, s counts seconds. i is the number of the copy, n its share of all of them, a
    /// its direction (radians, evenly spread). r, q and k are chance, from 0 to 1, and always the same for one copy. spin is 1
    /// for a thing that turns over and over as it flies, 0 for one that has a tail.
    /// </summary>
    public static readonly string[] VARIABLES = ["t", "w", "s", "i", "n", "a", "r", "q", "k", "spin"];

    public required string name;
    public required float seconds;

    /// <summary>It has no end of its own.</summary>
    public bool isLooping;

    /// <summary>Seconds in which an endless one comes and goes. Without them whoever carries it lets it grow and shrink.</summary>
    public float begin, end;

    /// <summary>Belongs to a place, which shows it itself. It is in no table.</summary>
    public bool isWeather;

    /// <summary>Always seen from the front: x to the right, y up, z towards the camera.</summary>
    public bool isFacing;
    public bool castsShadow;
    public float size = 1;
    public string dye = "*";
    public EventID sound;
    public List<EffectPiece> pieces = [];
    public int line;

    public bool isFamily => name.EndsWith('*');
    public bool hasPhases => begin > 0;

    /// <summary>What it stands for, with the colours of each. A family has a member for every colouring that names one.</summary>
    public IEnumerable<(string name, EffectDye dye)> MembersAmong(IEnumerable<EffectDye> dyes) => isFamily
        ? dyes.Select(dye => (name: name.Replace("*", dye.name), dye)).Where(member => Enum.IsDefined(typeof(Types), member.name))
        : [(name, dyes.FirstOrDefault(one => one.name == dye) ?? throw new InvalidDataException($"{EffectDye.FILE} has no '{dye}'. It has {Similarity.Sort(dye, dyes.Select(static one => one.name))}."))];

    /// <summary>
    ///   effect NAME seconds [loop] [weather] [begin=s end=s] [faces] [shadow] [size=] [dye=] [sound=] [like=NAME]
    ///   piece NAME copies          then, for these copies:
    ///   let NAME formula · move x y z · turn x y z (degrees) · size formula · stretch x y z
    /// </summary>
    public static List<EffectScript> Read(string text, string file)
    {
        var scripts = new List<EffectScript>();
        WrittenLine.ReadAll(text, file, line =>
        {
            if (line.kind == "effect")
                scripts.Add(Begin(line, scripts));
            else if (line.kind == "piece")
                scripts[^1].pieces.Add(new EffectPiece(line.Word(0), (int)line.numbers[0]));
            else
                scripts[^1].pieces[^1].Add(line.TakeAll());
        });
        return scripts;
    }

    private static EffectScript Begin(WrittenLine line, List<EffectScript> others)
    {
        var like = line.Find("like") is { } model
            ? others.Find(other => other.name == model) ?? throw new InvalidDataException($"There is no effect '{model}' above this line.")
            : null;
        return new EffectScript
        {
            name = line.Word(0),
            seconds = line.numbers[0],
            isLooping = line.Has("loop"),
            isWeather = line.Has("weather"),
            begin = line.Number("begin", 0),
            end = line.Number("end", 0),
            isFacing = line.Has("faces") || like?.isFacing == true,
            castsShadow = line.Has("shadow"),
            size = line.Number("size", 1) * (like?.size ?? 1),
            dye = line.Text("dye", like?.dye ?? "*"),
            sound = line.Find("sound") is { } sound ? WrittenLine.Choice<EventID>(sound) : EventID.None,
            pieces = [.. like?.pieces ?? []],
            line = line.place,
        };
    }
}

/// <summary>Copies of one thing that move alike.</summary>
public sealed class EffectPiece(string name, int copies)
{
    public readonly string name = name;
    public readonly int copies = copies;
    private readonly List<string> m_names = [.. EffectScript.VARIABLES];
    private readonly List<(string kind, Formula[] formulas)> m_lines = [];

    public void Add(string[] words)
    {
        var (kind, count) = words[0] switch
        {
            "let" => ("let", 1),
            "size" => ("size", 1),
            "move" or "turn" or "stretch" => (words[0], 3),
            _ => throw new InvalidDataException($"'{words[0]}' is unknown. Use let, move, turn, size, stretch, piece or effect."),
        };
        var formulas = words[(kind == "let" ? 2 : 1)..];
        if (formulas.Length != count)
            throw new InvalidDataException($"{kind} takes {count} formula{(count > 1 ? "s" : "")}, written without blanks.");
        m_lines.Add((kind, Array.ConvertAll(formulas, formula => new Formula(formula, m_names))));
        if (kind == "let")
            m_names.Add(words[1]);
    }

    /// <summary>Where one copy is at a moment; its size in units of the scene.</summary>
    public BonePose At(int copy, float part, float seconds, float spin)
    {
        var chance = new Random(copy * 31 + 7);
        var (share, variables) = (copy / (float)copies, new float[m_names.Count]);
        ReadOnlySpan<float> known = [part, part * MathF.Tau, part * seconds, copy, share, share * MathF.Tau, chance.NextSingle(), chance.NextSingle(), chance.NextSingle(), spin];
        known.CopyTo(variables);
        var (pose, next) = (BonePose.rest, known.Length);
        foreach (var (kind, formulas) in m_lines)
        {
            Vector3 Vector() => new(formulas[0].At(variables), formulas[1].At(variables), formulas[2].At(variables));
            switch (kind)
            {
                case "let": variables[next++] = formulas[0].At(variables); break;
                case "size": pose.stretch *= MathF.Max(0, formulas[0].At(variables)); break;
                case "stretch": pose.stretch *= Vector3.Max(Vector3.Zero, Vector()); break;
                case "move": pose.move += Vector(); break;
                case "turn": pose.turn *= Solid.Turned(Vector()); break;
            }
        }
        return pose;
    }
}
