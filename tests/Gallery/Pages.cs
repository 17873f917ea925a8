namespace Gallery;

using System.Numerics;
using Engine;
using Kelvo.Message;
using Kelvo.UI;
using static Kelvo.UI.GeneralDialogWindow;

/// <summary>What hangs on each page.</summary>
internal static class Pages
{
    public static void Parts(Exhibition show)
    {
        show.Write("Normal, pressed, disabled, chosen", 40, 34);
        string[] buttons = ["Button", "ButtonSecond", "ButtonMain"];
        for (var row = 0; row < buttons.Length; row++)
            for (var state = 0; state < 4; state++)
            {
                var button = show.Place($"prefabs_parts/{buttons[row]}", 106 + state * 150, 90 + row * 82, new(132, 61));
                button.FindInChildren<Text>()!.text = Exhibition.Text(DataPath.COMMON_DIALOG, Label.MsgCommonDialog_CommonDialog_002);
                if (state == 1)
                    button.Get<Animator>().Play(ButtonStates.general[UIAnimator.AnimationType.Press]);
                var look = button.Get<ButtonLook>();
                (look.isOff, look.isChosen) = (state == 2, state == 3);
            }
    }

    public static void Dialogs(Exhibition show)
    {
        var one = Open(show, WindowType.OneButtonText, 328, 190);
        one.SetupText(Exhibition.Text(DataPath.MISC_SYSTEM, Label.MsgMiscSystem_MiscSystem_Resume_001));
        one.SetupButtonText("", Exhibition.Text(DataPath.COMMON_DIALOG, Label.MsgCommonDialog_CommonDialog_003));
        var two = Open(show, WindowType.TwoButtonText, 328, 500);
        two.SetupText(Exhibition.Text(DataPath.MISC_SYSTEM, Label.MsgMiscSystem_MiscSystem_Resume_000));
        two.SetupButtonText(Exhibition.Text(DataPath.COMMON_DIALOG, Label.MsgCommonDialog_CommonDialog_004), Exhibition.Text(DataPath.COMMON_DIALOG, Label.MsgCommonDialog_CommonDialog_005));
    }

    private static GeneralDialog Open(Exhibition show, WindowType type, float x, float y)
    {
        var dialog = CreateDialog(type);
        show.Hang(dialog.sceneObject);
        dialog.SetTapBackGroundForce(true);
        dialog.SetSortingOrder(700);
        ((RectTransform)dialog.transform.FindChild("Window")!).anchoredPosition = new(x - 640, 360 - y);
        dialog.WindowIn(isCancelTapBackground: false);
        return dialog;
    }
}
