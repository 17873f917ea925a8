namespace Content.Cache;

using System.Collections.Concurrent;
using System.Reflection;
using System.Reflection.Emit;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;

/// <summary>
/// Tells whether code has changed that a piece of content depends on: a number over the instructions of a type and of
/// everything of ours that they call, also by way of overrides and lambdas. Code that is not reached changes nothing.
/// </summary>
internal static partial class CodeFingerprint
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

    private static Piece Read(MethodBase method) => new PieceReader(method).Read();

    /// <summary>What is written above fields and properties, such as the keys of saved records.</summary>
    public static string AttributesOf(Type type) => s_attributes.GetOrAdd(type, static type => string.Join('\n', type.GetMembers(ALL).Where(member => member is FieldInfo or PropertyInfo)
        .SelectMany(member => member.GetCustomAttributesData().Where(one => IsOurs(one.AttributeType.Assembly)).Select(one => member.Name + one))));

    /// <summary>The method in the base class that this one overrides, or itself.</summary>
    private static MethodBase OriginalOf(MethodBase method) => method is MethodInfo { IsVirtual: true } one ? Definition(one.GetBaseDefinition()) : method;

    private static MethodBase Definition(MethodBase method) => method.Module.ResolveMethod(method.MetadataToken)!;

    // The compiler marks the names of types that are private to a file with the folder in which it has found that file.
    [GeneratedRegex("F[0-9A-F]{64}__")]
    private static partial Regex FolderMark();

    /// <summary>Goes through the instructions of a method.</summary>
    private sealed class PieceReader(MethodBase method)
    {
        private readonly StringBuilder m_text = new();
        private readonly List<MethodBase> m_needs = [];
        private readonly List<(MethodBase, MethodBase)> m_overrides = [];

        public Piece Read()
        {
            if (method.GetMethodBody() is not { } body)
                return new("", m_needs, m_overrides);
            var il = body.GetILAsByteArray()!;
            var typeArguments = method.DeclaringType is { IsGenericType: true } type ? type.GetGenericArguments() : null;
            var methodArguments = method.IsGenericMethod ? method.GetGenericArguments() : null;
            foreach (var (_, code, at, length) in CodeReader.Read(il))
            {
                m_text.Append(code.Name).Append(' ');
                switch (code.OperandType)
                {
                    case OperandType.InlineString:
                        m_text.Append(method.Module.ResolveString(BitConverter.ToInt32(il, at))).Append('\n');
                        break;
                    case OperandType.InlineMethod or OperandType.InlineField or OperandType.InlineType or OperandType.InlineTok:
                        var member = method.Module.ResolveMember(BitConverter.ToInt32(il, at), typeArguments, methodArguments)!;
                        Describe(member);
                        Follow(member, isMade: code == OpCodes.Newobj || code == OpCodes.Initobj || code == OpCodes.Box);
                        break;
                    default:
                        m_text.Append(Convert.ToHexString(il, at, length)).Append('\n');
                        break;
                }
            }
            foreach (var clause in body.ExceptionHandlingClauses)
                m_text.Append(clause.Flags).Append(clause.TryOffset).Append(clause.HandlerOffset).Append(clause.Flags == ExceptionHandlingClauseOptions.Clause ? clause.CatchType : null);
            return new(Hash(FolderMark().Replace(m_text.ToString(), "")), m_needs, m_overrides);
        }

        // The compiler numbers what it makes itself by place, so that a new method above would change every name.
        private void Describe(MemberInfo member)
        {
            if (member.DeclaringType is { } type && !type.Name.Contains('<'))
                m_text.Append(type).Append('.');
            m_text.Append(member.Name.Contains('<') ? "" : member.ToString()).Append('\n');
            if (member is Type named)
                DescribeEnum(named);
        }

        private void DescribeEnum(Type type)
        {
            if (type.IsEnum && IsOurs(type.Assembly))
                foreach (var field in type.GetFields(BindingFlags.Public | BindingFlags.Static))
                    m_text.Append(field.Name).Append('=').Append(field.GetRawConstantValue()).Append('\n');
        }

        /// <param name="isMade">An object of that type is made here.</param>
        private void Follow(MemberInfo member, bool isMade)
        {
            if (member is MethodInfo { IsGenericMethod: true } generic)
                foreach (var argument in generic.GetGenericArguments())
                    FollowArgument(argument);

            var type = member as Type ?? member.DeclaringType;
            // What a step hears from the facts is kept with its result, answer by answer: how it is found out makes no difference.
            if (type is null || type.HasElementType || !IsOurs(type.Assembly) || type == typeof(Facts))
                return;
            if (member is MethodBase called)
                m_needs.Add(Definition(called));
            if (isMade)
                FollowOverrides(type);
            if (type.TypeInitializer is { } initializer)
                m_needs.Add(Definition(initializer));
        }

        /// <summary>Whoever is given a type may make objects of it.</summary>
        private void FollowArgument(Type argument)
        {
            DescribeEnum(argument);
            if (argument.GetConstructor([]) is { } made && IsOurs(argument.Assembly))
                m_needs.Add(Definition(made));
        }

        /// <summary>Where an object is made, anybody who knows only its base can call its overrides.</summary>
        private void FollowOverrides(Type made)
        {
            for (var type = made; type is not null && IsOurs(type.Assembly); type = type.BaseType)
            {
                foreach (var one in type.GetMethods(ALL).Where(static one => one.IsVirtual && !one.IsAbstract).Select(Definition))
                    if (OriginalOf(one) is var original && original != one && IsOurs(original.Module.Assembly))
                        m_overrides.Add((original, one));
                    else
                        m_needs.Add(one);
                m_text.Append(AttributesOf(type));
            }
        }
    }
}
