namespace Kelvo.Effect;

/// <summary>Builds effects from their rows in the effect table.</summary>
public sealed class EffectFactory
{
    private const string MODELS = "fbx_effects";
    private const string PANELS = "prefabs_battle";
    private const string PICTURES = "textures_common";

    public static readonly string[] DependAssetBundlePath = [MODELS, PANELS, PICTURES];

    public static string[] GetDependAssetBundlePath() => DependAssetBundlePath;

    /// <summary>None for a type without a row, and for one whose templates are missing.</summary>
    public EffectBase? Create(Types type)
    {
        if (EffectDataSet.loaded.FindData(type) is not { } data)
            return Report(type, null);
        return Report(type, data.actionType switch
        {
            ActionType.Normal => CreateEffectSimpleCore(data, Model(data.effectPath)),
            ActionType.GUI => CreateEffectUGUICore(resources.LoadAssetBundle<Template>(PANELS, data.effectPath), data, resources.LoadAssetBundle<Sprite>(PICTURES, data.exPath1)),
            ActionType.Loop => CreateEffectLoopCore(data, Model(data.effectPath), Model(data.exPath1), Model(data.exPath2)),
            _ => null,
        });

        Template? Model(string name) => resources.LoadAssetBundle<Template>(MODELS, name);
    }

    /// <summary>The same without holding up the frame.</summary>
    public async Flow<EffectBase?> CreateAsync(Types type)
    {
        if (EffectDataSet.loaded.FindData(type) is not { } data)
            return null;
        var requests = data.actionType switch
        {
            ActionType.Normal => [Begin<Template>(MODELS, data.effectPath)],
            ActionType.GUI => [Begin<Template>(PANELS, data.effectPath), Begin<Sprite>(PICTURES, data.exPath1)],
            ActionType.Loop => [Begin<Template>(MODELS, data.effectPath), Begin<Template>(MODELS, data.exPath1), Begin<Template>(MODELS, data.exPath2)],
            _ => Array.Empty<ResourceManager.LoadAsyncRequest>(),
        };
        await Step.Until(() => Array.TrueForAll(requests, static request => request.isDone));
        return Create(type);

        static ResourceManager.LoadAsyncRequest Begin<T>(string bundle, string name) where T : Asset => resources.LoadAssetBundleAsync<T>(bundle, name);
    }

    private static EffectBase? Report(Types type, EffectBase? effect)
    {
        if (effect == null)
            Log.Warning($"Effect {type} ({(int)type}) can't be built. Add its row to EffectDataSet and its templates to their bundles.");
        return effect;
    }

    private static EffectSimple? CreateEffectSimpleCore(EffectData data, Template? template)
    {
        if (template == null)
            return null;
        var effect = Instantiate(template).Add<EffectSimple>();
        effect.Create(data);
        return effect;
    }

    private static EffectUGUI? CreateEffectUGUICore(Template? template, EffectData data, Sprite? sprite)
    {
        if (template == null)
            return null;
        var instance = Instantiate(template);
        if (instance.FindInChildren<Image>(includeInactive: true) is { } image)
            image.sprite = sprite;
        var effect = instance.Add<EffectUGUI>();
        effect.Create(data);
        return effect;
    }

    private static EffectLoop? CreateEffectLoopCore(EffectData data, Template? start, Template? loop, Template? end)
    {
        if (start == null || loop == null || end == null)
            return null;
        var effect = Instantiate(start).Add<EffectLoop>();
        effect.Create(data, Instantiate(loop), Instantiate(end));
        return effect;
    }

    private static SceneObject Instantiate(Template template) => SceneObject.Copy(template.prototype, Vector3.Zero, Quaternion.Identity);
}
