/*
 * Loads a window template from the bundle, copies it into the scene and initializes the dialog
 * found on the copy. The blocking and the awaiting creator both take the template name from
 * LayoutOf and meet in CreateCore, so they differ only in how they load. The shop creator goes its
 * own way, with a separate name table and dialog type.
 */
namespace Kelvo.UI;

/// <summary>Opens the window of a layout. Every dialog of the game comes from here.</summary>
public static partial class GeneralDialogWindow
{
    private const string BUNDLE = "prefabs_window_general";

    /// <summary>
    /// Read by plain index: an FSWindowType without an entry here throws KeyNotFoundException,
    /// whereas LayoutOf falls back to a default.
    /// </summary>
    private static readonly Dictionary<FSWindowType, string> s_shopTemplates = new()
    {
        [FSWindowType.OneButtonText] = "Canvas_window_FS_1button",
        [FSWindowType.OneButtonImageText] = "Canvas_window_FS_1button_art",
        [FSWindowType.OneButtonTextGiftCard] = "Canvas_window_FS_1button_giftcard",
        [FSWindowType.TwoButtonImageTextTicket] = "Canvas_window_FS_buy_art",
        [FSWindowType.TwoButtonText] = "Canvas_window_FS_2button",
    };

    /// <summary>
    /// With isActive left at false the dialog comes back initialized but hidden, and the caller has
    /// to activate it.
    /// </summary>
    public static GeneralDialog CreateDialog(WindowType windowType, bool isActive = false, AnimatorUpdateMode updateMode = AnimatorUpdateMode.Normal) =>
        CreateCore(resources.GetAsset<Template>(BUNDLE, LayoutOf(windowType).template), isActive, updateMode);

    /// <summary>The same without holding up the frame. The dialog goes to the callback, too.</summary>
    public static async Flow<GeneralDialog> CreateDialogAsync(Action<GeneralDialog>? callback, WindowType windowType, bool isActive = false, AnimatorUpdateMode updateMode = AnimatorUpdateMode.Normal)
    {
        var request = resources.LoadAssetBundleAsync<Template>(BUNDLE, LayoutOf(windowType).template);
        await Step.Until(() => request.isDone);
        var dialog = CreateCore(request.Get<Template>(), isActive, updateMode);
        // Runs before the awaiting caller receives the dialog, so whatever the callback sets up is
        // already in place by then.
        callback?.Invoke(dialog);
        return dialog;
    }

    public static GeneralDialog CreateDialogFriendlyShop(FSWindowType fsWindowType, bool isEnableButtonDecide)
    {
        var dialog = Instantiate(resources.GetAsset<Template>(BUNDLE, s_shopTemplates[fsWindowType]));
        // Here the object is active before Initialize runs, the reverse of the order in
        // CreateCore.
        dialog.sceneObject.SetActive(true);
        dialog.Initialize(AnimatorUpdateMode.Normal, isEnableButtonDecide, GeneralDialog.Type.FriendlyShop);
        return dialog;
    }

    private static GeneralDialog CreateCore(Template template, bool isActive, AnimatorUpdateMode updateMode)
    {
        var dialog = Instantiate(template);
        dialog.Initialize(updateMode, true, GeneralDialog.Type.Commmon);
        dialog.sceneObject.SetActive(isActive);
        return dialog;
    }

    private static GeneralDialog Instantiate(Template template) => SceneObject.Copy(template.prototype, Vector3.Zero, Quaternion.Identity).Get<GeneralDialog>();
}
