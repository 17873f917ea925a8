namespace Kelvo.Network.API;

/// <summary>
/// How the game speaks with a server: it sends a message until the caller is content with an answer. Some failures are tried again
/// in silence first, for half a minute or ten sends.
/// </summary>
public abstract partial class ApiBase
{
    /// <summary>What a caller wants after an answer.</summary>
    public enum ApiCallbackRet
    {
        FINISH,

        /// <summary>The same message again.</summary>
        RETRY,

        /// <summary>Never go on: something lies over the game that only ends with it.</summary>
        INFINITY,
    }

    public static string ServerBaseURL => Device.network?.server.address + "/prd/kelvo";

    public static bool CheckNetworkReachable() => Device.network?.isReachable() == true;

    /// <summary>Whether a call has tried long enough.</summary>
    public static bool CheckOverRetryTime(DateTime startTime, int tryCount) =>
        Time.utcClock - startTime >= TimeSpan.FromSeconds(NetworkDefines.RetryTimeSec) || tryCount >= NetworkDefines.RetryCount;

    /// <param name="i_Callback">Gets each answer, or one that only tells what went wrong.</param>
    public static Flow CallCoroutine<TReq, TResp>(WebRequestManager i_Mgr, string i_URL, TReq i_Req, Func<TResp, ApiCallbackRet> i_Callback)
        where TReq : ApiRequestBase where TResp : ApiResponseBase, new()
    {
        Dictionary<string, string>? envelope = null;
        byte[]? key = null;
        return Call(CheckNetworkReachable, Send, Read, ResponseCode.CLIENT_EXCEPTION, i_Callback);

        async Flow<WebRequest> Send()
        {
            // Packed once, so that the server gets the very same message each time.
            envelope ??= new() { [PlainJson.Write(new RequestBuilder<TReq>(i_Req))] = "" };
            key ??= Save.EncryptionUtil.GetEncryptKey();
            WebRequest? finished = null;
            i_Mgr.Request(i_URL, envelope, (request, _) => finished = request);
            await Step.Until(() => finished != null);
            return finished!;
        }

        TResp Read(string text) => PlainJson.Read<ResponseBuilder<TResp>>(text).GetParsedParam(i_Req.GetResponseEncrypt(), i_Req.GetSucceedResponseVerifyWithSignature(), key);
    }

    /// <summary>An answer that only tells what went wrong.</summary>
    internal static TResp Failure<TResp>(ResponseCode code) where TResp : ApiResponseBase, new()
    {
        var reply = new TResp();
        reply.SetResponseCode(code);
        return reply;
    }

    /// <param name="send">Returns the finished request.</param>
    /// <param name="failure">The code for an answer that nobody can read.</param>
    protected static async Flow Call<TResp>(Func<bool> isReachable, Func<Flow<WebRequest>> send, Func<string, TResp> read, ResponseCode failure, Func<TResp, ApiCallbackRet> callback)
        where TResp : ApiResponseBase, new()
    {
        var answers = new Answers<TResp>(read, failure, callback);
        var (startTime, tryCount) = (Time.utcClock, 0);
        while (true)
        {
            tryCount++;
            ApiCallbackRet? verdict;
            if (isReachable())
            {
                verdict = answers.Judge(await send(), CheckOverRetryTime(startTime, tryCount));
            }
            else
            {
                verdict = answers.Report(ResponseCode.NETWORK_NOT_REACHABLE);
                if (verdict == ApiCallbackRet.RETRY)
                    await Step.nextFrame;
            }

            if (verdict == ApiCallbackRet.FINISH)
                return;
            if (verdict == ApiCallbackRet.INFINITY)
                await Step.UntilNextFrame(static () => false);
            if (verdict == ApiCallbackRet.RETRY)
                startTime = Time.utcClock;
        }
    }

    /// <summary>Reads the answers to one message, and asks the caller what to do next.</summary>
    private sealed class Answers<TResp>(Func<string, TResp> read, ResponseCode failure, Func<TResp, ApiCallbackRet> callback) where TResp : ApiResponseBase, new()
    {
        private static string? name => typeof(TResp).DeclaringType?.Name;

        /// <summary>None if nobody has been told: the message simply goes out again.</summary>
        /// <param name="isOver">It has gone out often enough.</param>
        public ApiCallbackRet? Judge(WebRequest request, bool isOver)
        {
            try
            {
                if (request.hasTimedOut)
                    return Report(ResponseCode.TIME_OUT);
                if (request.error != null)
                    return isOver ? Report(ResponseCode.HTTP_ERROR) : null;
                if (TryRead(request.text) is not { } reply)
                    return isOver ? Report(failure) : null;
                return reply.GetResponseCode() >= ResponseCode.__BORDER_KNOWN_ERROR && !isOver ? null : callback(reply);
            }
            catch (Exception error)
            {
                Log.Error(error, $"A reply to {name}");
                return isOver ? Report(failure) : null;
            }
        }

        /// <summary>Tells the caller what went wrong.</summary>
        public ApiCallbackRet Report(ResponseCode code) => callback(Failure<TResp>(code));

        /// <summary>Whatever lies between game and server may answer in its place.</summary>
        private TResp? TryRead(string text)
        {
            try
            {
                return read(text);
            }
            catch (Exception error)
            {
                Log.Warning($"A reply to {name} can't be read: {error.Message}");
                return null;
            }
        }
    }
}

/// <summary>One thing that the game server can be asked for.</summary>
public abstract class ApiBase<TReq, TResp> : ApiBase where TReq : ApiBase.ApiRequestBase where TResp : ApiBase.ApiResponseBase, new()
{
    public static Flow CallCoroutine(WebRequestManager i_Mgr, TReq i_Req, Func<TResp, ApiCallbackRet> i_Callback) =>
        CallCoroutine(i_Mgr, ServerBaseURL + ApiPath.Of(i_Req.GetApiId()), i_Req, i_Callback);
}
