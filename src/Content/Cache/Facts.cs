namespace Content.Cache;

using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Content.Skin;
using Content.Values;
using Engine;

/// <summary>
/// Answers what a step of the build may depend on. Each step's questions are kept with their answers: as long as these stay
/// the same, so does what the step has made.
/// </summary>
internal sealed class Facts(string root)
{
    private readonly ConcurrentDictionary<string, string> m_answers = new();

    /// <summary>
    /// Takes over what was found out about the code, as long as the program is the same: looking through it takes longer than
    /// all the rest.
    /// </summary>
    public void Recall(string file, string program)
    {
        if (!File.Exists(file) || File.ReadAllLines(file) is not [var known, .. var lines] || known != program)
            return;
        foreach (var line in lines)
            m_answers[line[..line.IndexOf('\t')]] = line[(line.IndexOf('\t') + 1)..];
    }

    public void Remember(string file, string program) =>
        File.WriteAllLines(file, [program, .. m_answers.Where(one => IsAboutCode(one.Key)).Select(one => $"{one.Key}\t{one.Value}")]);

    private static bool IsAboutCode(string question) => question[..question.IndexOf('|')] is "code" or "method" or "type" or "value" or "class" or "color" or "checks" or "names";

    /// <summary>Set when the assets are known, for the checks that run over them.</summary>
    public Func<Type, string>? tables;
    public Func<Type, string, bool>? assets;

    public string Ask(string question) => m_answers.GetOrAdd(question, Answer);

    private string Answer(string question)
    {
        var (kind, subject, detail) = question.Split('|') is [var first, var second, ..] parts ? (first, second, parts.Length > 2 ? parts[2] : "") : ("", "", "");
        return kind switch
        {
            "file" => File.Exists(Path.Combine(root, subject)) ? Hash(File.ReadAllBytes(Path.Combine(root, subject))) : "",
            "exists" => File.Exists(Path.Combine(root, subject)) ? "yes" : "",
            "files" => string.Join('|', List(subject, detail)),
            "kind" => Compiler.KindOf(subject)?.GetType().FullName ?? "",
            "code" => Type.GetType(subject) is { } type ? CodeFingerprint.Of(type) : "",
            "method" => Type.GetType(subject) is { } type ? CodeFingerprint.Of(type, detail) : "",
            "type" => Type.GetType(subject) is { } type ? Shape(type) : "",
            "value" => Type.GetType(subject) is { } type && Scalars.TryRead(detail, type, out var value, out _) ? Enum.Format(type, value!, "d") : "",
            "class" => Type.GetType(detail) is { } wanted ? ContentTypes.Find(subject, wanted, out _)?.FullName ?? "" : "",
            "color" => Palette.FindColor(subject) is { } color ? $"{color.Red:X2}{color.Green:X2}{color.Blue:X2}" : "",
            "checks" => Checks.List(subject),
            "names" => CodeNames.List(subject, root),
            "asset" => Type.GetType(subject) is { } type && assets!(type, detail) ? "yes" : "",
            "tables" => Type.GetType(subject) is { } type ? tables!(type) : "",
            _ => throw new ArgumentException($"Nobody answers '{question}'."),
        };
    }

    public static string Hash(ReadOnlySpan<byte> bytes) => Convert.ToHexString(SHA256.HashData(bytes))[..32];

    /// <summary>Relative to the content folder, with forward slashes, in a fixed order.</summary>
    public IEnumerable<string> List(string folder, string pattern)
    {
        var directory = Path.Combine(root, folder);
        return Directory.Exists(directory)
            ? Directory.EnumerateFiles(directory, pattern).Select(file => Path.GetRelativePath(root, file).Replace('\\', '/')).Order(StringComparer.Ordinal)
            : [];
    }

    /// <summary>What content can say of a type: its fields, or the values of an enum.</summary>
    private static string Shape(Type type) => Hash(Encoding.UTF8.GetBytes(type.IsEnum
        ? string.Join('\n', Enum.GetNames(type).Select(name => $"{name}={Enum.Format(type, Enum.Parse(type, name), "d")}"))
        : string.Join('\n', ContentField.Of(type).Select(field => $"{field.name}:{field.type}").Append(CodeFingerprint.AttributesOf(type)))));
}
