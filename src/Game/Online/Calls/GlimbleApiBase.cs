namespace Kelvo.Network.API;

using System.Net.Http;

/// <summary>
/// The second service: it checks names and tells the country. It always runs inside the game, so names stay on this machine and can
/// be given without a network. Its messages are plain forms and wait for nobody.
/// </summary>
public abstract class GlimbleApiBase : ApiBase
{
    protected const string HOST = "https://game.invalid";

    /// <summary>Every form has one; the service inside the game asks for none.</summary>
    private const string GlimbleApiKey = "";

    public static Flow CallCoroutine<TResp>(string i_URL, IReadOnlyList<KeyValuePair<string, string>> i_Params, Func<TResp, ApiCallbackRet> i_Callback)
        where TResp : ApiResponseBase, new()
    {
        return Call(static () => Device.network != null, Send, PlainJson.Read<TResp>, ResponseCode.FATAL_ERROR, i_Callback);

        async Flow<WebRequest> Send()
        {
            var form = new FormUrlEncodedContent([.. i_Params, new("key", GlimbleApiKey)]);
            using var request = WebRequest.Post(i_URL, form, TimeSpan.FromSeconds(NetworkDefines.RetryTimeSec));
            await Step.UntilNextFrame(() => request.isDone);
            return request;
        }
    }
}
