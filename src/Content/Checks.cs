namespace Content;

using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using Content.Cache;
using Content.Values;
using Engine;

/// <summary>
/// Runs every method marked <see cref="ContentCheckAttribute"/> over the finished tables, unless it has passed them before.
/// Other assets that the tables refer to are not loaded.
/// </summary>
internal sealed class Checks(Report report, Facts facts, Store store, IReadOnlyCollection<BuiltAsset> assets, string assemblies)
{
    private const BindingFlags ANY_STATIC = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    private const string NAMES = "names in code";

    private readonly ConditionalWeakTable<object, object> m_places = [];
    private readonly Dictionary<BuiltAsset, Asset> m_tables = [];

    public void Run()
    {
        facts.tables = type => string.Join('\n', AssetsOf(type).Select(asset => $"{asset.bundle}/{asset.name} {asset.content.hash}"));
        var names = assets.ToLookup(asset => $"{asset.bundle}/{asset.name}", asset => asset.type);
        var bundles = assets.Select(asset => asset.bundle).ToHashSet();
        facts.assets = (type, path) => !bundles.Contains(path[..path.IndexOf('/')]) || names[path].Any(type.IsAssignableFrom);
        foreach (var check in facts.Ask($"checks|{assemblies}").Split('|', StringSplitOptions.RemoveEmptyEntries).Select(name => name.Split(':')))
            if (store.Find($"{check[0]}.{check[1]}") is null)
                Run(ContentTypeName.Find(check[0]).GetMethod(check[1], ANY_STATIC)!);
        if (store.Find(NAMES) is null)
            CheckNames();
    }

    /// <summary>Whatever code calls by name has to be there.</summary>
    private void CheckNames()
    {
        var answers = new Dictionary<string, string>();
        string Ask(string question) => answers[question] = facts.Ask(question);

        Ask($"tables|{ContentTypeName.Of(typeof(AnimatorController))}");
        var controllers = TablesOf(typeof(AnimatorController)).Cast<AnimatorController>().ToList();
        var moves = controllers.SelectMany(one => one.layers.SelectMany(layer => layer.states.Select(state => state.name)).Concat(one.parameters.Select(parameter => parameter.name))).ToHashSet();
        var areAllThere = true;
        foreach (var (type, name, place) in CodeNames.Parse(Ask($"names|{assemblies}")))
        {
            if (type != "" ? Ask($"asset|{type}|{name}") != "" : controllers.Count == 0 || moves.Contains(name))
                continue;
            areAllThere = false;
            report.Error(place, "UnknownName", $"Content has no {(type == "" ? "state or parameter of an animator" : type.Split(',')[0])} '{name}'. Correct the name or add it.");
        }
        if (areAllThere)
            store.Add(NAMES, answers, []);
    }

    /// <summary>All check methods of some assemblies, as "type:method" with lines between.</summary>
    public static string List(string assemblies) => string.Join('|', assemblies.Split(' ').SelectMany(one => Assembly.Load(one).GetTypes())
        .SelectMany(type => type.GetMethods(ANY_STATIC).Where(method => method.IsDefined(typeof(ContentCheckAttribute))))
        .Select(method => $"{ContentTypeName.Of(method.DeclaringType!)}:{method.Name}"));

    private void Run(MethodInfo method)
    {
        var code = $"method|{ContentTypeName.Of(method.DeclaringType!)}|{method.Name}";
        var answers = new Dictionary<string, string> { [code] = facts.Ask(code) };
        var faults = new ContentFaults((type, bundle, name) =>
        {
            var question = $"asset|{ContentTypeName.Of(type)}|{bundle}/{name}";
            return (answers[question] = facts.Ask(question)) != "";
        });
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
            var content = $"tables|{ContentTypeName.Of(isList ? type.GenericTypeArguments[0] : type)}";
            answers[content] = facts.Ask(content);
            if (tables.Count == 0)
                return; // Nothing to guard yet.
            if (!isList && tables.Count > 1)
                throw new InvalidOperationException($"{Name(method)} asks for the only {type.Name}, but content has {tables.Count}. Take an IReadOnlyList<{type.Name}>.");
            arguments.Add(isList ? tables : tables[0]!);
        }

        method.Invoke(null, BindingFlags.DoNotWrapExceptions, null, [.. arguments], null);
        foreach (var (culprit, message) in faults.all)
            report.Error(m_places.TryGetValue(culprit, out var place) ? (Place)place : new(Name(method)), method.Name, message);
        if (faults.all.Count == 0)
            store.Add($"{ContentTypeName.Of(method.DeclaringType!)}.{method.Name}", answers, []);
    }

    private IEnumerable<BuiltAsset> AssetsOf(Type type) => assets.Where(asset => type.IsAssignableFrom(asset.type));

    private IList TablesOf(Type type)
    {
        var tables = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(type))!;
        foreach (var asset in AssetsOf(type))
            tables.Add(Load(asset));
        return tables;
    }

    private Asset Load(BuiltAsset asset)
    {
        if (m_tables.TryGetValue(asset, out var table))
            return table;
        if (asset.type == typeof(TextAsset))
        {
            table = TextAsset.Load(new(asset.name, asset.content.bytes));
            table.name = asset.name;
            m_places.Add(table, asset.place);
            return m_tables[asset] = table;
        }
        var places = asset.ReadPlaces();
        var reader = new ValueReader(asset.content.bytes) { created = (number, record) => m_places.AddOrUpdate(record, places[number]) };
        table = (DataAsset)reader.ReadRecord()!;
        table.name = asset.name;
        return m_tables[asset] = table;
    }

    private static string Name(MethodInfo method) => $"{method.DeclaringType!.FullName}.{method.Name}";
}
