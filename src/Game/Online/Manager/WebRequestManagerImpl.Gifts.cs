namespace Kelvo.Network;

// Gifts. A journal in the save tells how far one has got. Each of its steps is stored before the server hears of the next, and a
// gift together with its step: whenever the game ends, the gift is neither lost nor given twice.
public sealed partial class WebRequestManagerImpl
{
    /// <summary>What goes wrong with a gift that the server won't hand over, although it answers well.</summary>
    public const ResponseCode GIFT_REFUSED = ResponseCode.SUCCESS;

    /// <summary>The gifts that wait. None at all if the call has failed.</summary>
    public async Flow<(long[]? gifts, ResponseCode code)> GetCompensation()
    {
        player.TurnCompensationTo(serverNumber);
        var (waiting, code) = await Hear<GetCompensationApi.Response>(hear => Ask(EEncryptionMode.Unique, static () => new GetCompensationApi.Request(), hear));
        return (waiting == null ? null : waiting.m_CompensationIds ?? [], code);
    }

    /// <summary>Receives gifts one after another, until one fails.</summary>
    /// <param name="i_OnApply">Puts a gift into the save and says whether it could.</param>
    /// <param name="i_OnAppliedOne">Runs after each, with the gift and whether it was put there.</param>
    /// <returns>What went wrong; nothing if all have been received.</returns>
    public async Flow<ResponseCode?> ApplyCompensationNew(long[] i_DataIds, Func<string, bool> i_OnApply, Func<string, bool, Flow> i_OnAppliedOne)
    {
        var (round, code) = await Hear<StartCompensationApplyApi.Response>(hear => Ask(EEncryptionMode.Unique, static () => new StartCompensationApplyApi.Request(), hear));
        if (round == null)
            return code;
        foreach (var id in i_DataIds)
            if (await ApplyCompensationOne(round.m_CompensationApplyId, id, i_OnApply, i_OnAppliedOne) is { } error)
                return error;
        return null;
    }

    /// <summary>Goes on with the gift that the journal holds.</summary>
    public Flow<ResponseCode?> ApplyCompensationRetry(long i_ApplyId, long i_DataId, Func<string, bool> i_OnApply, Func<string, bool, Flow> i_OnAppliedOne) =>
        ApplyCompensationOne(i_ApplyId, i_DataId, i_OnApply, i_OnAppliedOne);

    public async Flow<ResponseCode?> ApplyCompensationOne(long i_ApplyId, long i_DataId, Func<string, bool> i_OnApply, Func<string, bool, Flow> i_OnAppliedOne)
    {
        if (player.GetCompensationState() == CompensationWork.State.None)
        {
            player.BeginCompensation(i_ApplyId, i_DataId);
            await save.SaveCoroutine(isForce: false);
        }
        if (player.GetCompensationState() == CompensationWork.State.Begin)
        {
            var (gift, code) = await Hear<RegisterCompensationApplyApi.Response>(
                hear => Ask(EEncryptionMode.Unique, () => new RegisterCompensationApplyApi.Request(i_ApplyId, i_DataId), hear));
            if (gift == null)
                return code;
            if (!gift.m_Success)
                return GIFT_REFUSED;
            if (i_OnApply(gift.m_Item ?? ""))
                player.AppliedCompensation();
            else
                player.ApplyFailedCompensation();
            await save.SaveCoroutine(isForce: false);
        }

        var isApplied = player.GetCompensationState() == CompensationWork.State.Applied;
        var (confirmed, failure) = await Hear<PostCompensationApplyCompleteApi.Response>(
            hear => Ask(EEncryptionMode.Unique, () => new PostCompensationApplyCompleteApi.Request(i_ApplyId, i_DataId, isApplied), hear));
        if (confirmed == null)
            return failure;
        player.CompleteCompensation();
        await save.SaveCoroutine(isForce: false);
        await i_OnAppliedOne(confirmed.m_Item ?? "", isApplied);
        return null;
    }
}
