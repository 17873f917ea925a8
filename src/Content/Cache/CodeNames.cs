namespace Content.Cache;

using System.Reflection;
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using Content.Values;
using Engine;

/// <summary>
/// What code calls by name in content, and where: assets (<c>new Asset&lt;Template&gt;("bundle/Name")</c>), and states and
/// parameters of animators (<c>Crc32.Of("name")</c>). Names that are put together at run time are not among them.
/// </summary>
internal static class CodeNames
{
    private const BindingFlags ALL = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <param name="type">The asset's class; empty for a state or parameter.</param>
    public readonly record struct Name(string type, string name, Place place);

    /// <summary>All of them in one line, for <see cref="Parse"/>.</summary>
    public static string List(string assemblies, string root) => string.Join('|', assemblies.Split(' ').SelectMany(one => Find(Assembly.Load(one), root))
        .Select(one => $"{one.type};{one.name};{one.place.file};{one.place.line}"));

    public static IEnumerable<Name> Parse(string list) => list.Split('|', StringSplitOptions.RemoveEmptyEntries).Select(one => one.Split(';'))
        .Select(parts => new Name(parts[0], parts[1], new(parts[2], int.Parse(parts[3]))));

    private static IEnumerable<Name> Find(Assembly assembly, string root)
    {
        using var file = new PEReader(File.OpenRead(assembly.Location));
        using var symbols = file.TryOpenAssociatedPortablePdb(assembly.Location, File.OpenRead, out var found, out _) ? found : null;
        var reader = symbols?.GetMetadataReader();
        foreach (var method in assembly.GetTypes().SelectMany(type => type.GetMethods(ALL).Concat<MethodBase>(type.GetConstructors(ALL))))
            foreach (var (type, name, at) in Find(method))
                yield return new(type, name, PlaceOf(method, at, reader, root));
    }

    /// <summary>A name is a literal that goes straight into one of the two calls; numbers may stand between.</summary>
    private static IEnumerable<(string type, string name, int at)> Find(MethodBase method)
    {
        if (method.GetMethodBody()?.GetILAsByteArray() is not { } il)
            yield break;
        string? literal = null;
        foreach (var instruction in CodeReader.Read(il))
        {
            if (instruction.code == OpCodes.Ldstr)
                literal = method.Module.ResolveString(BitConverter.ToInt32(il, instruction.operand));
            else if (literal != null && !instruction.code.Name!.StartsWith("ldc", StringComparison.Ordinal))
            {
                if (instruction.code.OperandType == OperandType.InlineMethod && TypeNamed(method, BitConverter.ToInt32(il, instruction.operand)) is { } type)
                    yield return (type, literal, instruction.start);
                literal = null;
            }
        }
    }

    private static string? TypeNamed(MethodBase method, int token)
    {
        var called = method.Module.ResolveMethod(token, method.DeclaringType!.IsGenericType ? method.DeclaringType.GetGenericArguments() : null,
            method.IsGenericMethod ? method.GetGenericArguments() : null)!;
        return called.DeclaringType == typeof(Crc32) ? ""
            : called.DeclaringType is { IsGenericType: true } type && type.GetGenericTypeDefinition() == typeof(Kelvo.Asset<>) ? ContentTypeName.Of(type.GenericTypeArguments[0])
            : null;
    }

    private static Place PlaceOf(MethodBase method, int at, MetadataReader? symbols, string root)
    {
        var points = symbols?.GetMethodDebugInformation((MethodDefinitionHandle)MetadataTokens.Handle(method.MetadataToken)).GetSequencePoints()
            .Where(point => !point.IsHidden && point.Offset <= at).ToList();
        return points is [.., var nearest]
            ? new(Path.GetRelativePath(root, Path.GetFullPath(symbols!.GetString(symbols.GetDocument(nearest.Document).Name), Path.Combine(root, ".."))).Replace('\\', '/'), nearest.StartLine)
            : new($"{method.DeclaringType!.FullName}.{method.Name}");
    }
}
