/*
 * Loads a picture by adding the language to its name, and asks for the English one only if the
 * first request returns null. Load answers at once, LoadAsync as a flow; both return null if
 * neither picture exists.
 */
namespace Kelvo.UI;

/// <summary>Pictures with words in them, one for each language; English stands in for a missing one.</summary>
public static class LanguageTexture
{
    /// <summary>
    /// Japanese turns "title" into "title_Japanese", so the names of the assets must match the
    /// names in Language exactly.
    /// </summary>
    public static string MakeAssetPath(string src_asset_path, Language language) => $"{src_asset_path}_{language}";

    public static Sprite? Load(string bundle_path, string asset_path, Language language) =>
        LoadCore(bundle_path, asset_path, language) ?? LoadCore(bundle_path, asset_path, Language.English);

    public static async Flow<Sprite?> LoadAsync(string bundle_path, string asset_path, Language language) =>
        await LoadCoreAsync(bundle_path, asset_path, language) ?? await LoadCoreAsync(bundle_path, asset_path, Language.English);

    private static Sprite? LoadCore(string bundle_path, string asset_path, Language language) =>
        resources.LoadAssetBundle<Sprite>(bundle_path, MakeAssetPath(asset_path, language));

    private static Flow<Sprite?> LoadCoreAsync(string bundle_path, string asset_path, Language language) =>
        resources.LoadAssetBundleAsyncCoroutine<Sprite>(bundle_path, MakeAssetPath(asset_path, language));
}
