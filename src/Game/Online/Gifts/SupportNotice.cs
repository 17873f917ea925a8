namespace Kelvo.Option.SupportNotice;

using Engine;
using Kelvo.GameSystem;
using Kelvo.Message;
using Kelvo.Network;
using Kelvo.Save;
using Kelvo.Tutorial;
using Kelvo.UI;

/// <summary>Hands over the gifts that wait for the player at the server, each with a word. The options run it when asked.</summary>
public static class SupportNotice
{
    private static PlayerData player => GameData.instance.savedata.playerData;
    private static WebRequestManagerImpl server => WebRequestManagerImpl.instance;

    /// <summary>The scene has to have a <see cref="WebRequestManagerImpl"/>.</summary>
    public static IEnumerator<Step?> Show()
    {
        long[]? gifts = null;
        using var end = server.EndWaiting();
        yield return Step.Run(server.StartConnectingDialog());
        yield return Step.Run(server.RequestRegisterWithoutTerms(), out var registration);
        var code = registration.Get<ResponseCode>();
        if (code == ResponseCode.SUCCESS)
            yield return Step.Run(server.GetCompensation(ids => gifts = ids, error => code = error));
        yield return Step.Run(server.FinishConnectingDialog());

        if (gifts == null)
            yield return Step.Run(server.OpenCommonErrorDialog(code));
        // During the lessons nothing is stored, and a gift could get lost.
        else if (!TutorialProgress.IsFinished() || gifts.Length == 0 && player.GetCompensationState() == CompensationWork.State.None)
            yield return Step.Run(Dialog.Tell(Words.Option_060));
        else
        {
            yield return Step.Run(Dialog.Tell(Words.Option_061.text, Words.Option_062.text));
            yield return Step.Run(Receive([.. gifts]));
        }
    }

    /// <summary>First the one that was interrupted the last time, if any.</summary>
    private static IEnumerator<Step?> Receive(List<long> gifts)
    {
        ResponseCode? error = null;
        using var end = server.EndWaiting();
        yield return Step.Run(server.StartConnectingDialog());
        if (player.GetCompensationState() != CompensationWork.State.None)
        {
            player.GetCurrentCompensation(out var round, out var gift);
            gifts.Remove(gift);
            yield return Step.Run(server.ApplyCompensationRetry(round, gift, Grant, Tell, code => error = code));
        }
        if (error == null && gifts.Count > 0)
            yield return Step.Run(server.ApplyCompensationNew([.. gifts], Grant, Tell, code => error = code));
        yield return Step.Run(server.FinishConnectingDialog());

        if (error is { } failure)
            yield return Step.Run(failure == ResponseCode.SUCCESS ? WebRequestManagerImpl.OpenSupportErrorDialog(Words.Option_039, failure) : server.OpenCommonErrorDialog(failure));
    }

    private static bool Grant(string text) => SupportGift.Parse(text)?.Grant() == true;

    private static IEnumerator<Step?> Tell(string text, bool isGranted)
    {
        yield return Step.Run(server.FinishConnectingDialog());
        var gift = SupportGift.Parse(text);
        if (isGranted && gift != null)
            yield return Step.Run(Show(gift, gift.Describe()));
        else if (!isGranted && gift?.DescribeLackOfRoom() is { } reason)
            yield return Step.Run(Show(gift, reason));
        else if (!isGranted)
            yield return Step.Run(WebRequestManagerImpl.OpenSupportErrorDialog(Words.Option_039, ResponseCode.SUCCESS));
        yield return Step.Run(server.StartConnectingDialog());
    }

    private static IEnumerator<Step?> Show(SupportGift gift, string text) => Dialog.Show(GeneralDialogWindow.WindowType.OneButtonImageText, dialog =>
    {
        dialog.SetupText(text);
        dialog.SetupOneImage(gift.LoadPicture());
        dialog.SetupButtonText("", Words.CommonDialog_003.text);
        dialog.SetupButtonSound();
    });
}
