namespace Content;

using Content.Models;
using Content.Values;
using Engine;

/// <summary>Sees to it that every asset is there once and that every reference finds one.</summary>
internal sealed class Linker(Report report, List<BuiltAsset> assets)
{
    private readonly ILookup<(string bundle, string name), BuiltAsset> m_assets = assets.ToLookup(asset => (asset.bundle, asset.name));

    /// <summary>The same assets, their references pointing at the very class that is there.</summary>
    public List<BuiltAsset> Link()
    {
        foreach (var same in assets.GroupBy(asset => (asset.bundle, asset.name, asset.type)).Where(same => same.Count() > 1))
            report.Error(same.Last().place, "Twice", $"The bundle {same.Key.bundle} already has a {same.Key.type.Name} '{same.Key.name}', from {same.First().place}. Rename one of them.");
        foreach (var part in assets.SelectMany(asset => asset.templateParts))
            Check(part);
        return [.. assets.Select(asset => asset.references.Count == 0 ? asset : asset with { references = [.. asset.references.Select(Find)] })];
    }

    private AssetReference Find(AssetReference reference)
    {
        var sameName = m_assets[(reference.bundle, reference.name)].ToList();
        var found = sameName.Find(asset => reference.type.IsAssignableFrom(asset.type));
        if (found is not null)
            return reference with { type = found.type };

        var advice = sameName.Count > 0 ? $"That one is a {sameName[0].type.Name}."
            : assets.Exists(asset => asset.bundle == reference.bundle) ? $"The bundle has {Names(reference)}."
            : $"There is no bundle '{reference.bundle}'.";
        report.Error(reference.place, "UnknownAsset", $"There is no {reference.type.Name} '{reference.bundle}/{reference.name}'. {advice}");
        return reference;
    }

    private void Check(TemplatePart part)
    {
        var parts = m_assets[(part.template.bundle, part.template.name)].FirstOrDefault(asset => asset.type == typeof(Template))?.parts;
        if (parts is null || parts.Any(one => one.path == part.path && part.type.IsAssignableFrom(one.type)))
            return;
        var others = parts.Where(one => part.type.IsAssignableFrom(one.type)).Select(one => one.path == "" ? "the root" : one.path).Distinct().Take(8).ToList();
        report.Error(part.template.place, "UnknownPath", $"Template '{part.template.name}' has no {part.type.Name} at '{part.path}'. " +
            (others.Count == 0 ? "It has none at all." : $"There is one at {string.Join(", ", others)}."));
    }

    private string Names(AssetReference reference)
    {
        var names = assets.Where(asset => asset.bundle == reference.bundle && reference.type.IsAssignableFrom(asset.type)).Select(asset => asset.name).ToList();
        return names.Count == 0 ? $"no {reference.type.Name}" : Similarity.Sort(reference.name, names);
    }
}
