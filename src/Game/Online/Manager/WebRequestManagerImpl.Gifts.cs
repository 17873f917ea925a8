namespace Kelvo.Network;

using Engine;
using Kelvo.Network.API;
using Kelvo.Save;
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
    public IEnumerator<Step?> GetCompensation(Action<long[]> i_OnGet, Action<ResponseCode> i_OnError)
    {
        var waiting = new Answer<GetCompensationApi.Response>();
        yield return Step.Run(Ask(static () => new GetCompensationApi.Request(), waiting));
        if (waiting.good is { } reply)
            i_OnGet(reply.m_CompensationIds ?? []);
        else
            i_OnError(waiting.code);
    }

    /// <summary>Receives gifts one after another, until one fails.</summary>
    /// <param name="i_OnApply">Puts a gift into the save and says whether it could.</param>
    /// <param name="i_OnAppliedOne">Runs after each, with the gift and whether it was put there.</param>
    public IEnumerator<Step?> ApplyCompensationNew(long[] i_DataIds, Func<string, bool> i_OnApply, Func<string, bool, IEnumerator<Step?>> i_OnAppliedOne, Action<ResponseCode> i_OnError)
    {
        var start = new Answer<StartCompensationApplyApi.Response>();
        yield return Step.Run(Ask(static () => new StartCompensationApplyApi.Request(), start));
        if (start.good is not { } round)
        {
            i_OnError(start.code);
            yield break;
        }
        var hasFailed = false;
        foreach (var id in i_DataIds)
        {
            yield return Step.Run(ApplyCompensationOne(round.m_CompensationApplyId, id, i_OnApply, i_OnAppliedOne, code =>
            {
                hasFailed = true;
                i_OnError(code);
            }));
            if (hasFailed)
                yield break;
        }
    }

    /// <summary>Goes on with the gift that the journal holds.</summary>
    public IEnumerator<Step?> ApplyCompensationRetry(long i_ApplyId, long i_DataId, Func<string, bool> i_OnApply, Func<string, bool, IEnumerator<Step?>> i_OnAppliedOne, Action<ResponseCode> i_OnError)
    {
        var keys = new Answer<GetCompensationApi.Response>();
        yield return Step.Run(RequestEncriptionKeyAssignMode<GetCompensationApi.Response>(EEncryptionMode.Unique, reply => Keep(keys, reply)));
        if (m_EncryptionMode == EEncryptionMode.Unique)
            yield return Step.Run(ApplyCompensationOne(i_ApplyId, i_DataId, i_OnApply, i_OnAppliedOne, i_OnError));
        else
            i_OnError(keys.code);
    }

    public IEnumerator<Step?> ApplyCompensationOne(long i_ApplyId, long i_DataId, Func<string, bool> i_OnApply, Func<string, bool, IEnumerator<Step?>> i_OnAppliedOne, Action<ResponseCode> i_OnError)
    {
        if (player.GetCompensationState() == CompensationWork.State.None)
        {
            player.BeginCompensation(i_ApplyId, i_DataId);
            yield return Step.Run(save.SaveCoroutine(isForce: false));
        }
        if (player.GetCompensationState() == CompensationWork.State.Begin)
        {
            var gift = new Answer<RegisterCompensationApplyApi.Response>();
            yield return Step.Run(Ask(() => new RegisterCompensationApplyApi.Request(i_ApplyId, i_DataId), gift));
            if (gift.good is not { m_Success: true } found)
            {
                i_OnError(gift.code);
                yield break;
            }
            if (i_OnApply(found.m_Item ?? ""))
                player.AppliedCompensation();
            else
                player.ApplyFailedCompensation();
            yield return Step.Run(save.SaveCoroutine(isForce: false));
        }

        var isApplied = player.GetCompensationState() == CompensationWork.State.Applied;
        var end = new Answer<PostCompensationApplyCompleteApi.Response>();
        yield return Step.Run(Ask(() => new PostCompensationApplyCompleteApi.Request(i_ApplyId, i_DataId, isApplied), end));
        if (end.good is not { } confirmed)
        {
            i_OnError(end.code);
            yield break;
        }
        player.CompleteCompensation();
        yield return Step.Run(save.SaveCoroutine(isForce: false));
        yield return Step.Run(i_OnAppliedOne(confirmed.m_Item ?? "", isApplied));
    }

    /// <summary>Asks once and keeps the answer.</summary>
    private IEnumerator<Step?> Ask<TReq, TResp>(Func<TReq> build, Answer<TResp> answer) where TReq : ApiRequestBase where TResp : ApiResponseBase, new() =>
        Ask<TReq, TResp>(EEncryptionMode.Unique, build, reply => Keep(answer, reply));

    private static ApiCallbackRet Keep<TResp>(Answer<TResp> answer, TResp reply) where TResp : ApiResponseBase
    {
        (answer.code, answer.reply) = (reply.GetResponseCode(), reply);
        return ApiCallbackRet.FINISH;
    }
}
