namespace Content.Cache;

using System.Collections.Concurrent;
using System.Reflection;
using System.Reflection.Emit;
using System.Security.Cryptography;
using System.Text;

/// <summary>
/// Tells whether code has changed that a piece of content depends on: a number over the instructions of a type and of
/// everything of ours that they call, also by way of overrides and lambdas. Code that is not reached changes nothing.
/// </summary>
internal static class CodeFingerprint
{
    private const BindingFlags ALL = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly ConcurrentDictionary<Assembly, bool> s_ours = new();
    private static readonly ConcurrentDictionary<MethodBase, Piece> s_pieces = new();
    private static readonly ConcurrentDictionary<Type, string> s_attributes = new();

    /// <summary>One method: its own instructions, and what else they need.</summary>
    /// <param name="overrides">Of the objects that it makes, each with the method it stands for: they count once somebody calls that one.</param>
    private sealed record Piece(string hash, IReadOnlyList<MethodBase> needs, IReadOnlyList<(MethodBase original, MethodBase method)> overrides);

    /// <summary>Of all methods of a type, or of one.</summary>
    public static string Of(Type type, string? method = null) =>
        Hash(string.Concat(Reach(type, method).Select(static one => s_pieces[one].hash).Distinct().Order(StringComparer.Ordinal)));

    /// <summary>All methods whose change counts as one of this type.</summary>
    public static IReadOnlyCollection<MethodBase> Reach(Type type, string? method = null)
    {
        var seen = new HashSet<MethodBase>();
        var waiting = new Stack<MethodBase>(type.GetMethods(ALL).Concat<MethodBase>(type.GetConstructors(ALL)).Where(one => method is null || one.Name == method));
        var called = new HashSet<MethodBase>();
        var uncalled = new List<(MethodBase original, MethodBase method)>();
        do
        {
            while (waiting.TryPop(out var next))
            {
                if (!seen.Add(next))
                    continue;
                var piece = s_pieces.GetOrAdd(next, Read);
                uncalled.AddRange(piece.overrides);
                called.Add(OriginalOf(next));
                foreach (var needed in piece.needs)
                    waiting.Push(needed);
            }
            foreach (var one in uncalled.Where(one => called.Contains(one.original)))
                waiting.Push(one.method);
            uncalled.RemoveAll(one => called.Contains(one.original));
        }
        while (waiting.Count > 0);
        return seen;
    }

    public static bool IsOurs(Assembly assembly) => s_ours.GetOrAdd(assembly, static one =>
        one == typeof(Engine.Asset).Assembly || Array.Exists(one.GetReferencedAssemblies(), name => name.Name == typeof(Engine.Asset).Assembly.GetName().Name));

    private static string Hash(string text) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text)))[..32];

    private static Piece Read(MethodBase method)
    {
        var text = new StringBuilder();
        var (needs, overrides) = (new List<MethodBase>(), new List<(MethodBase, MethodBase)>());
        if (method.GetMethodBody() is not { } body)
            return new("", needs, overrides);
        var il = body.GetILAsByteArray()!;
        var typeArguments = method.DeclaringType is { IsGenericType: true } type ? type.GetGenericArguments() : null;
        var methodArguments = method.IsGenericMethod ? method.GetGenericArguments() : null;

        foreach (var (_, code, at, length) in CodeReader.Read(il))
        {
            text.Append(code.Name).Append(' ');
            switch (code.OperandType)
            {
                case OperandType.InlineString:
                    text.Append(method.Module.ResolveString(BitConverter.ToInt32(il, at))).Append('\n');
                    break;
                case OperandType.InlineMethod or OperandType.InlineField or OperandType.InlineType or OperandType.InlineTok:
                    var member = method.Module.ResolveMember(BitConverter.ToInt32(il, at), typeArguments, methodArguments)!;
                    Describe(member, text);
                    Follow(member, code, needs, overrides, text);
                    break;
                default:
                    text.Append(Convert.ToHexString(il, at, length)).Append('\n');
                    break;
            }
        }
        foreach (var clause in body.ExceptionHandlingClauses)
            text.Append(clause.Flags).Append(clause.TryOffset).Append(clause.HandlerOffset).Append(clause.Flags == ExceptionHandlingClauseOptions.Clause ? clause.CatchType : null);
        return new(Hash(text.ToString()), needs, overrides);
    }

    // The compiler numbers what it makes itself by place, so that a new method above would change every name.
    private static void Describe(MemberInfo member, StringBuilder text)
    {
        if (member.DeclaringType is { } type && !type.Name.Contains('<'))
            text.Append(type).Append('.');
        text.Append(member.Name.Contains('<') ? "" : member.ToString()).Append('\n');
    }

    private static void Follow(MemberInfo member, OpCode code, List<MethodBase> needs, List<(MethodBase, MethodBase)> overrides, StringBuilder text)
    {
        if (member is Type { IsEnum: true } named)
            DescribeEnum(named, text);
        if (member is MethodInfo { IsGenericMethod: true } generic)
            foreach (var argument in generic.GetGenericArguments())
            {
                DescribeEnum(argument, text);
                if (argument.GetConstructor([]) is { } made && IsOurs(argument.Assembly))
                    needs.Add(Definition(made));
            }

        var type = member as Type ?? member.DeclaringType;
        if (type is null || type.HasElementType || !IsOurs(type.Assembly))
            return;
        // What a step hears from there is kept with its result, answer by answer: how it is found out makes no difference.
        if (type == typeof(Facts))
            return;
        if (member is MethodBase method)
            needs.Add(Definition(method));
        // Where an object is made, anybody who knows only its base can call its overrides.
        if (code == OpCodes.Newobj || code == OpCodes.Initobj || code == OpCodes.Box)
            for (var level = type; level is not null && IsOurs(level.Assembly); level = level.BaseType)
            {
                foreach (var one in level.GetMethods(ALL).Where(one => one.IsVirtual && !one.IsAbstract).Select(Definition))
                    if (OriginalOf(one) is var original && original != one && IsOurs(original.Module.Assembly))
                        overrides.Add((original, one));
                    else
                        needs.Add(one);
                text.Append(AttributesOf(level));
            }
        if (type.TypeInitializer is { } initializer)
            needs.Add(Definition(initializer));
    }

    /// <summary>What is written above fields and properties, such as the keys of saved records.</summary>
    public static string AttributesOf(Type type) => s_attributes.GetOrAdd(type, static type => string.Join('\n', type.GetMembers(ALL).Where(member => member is FieldInfo or PropertyInfo)
        .SelectMany(member => member.GetCustomAttributesData().Where(one => IsOurs(one.AttributeType.Assembly)).Select(one => member.Name + one))));

    private static void DescribeEnum(Type type, StringBuilder text)
    {
        if (type.IsEnum && IsOurs(type.Assembly))
            foreach (var field in type.GetFields(BindingFlags.Public | BindingFlags.Static))
                text.Append(field.Name).Append('=').Append(field.GetRawConstantValue()).Append('\n');
    }

    /// <summary>The method in the base class that this one overrides, or itself.</summary>
    private static MethodBase OriginalOf(MethodBase method) => method is MethodInfo { IsVirtual: true } one ? Definition(one.GetBaseDefinition()) : method;

    private static MethodBase Definition(MethodBase method) => method.Module.ResolveMethod(method.MetadataToken)!;
}
