namespace Kelvo.UI;

/// <summary>Pictures with words in them, one for each language; English stands in for a missing one.</summary>
public static class LanguageTexture
{
    public static string MakeAssetPath(string src_asset_path, Language language) => $"{src_asset_path}_{language}";

    public static Sprite? Load(string bundle_path, string asset_path, Language language) =>
        LoadCore(bundle_path, asset_path, language) ?? LoadCore(bundle_path, asset_path, Language.English);

    public static async Flow LoadAsync(string bundle_path, string asset_path, Language language, Action<Sprite?> callback)
    {
        Sprite? sprite = null;
        await LoadCore(bundle_path, asset_path, language, found => sprite = found);
        if (sprite == null)
            await LoadCore(bundle_path, asset_path, Language.English, found => sprite = found);
        callback(sprite);
    }

    private static Sprite? LoadCore(string bundle_path, string asset_path, Language language) =>
        resources.LoadAssetBundle<Sprite>(bundle_path, MakeAssetPath(asset_path, language));

    private static async Flow LoadCore(string bundle_path, string asset_path, Language language, Action<Sprite?> callback)
    {
        var request = resources.LoadAssetBundleAsync<Sprite>(bundle_path, MakeAssetPath(asset_path, language));
        await Step.Until(() => request.isDone);
        callback(request.asset as Sprite);
    }
}
