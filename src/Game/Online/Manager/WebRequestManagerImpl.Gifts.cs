namespace Kelvo.Network;

using static Kelvo.Network.API.ApiBase;

// Gifts. A journal in the save tells how far one has got. Each of its steps is stored before the server hears of the next, and a
// gift together with its step: whenever the game ends, the gift is neither lost nor given twice.
public sealed partial class WebRequestManagerImpl
{
    /// <summary>What a call about gifts has brought.</summary>
    private sealed class Answer<TResp> where TResp : ApiResponseBase
    {
        public ResponseCode code;
        public TResp? reply;

        /// <summary>Set if the call has gone well.</summary>
        public TResp? good => code == ResponseCode.SUCCESS ? reply : null;
    }

    /// <summary>The gifts that wait. None at all if the call has failed; the code can be <see cref="ResponseCode.SUCCESS"/> even so, when the server does not know the player.</summary>
    public async Flow<(long[]? gifts, ResponseCode code)> GetCompensation()
    {
        var waiting = new Answer<GetCompensationApi.Response>();
        await Ask(static () => new GetCompensationApi.Request(), waiting);
        return (waiting.good is { } reply ? reply.m_CompensationIds ?? [] : null, waiting.code);
    }

    /// <summary>Receives gifts one after another, until one fails.</summary>
    /// <param name="i_OnApply">Puts a gift into the save and says whether it could.</param>
    /// <param name="i_OnAppliedOne">Runs after each, with the gift and whether it was put there.</param>
    /// <returns>What went wrong; nothing if all have been received.</returns>
    public async Flow<ResponseCode?> ApplyCompensationNew(long[] i_DataIds, Func<string, bool> i_OnApply, Func<string, bool, Flow> i_OnAppliedOne)
    {
        var start = new Answer<StartCompensationApplyApi.Response>();
        await Ask(static () => new StartCompensationApplyApi.Request(), start);
        if (start.good is not { } round)
            return start.code;
        foreach (var id in i_DataIds)
            if (await ApplyCompensationOne(round.m_CompensationApplyId, id, i_OnApply, i_OnAppliedOne) is { } error)
                return error;
        return null;
    }

    /// <summary>Goes on with the gift that the journal holds.</summary>
    public async Flow<ResponseCode?> ApplyCompensationRetry(long i_ApplyId, long i_DataId, Func<string, bool> i_OnApply, Func<string, bool, Flow> i_OnAppliedOne)
    {
        var keys = new Answer<GetCompensationApi.Response>();
        await RequestEncriptionKeyAssignMode<GetCompensationApi.Response>(EEncryptionMode.Unique, reply => Keep(keys, reply));
        return m_EncryptionMode == EEncryptionMode.Unique ? await ApplyCompensationOne(i_ApplyId, i_DataId, i_OnApply, i_OnAppliedOne) : keys.code;
    }

    public async Flow<ResponseCode?> ApplyCompensationOne(long i_ApplyId, long i_DataId, Func<string, bool> i_OnApply, Func<string, bool, Flow> i_OnAppliedOne)
    {
        if (player.GetCompensationState() == CompensationWork.State.None)
        {
            player.BeginCompensation(i_ApplyId, i_DataId);
            await save.SaveCoroutine(isForce: false);
        }
        if (player.GetCompensationState() == CompensationWork.State.Begin)
        {
            var gift = new Answer<RegisterCompensationApplyApi.Response>();
            await Ask(() => new RegisterCompensationApplyApi.Request(i_ApplyId, i_DataId), gift);
            if (gift.good is not { m_Success: true } found)
                return gift.code;
            if (i_OnApply(found.m_Item ?? ""))
                player.AppliedCompensation();
            else
                player.ApplyFailedCompensation();
            await save.SaveCoroutine(isForce: false);
        }

        var isApplied = player.GetCompensationState() == CompensationWork.State.Applied;
        var end = new Answer<PostCompensationApplyCompleteApi.Response>();
        await Ask(() => new PostCompensationApplyCompleteApi.Request(i_ApplyId, i_DataId, isApplied), end);
        if (end.good is not { } confirmed)
            return end.code;
        player.CompleteCompensation();
        await save.SaveCoroutine(isForce: false);
        await i_OnAppliedOne(confirmed.m_Item ?? "", isApplied);
        return null;
    }

    /// <summary>Asks once and keeps the answer.</summary>
    private Flow Ask<TReq, TResp>(Func<TReq> build, Answer<TResp> answer) where TReq : ApiRequestBase where TResp : ApiResponseBase, new() =>
        Ask<TReq, TResp>(EEncryptionMode.Unique, build, reply => Keep(answer, reply));

    private static ApiCallbackRet Keep<TResp>(Answer<TResp> answer, TResp reply) where TResp : ApiResponseBase
    {
        (answer.code, answer.reply) = (reply.GetResponseCode(), reply);
        return ApiCallbackRet.FINISH;
    }
}
