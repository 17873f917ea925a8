namespace Kelvo.Network.API;

/// <summary>The country in which the player is.</summary>
public sealed class GlimbleLocationApi : GlimbleApiBase
{
    public sealed class Response : ApiResponseBase
    {
        public string? country; // two capital letters
    }

    public static Flow CallCoroutine(Func<Response, ApiCallbackRet> i_Callback) => CallCoroutine(HOST + "/api/location/v1/estimate_country", [], i_Callback);
}
