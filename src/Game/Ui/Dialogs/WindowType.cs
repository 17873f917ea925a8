/*
 * Describes each dialog layout as data: which template to load, which keys press its buttons, what
 * closes it and which animation states it plays. Two base layouts, one for a single button and one
 * for a yes/no pair, are copied and adjusted for most window types, and the rest are built from
 * the defaults of Layout. LayoutOf is the way in, and the creators of this class use it to find
 * the template.
 */
namespace Kelvo.UI;

using static UIAnimator;

public static partial class GeneralDialogWindow
{
    /// <summary>The layout of a dialog.</summary>
    public enum WindowType
    {
        OneButtonText, OneButtonImageText, OneButtonImageCountText, TwoButtonText, TwoButtonImageText, TutorialImageText,
        LayerClearImageText, OneButtonTextGiftCard, TwoButtonImageTextTicket, GiftTicketCheck, GiftTicketCheckTimer,
        TwoButtonTextOpening, FirstClearReward, AchievementOneButtonImageCountText, NoButtonText, NowConnecting, VerifyBackup,
        /// <summary>
        /// Length has to stay last: the values count up from 0, so it equals the number of real
        /// layouts, now 25. It has no layout of its own.
        /// </summary>
        Training, Shop, StorageOver, GameOver, TwoButtonRecycle, PreviousSupport, CautionText, OneButtonTextL, Length,
    }

    /// <summary>The layouts of the ticket shop.</summary>
    public enum FSWindowType { OneButtonText, OneButtonImageText, OneButtonTextGiftCard, TwoButtonImageTextTicket, TwoButtonText }

    /// <summary>What a layout has and how it behaves.</summary>
    /// <param name="template">The window that is loaded for it.</param>
    /// <param name="right">The keys that press the right button, or the only one; none if it has no such button.</param>
    internal sealed record Layout(string template, ButtonType? right = null, ButtonType? left = null, ButtonType? close = null)
    {
        /// <summary>Lies on the veil that all windows share.</summary>
        public bool hasBackground { get; init; } = true;

        /// <summary>Its variant in the ticket shop does not.</summary>
        public bool hasBackgroundInShop { get; init; } = true;

        /// <summary>A tap on the veil closes it, if its screen allows that.</summary>
        public bool closesByBackground { get; init; } = true;

        /// <summary>Its right and left button close it.</summary>
        public bool closesByButtons { get; init; } = true;

        /// <summary>
        /// The states are kept as the CRC-32 of their names, so a misspelt name still compiles and
        /// merely gives another number. A layout with its own animation sets both this and
        /// stateOut; setting one alone would leave the other at the general window's state.
        /// </summary>
        public int stateIn { get; init; } = Crc32.Of("window_general_in");
        public int stateOut { get; init; } = Crc32.Of("window_general_out");
    }

    /// <summary>
    /// The keys are combined as flags, so either of them presses the button.
    /// </summary>
    private const ButtonType ANY = ButtonType.Decide | ButtonType.Cancel;

    /// <summary>
    /// This field and s_twoButtons must stay above s_layouts. Static initializers run in the order
    /// they are written, so below it they would still be null when the table copies them, and the
    /// class would fail to initialize.
    /// </summary>
    private static readonly Layout s_oneButton = new("Canvas_windowgeneral_1button", ANY);

    /// <summary>Left is yes and right is no: the way back always chooses no, and nothing but a touch chooses yes.</summary>
    private static readonly Layout s_twoButtons = new("Canvas_windowgeneral_2button", ButtonType.Cancel, ButtonType.None);

