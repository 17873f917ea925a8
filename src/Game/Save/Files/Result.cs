namespace Kelvo.Save;

/// <summary>What went wrong while saving or loading: any number of kinds at once, or nothing.</summary>
public sealed class Result
{
    public const string ErrorCodePrefix = "E";
    public const string ErrorCodeModule = "100";
    public const string ErrorCodeSeparator = "-";

    // The player reads these codes to the support: never change one.
    private static readonly Dictionary<Detail, int> s_codes = new()
    {
        [Detail.Success] = 0,
        [Detail.Failed_LackSpace] = 100,
        [Detail.Failed_NotEqualHash] = 200,
        [Detail.Failed_Decryption] = 201,
        [Detail.Failed_NewerVersion] = 202,
        [Detail.Failed_Ecryption] = 300,
        [Detail.Failed_Unknown] = 10000,
    };

    private uint m_detail;

    public enum Detail { Success, Failed_LackSpace, Failed_NotEqualHash, Failed_Decryption, Failed_Ecryption, Failed_Unknown, Failed_NewerVersion, Max }

    private IEnumerable<Detail> details => s_codes.Keys.Where(IsErrorIncludes);

    /// <summary>The system keeps the game from its files. More room would not help.</summary>
    public bool isForbidden { get; set; }

    public void Clear() => (m_detail, isForbidden) = (0, false);
    public bool IsSuccess() => m_detail == 0;
    public bool IsFailed() => m_detail != 0;
    public bool IsErrorIncludes(Detail detail) => (m_detail & 1u << (int)detail) != 0;
    public void AddError(Detail detail) => m_detail |= 1u << (int)detail;

    /// <summary>The names of all kinds, a line each.</summary>
    public string GetErrorString() => string.Concat(details.Select(detail => $"{detail}\n"));

    /// <summary>The code that the player sees: that of the gravest kind.</summary>
    public string GetErrorCode() =>
        ErrorCodePrefix + ErrorCodeModule + ErrorCodeSeparator + details.Select(detail => s_codes[detail]).DefaultIfEmpty(s_codes[Detail.Failed_Unknown]).Max();

    /// <summary>Ends the game after this frame if anything went wrong. The caller goes on until then.</summary>
    public void AbortUnlessSuccess()
    {
        if (IsSuccess())
            return;
        Log.Error($"Abort : {GetErrorString()}");
        GameLoop.Quit();
    }
}
