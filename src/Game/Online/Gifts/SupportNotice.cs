namespace Kelvo.Option.SupportNotice;

/// <summary>Hands over the gifts that wait for the player at the server, each with a word. The options run it when asked.</summary>
public static class SupportNotice
{
    private static PlayerData player => save.playerData;

    /// <summary>The scene has to have a <see cref="WebRequestManagerImpl"/>.</summary>
    public static async Flow Show()
    {
        using var hold = Controls.Hold(server); // a second visit at the same time would receive the same gifts
        long[]? gifts = null;
        using var end = server.EndWaiting();
        await server.StartConnectingDialog();
        var code = await server.RequestRegisterWithoutTerms();
        if (code == ResponseCode.SUCCESS)
            (gifts, code) = await server.GetCompensation();
        await server.FinishConnectingDialog();

        if (gifts == null)
            await server.OpenCommonErrorDialog(code);
        // During the lessons nothing is stored, and a gift could get lost.
        else if (!TutorialProgress.IsFinished() || gifts.Length == 0 && player.GetCompensationState() == CompensationWork.State.None)
            await Dialog.Tell(Words.Option_NoGift);
        else
        {
            await Dialog.Tell(Words.Option_GiftHasArrived.text, Words.Option_OpenGift.text);
            await Receive([.. gifts]);
        }
    }

    /// <summary>First the one that was interrupted the last time, if any.</summary>
    private static async Flow Receive(List<long> gifts)
    {
        ResponseCode? error = null;
        using var end = server.EndWaiting();
        await server.StartConnectingDialog();
        if (player.GetCompensationState() != CompensationWork.State.None)
        {
            player.GetCurrentCompensation(out var round, out var gift);
            gifts.Remove(gift);
            error = await server.ApplyCompensationRetry(round, gift, Grant, Tell);
        }
        if (error == null && gifts.Count > 0)
            error = await server.ApplyCompensationNew([.. gifts], Grant, Tell);
        await server.FinishConnectingDialog();

        if (error == WebRequestManagerImpl.GIFT_REFUSED)
            await TellRefusal();
        else if (error is { } failure)
            await server.OpenCommonErrorDialog(failure);
    }

    private static bool Grant(string text) => SupportGift.Parse(text)?.Grant() == true;

    private static async Flow Tell(string text, bool isGranted)
    {
        await server.FinishConnectingDialog();
        var gift = SupportGift.Parse(text);
        if (isGranted && gift != null)
            await Show(gift, gift.Describe());
        else if (!isGranted && gift?.DescribeLackOfRoom() is { } reason)
            await Show(gift, reason);
        else if (!isGranted)
            await TellRefusal();
        await server.StartConnectingDialog();
    }

    private static Flow TellRefusal() => WebRequestManagerImpl.OpenSupportErrorDialog(Words.Option_GiftFailed, WebRequestManagerImpl.GIFT_REFUSED);

    private static async Flow Show(SupportGift gift, string text) => await Dialog.Show(GeneralDialogWindow.WindowType.OneButtonImageText, dialog =>
    {
        dialog.SetupText(text);
        dialog.SetupOneImage(gift.LoadPicture());
        dialog.SetupButtonText("", Words.CommonDialog_Ok.text);
        dialog.SetupButtonSound();
    });
}
