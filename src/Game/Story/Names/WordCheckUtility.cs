namespace Kelvo;

/// <summary>Checks a name that the player has typed, and says why one can't be taken. Players and creatures pass the same check.</summary>
public static class WordCheckUtility
{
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

    /// <summary>Returns the name without space around it; nothing if it can't be taken, and then the player knows why.</summary>
    public static async Flow<string?> CheckCroutine(string text, MiscData.InputSettingDataSet.Type inputType)
    {
        text = text.Trim().Replace("\n", "", StringComparison.Ordinal);
        var (isBad, isUnknown) = await CheckNgWord(text);
        var isTooLong = CheckLimitOver(ref text, inputType);
        if (isBad)
            await Dialog.Tell(Words.Option_NameRefused);
        if (isTooLong)
            await Dialog.Tell(Words.Option_NameTooLong);
        if (isUnknown)
            await Dialog.Tell(inputType == MiscData.InputSettingDataSet.Type.PlayerName ? Words.Option_NameNotChecked : Words.Option_NameCheckFailed);
        return isBad || isTooLong || isUnknown ? null : text;
    }
}