    /// <summary>
    /// An entry made using "with" keeps whatever it does not name: OneButtonImageText still has the
    /// keys of ANY, closes by its button and plays window_general_in. One made using "new" starts
    /// from the defaults of Layout, where a button left out is null, meaning it does not exist.
    /// ButtonType.None is different: the button is there, but no key presses it, as with both
    /// buttons of StorageOver. TutorialImageText names all three, so Right, Left and Cancel each
    /// press their own button.
    /// </summary>
    private static readonly Dictionary<WindowType, Layout> s_layouts = new()
    {
        [WindowType.OneButtonText] = s_oneButton,
        [WindowType.OneButtonImageText] = s_oneButton with { template = "Canvas_windowgeneral_1button_art", hasBackgroundInShop = false },
        [WindowType.OneButtonImageCountText] = s_oneButton with { template = "Canvas_windowgeneral_1button_artcounter", hasBackground = false },
        [WindowType.TwoButtonText] = s_twoButtons,
        [WindowType.TwoButtonImageText] = s_twoButtons with { template = "Canvas_windowgeneral_2button_art" },
        [WindowType.TutorialImageText] = new("Canvas_windowgeneral_asobikata", ButtonType.Right, ButtonType.Left, ButtonType.Cancel) { closesByBackground = false, closesByButtons = false },
        [WindowType.LayerClearImageText] = s_oneButton with
        {
            template = "Canvas_window_layerclear", hasBackground = false, closesByButtons = false,
            stateIn = Crc32.Of("window_layerclear_in"), stateOut = Crc32.Of("window_layerclear_out"),
        },
        [WindowType.OneButtonTextGiftCard] = s_oneButton with { hasBackgroundInShop = false },
        [WindowType.TwoButtonImageTextTicket] = s_twoButtons with { template = "Canvas_windowgeneral_1button", hasBackgroundInShop = false },
        [WindowType.GiftTicketCheck] = s_twoButtons with { template = "Canvas_window_FS_buy" },
        [WindowType.GiftTicketCheckTimer] = s_twoButtons with { template = "Canvas_window_FS_clearafter" },
        [WindowType.TwoButtonTextOpening] = s_twoButtons with
        {
            template = "Canvas_window_opening_2button", hasBackground = false,
            stateIn = Crc32.Of("window_opening_in"), stateOut = Crc32.Of("window_opening_out"),
        },
        [WindowType.FirstClearReward] = s_oneButton with { template = "Canvas_windowgeneral_clear_first" },
        [WindowType.AchievementOneButtonImageCountText] = new("Canvas_windowgeneral_achievement_1button_artcounter", ButtonType.None)
        {
            stateIn = Crc32.Of("window_achievement_in"), stateOut = Crc32.Of("window_achievement_out"),
        },
        [WindowType.NoButtonText] = new("Canvas_windowgeneral_nobutton") { hasBackground = false },
        [WindowType.NowConnecting] = new("Canvas_windowgeneral_now_connecting") { hasBackground = false },
        [WindowType.VerifyBackup] = s_oneButton with { template = "Canvas_windowgeneral_verify_backup" },
        [WindowType.Training] = new("Canvas_window_Tokkun_nobutton") { closesByBackground = false },
        [WindowType.Shop] = new("Canvas_windowgeneral_1button", close: ButtonType.None) { hasBackground = false },
        [WindowType.StorageOver] = new("Canvas_window_extend_2button", ButtonType.None, ButtonType.None),
        [WindowType.GameOver] = s_oneButton with { template = "Canvas_gameover_1button" },
        [WindowType.TwoButtonRecycle] = s_twoButtons with { template = "Canvas_windowgeneral_2button_recycle", hasBackground = false },
        [WindowType.PreviousSupport] = s_twoButtons with { template = "Canvas_windowgeneral_support" },
        [WindowType.CautionText] = new("Canvas_caution_nobutton") { hasBackground = false },
        [WindowType.OneButtonTextL] = s_oneButton with { template = "Canvas_windowgeneral_1buttonL" },
    };

    /// <summary>
    /// A type without an entry, such as Length or a number cast to the enum, gets the plain
    /// one-button layout instead of an exception. A forgotten entry therefore shows up as the wrong
    /// window, not as an error. Layouts are shared between callers, which works because their
    /// properties can only be set during creation.
    /// </summary>
    internal static Layout LayoutOf(WindowType type) => s_layouts.GetValueOrDefault(type) ?? s_oneButton;
}
