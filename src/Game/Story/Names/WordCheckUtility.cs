namespace Kelvo;

/// <summary>Checks a name that the player has typed, and says why one can't be taken. Players and creatures pass the same check.</summary>
public static class WordCheckUtility
{
    public sealed class Result
    {
        /// <summary>None for a name that was taken.</summary>
        public ErrorFlag errorFlag;

        [Flags]
        public enum ErrorFlag { None = 0, NgWord = 1, LimitOver = 2, NetworkError = 4 }
    }

    /// <summary>Whether the name is a bad one, and whether nobody could tell.</summary>
    public static async Flow<(bool isBad, bool isUnknown)> CheckNgWord(string text)
    {
        text = text.Trim();
        var isBad = text.Length == 0 || !messages.CanShow(text);
        // Without a server there are no lists to look into.
        return isBad || Device.network == null ? (isBad, false) : await WebRequestManagerImpl.RequestCheckNgWord(text);
    }

    /// <summary>Cuts a text that is too long.</summary>
    public static bool CheckLimitOver(ref string text, MiscData.InputSettingDataSet.Type inputType)
    {
        var limit = GetLimit(inputType);
        if (text.Length <= limit)
            return false;
        text = text[..limit];
        return true;
    }

    /// <summary>How long a name can be in the player's language.</summary>
    public static int GetLimit(MiscData.InputSettingDataSet.Type inputType) =>
        hub.miscData.inputSettingDataSet.GetData(inputType)!.GetCharacterLimit(hub.language);

    /// <param name="callback">Takes the name, without space around it.</param>
    /// <param name="getMessageFunc">Makes of a name what is shown and taken.</param>
    /// <param name="isSave">Stores the save once the name is taken.</param>
    public static async Flow CheckCroutine(Result result, string text, MiscData.InputSettingDataSet.Type inputType,
        Action<string> callback, Func<string, string>? getMessageFunc = null, bool isSave = false)
    {
        result.errorFlag = Result.ErrorFlag.None;
        text = text.Trim().Replace("\n", "", StringComparison.Ordinal);
        var (isBad, isUnknown) = await CheckNgWord(text);
        result.errorFlag = (isBad ? Result.ErrorFlag.NgWord : 0) | (isUnknown ? Result.ErrorFlag.NetworkError : 0);
        if (CheckLimitOver(ref text, inputType))
            result.errorFlag |= Result.ErrorFlag.LimitOver;

        if (result.errorFlag.HasFlag(Result.ErrorFlag.NgWord))
            await Dialog.Tell(Words.Option_NameRefused);
        if (result.errorFlag.HasFlag(Result.ErrorFlag.LimitOver))
            await Dialog.Tell(Words.Option_NameTooLong);
        if (result.errorFlag.HasFlag(Result.ErrorFlag.NetworkError))
            await Dialog.Tell(inputType == MiscData.InputSettingDataSet.Type.PlayerName ? Words.Option_NameNotChecked : Words.Option_NameCheckFailed);
        if (result.errorFlag != Result.ErrorFlag.None)
            return;

        callback(getMessageFunc?.Invoke(text) ?? text);
        if (isSave)
            await save.SaveCoroutine(isForce: false);
    }
}
