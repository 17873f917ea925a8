namespace Kelvo.Network.API;

/// <summary>Whether words can be used as names.</summary>
public sealed class GlimbleBadwordApi : GlimbleApiBase
{
    public const int CheckOnceLimit = 20;

    /// <summary>The lists to look into.</summary>
    public enum ECheckType { G1 = 1, C1, G1C1 }

    public sealed class Response : ApiResponseBase
    {
        public Result[]? results;

        public sealed class Result
        {
            /// <summary>The list that has the word; empty for a good one.</summary>
            public string? rejectedBy;
            public string? text;
        }
    }

    /// <summary>Too many words at once are not sent, and nobody is called.</summary>
    public static async Flow CallCoroutine(IReadOnlyList<string> i_CheckWordList, ECheckType i_CheckType, Func<Response, ApiCallbackRet> i_Callback)
    {
        if (i_CheckWordList.Count > CheckOnceLimit)
            return;
        var form = i_CheckWordList.Select(static word => KeyValuePair.Create("text", word)).ToList();
        if (i_CheckType switch { ECheckType.G1 => "g1", ECheckType.C1 => "c1", ECheckType.G1C1 => "g1,c1", _ => null } is { } lists)
            form.Add(new("wordlist", lists));
        await CallCoroutine(HOST + "/api/badword/v1/check_word", form, i_Callback);
    }
}
