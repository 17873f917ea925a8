namespace Content;

using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using Content.Values;
using Engine;

/// <summary>Runs every method marked <see cref="ContentCheckAttribute"/> over the finished tables.</summary>
internal sealed class Checks(Report report, IReadOnlyCollection<BuiltAsset> assets)
{
    private const BindingFlags ANY_STATIC = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    private readonly ConditionalWeakTable<object, object> m_places = [];
    private readonly Dictionary<BuiltAsset, DataAsset> m_tables = [];

    public void Run()
    {
        foreach (var method in ContentTypes.assemblies.SelectMany(one => one.GetTypes()).SelectMany(type => type.GetMethods(ANY_STATIC)))
            if (method.IsDefined(typeof(ContentCheckAttribute)))
                Run(method);
    }

    private void Run(MethodInfo method)
    {
        var faults = new ContentFaults();
        var arguments = new List<object>();
        foreach (var parameter in method.GetParameters())
        {
            var type = parameter.ParameterType;
            if (type == typeof(ContentFaults))
            {
                arguments.Add(faults);
                continue;
            }
            var isList = type.IsGenericType && type.GetGenericTypeDefinition() == typeof(IReadOnlyList<>);
            var tables = TablesOf(isList ? type.GenericTypeArguments[0] : type);
            if (tables.Count == 0)
                return; // Nothing to guard yet.
            if (!isList && tables.Count > 1)
                throw new InvalidOperationException($"{Name(method)} asks for the only {type.Name}, but content has {tables.Count}. Take an IReadOnlyList<{type.Name}>.");
            arguments.Add(isList ? tables : tables[0]!);
        }

        method.Invoke(null, BindingFlags.DoNotWrapExceptions, null, [.. arguments], null);
        foreach (var (culprit, message) in faults.all)
            report.Error(m_places.TryGetValue(culprit, out var place) ? (Place)place : new(Name(method)), method.Name, message);
    }

    private IList TablesOf(Type type)
    {
        var tables = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(type))!;
        foreach (var asset in assets)
            if (type.IsAssignableFrom(asset.type))
                tables.Add(Load(asset));
        return tables;
    }

    private DataAsset Load(BuiltAsset asset)
    {
        if (m_tables.TryGetValue(asset, out var table))
            return table;
        var reader = new ValueReader(asset.bytes) { created = (number, record) => m_places.AddOrUpdate(record, asset.places[number]) };
        table = (DataAsset)reader.ReadRecord()!;
        table.name = asset.name;
        return m_tables[asset] = table;
    }

    private static string Name(MethodInfo method) => $"{method.DeclaringType!.FullName}.{method.Name}";
}
