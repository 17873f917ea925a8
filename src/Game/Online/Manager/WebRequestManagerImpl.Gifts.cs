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

    /// <summary>Calls one of the two.</summary>
    /// <param name="i_OnGet">Gets the gifts that wait, if any.</param>
    /// <param name="i_OnError">Gets <see cref="ResponseCode.SUCCESS"/>, too, when the player is not known to the server.</param>
    public async Flow GetCompensation(Action<long[]> i_OnGet, Action<ResponseCode> i_OnError)
    {
        var waiting = new Answer<GetCompensationApi.Response>();
        await Ask(static () => new GetCompensationApi.Request(), waiting);
        if (waiting.good is { } reply)
            i_OnGet(reply.m_CompensationIds ?? []);
        else
            i_OnError(waiting.code);
    }

    /// <summary>Receives gifts one after another, until one fails.</summary>
    /// <param name="i_OnApply">Puts a gift into the save and says whether it could.</param>
    /// <param name="i_OnAppliedOne">Runs after each, with the gift and whether it was put there.</param>
    public async Flow ApplyCompensationNew(long[] i_DataIds, Func<string, bool> i_OnApply, Func<string, bool, Flow> i_OnAppliedOne, Action<ResponseCode> i_OnError)
    {
        var start = new Answer<StartCompensationApplyApi.Response>();
        await Ask(static () => new StartCompensationApplyApi.Request(), start);
        if (start.good is not { } round)
        {
            i_OnError(start.code);
            return;
        }
        var hasFailed = false;
        foreach (var id in i_DataIds)
        {
            await ApplyCompensationOne(round.m_CompensationApplyId, id, i_OnApply, i_OnAppliedOne, code =>
            {
                hasFailed = true;
                i_OnError(code);
            });
            if (hasFailed)
                return;
        }
    }

    /// <summary>Goes on with the gift that the journal holds.</summary>
    public async Flow ApplyCompensationRetry(long i_ApplyId, long i_DataId, Func<string, bool> i_OnApply, Func<string, bool, Flow> i_OnAppliedOne, Action<ResponseCode> i_OnError)
    {
        var keys = new Answer<GetCompensationApi.Response>();
        await RequestEncriptionKeyAssignMode<GetCompensationApi.Response>(EEncryptionMode.Unique, reply => Keep(keys, reply));
        if (m_EncryptionMode == EEncryptionMode.Unique)
            await ApplyCompensationOne(i_ApplyId, i_DataId, i_OnApply, i_OnAppliedOne, i_OnError);
        else
            i_OnError(keys.code);
    }

    public async Flow ApplyCompensationOne(long i_ApplyId, long i_DataId, Func<string, bool> i_OnApply, Func<string, bool, Flow> i_OnAppliedOne, Action<ResponseCode> i_OnError)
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
            {
                i_OnError(gift.code);
                return;
            }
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
        {
            i_OnError(end.code);
            return;
        }
        player.CompleteCompensation();
        await save.SaveCoroutine(isForce: false);
        await i_OnAppliedOne(confirmed.m_Item ?? "", isApplied);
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
