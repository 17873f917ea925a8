namespace Kelvo;

using Engine;
using Kelvo.GameSystem;
using Kelvo.Message;
using Kelvo.Misc;
using Kelvo.UI;

/// <summary>Checks a name that the player has typed, and says why one can't be taken.</summary>
public static class WordCheckUtility
{
    public sealed class Result
    {
        /// <summary>None for a name that was taken.</summary>
        public ErrorFlag errorFlag;

        [Flags]
        public enum ErrorFlag { None = 0, NgWord = 1, LimitOver = 2 }
    }

    /// <param name="dialog">Has one button.</param>
    /// <param name="callback">Takes the name, without space around it.</param>
    public static IEnumerator<Step?> CheckCroutine(Result result, GeneralDialog dialog, string text, MiscData.InputSettingDataSet.Type inputType, Action<string> callback)
    {
        result.errorFlag = Result.ErrorFlag.None;
        text = text.Trim().Replace("\n", "", StringComparison.Ordinal);
        if (text.Length == 0)
        {
            result.errorFlag = Result.ErrorFlag.NgWord;
            yield return Step.Run(DialogCoroutine(dialog, 8));
        }
        else if (IsLimitOver(text, inputType))
        {
            result.errorFlag = Result.ErrorFlag.LimitOver;
            yield return Step.Run(DialogCoroutine(dialog, 9));
        }
        else
            callback(text);
    }

    private static bool IsLimitOver(string text, MiscData.InputSettingDataSet.Type inputType) =>
        text.Length > GameData.instance.miscData.inputSettingDataSet.GetData(inputType)?.GetCharacterLimit(GameData.instance.language);

    private static IEnumerator<Step?> DialogCoroutine(GeneralDialog dialog, int reason)
    {
        dialog.SetupText(DataPath.OPTION.At((int)reason).text);
        yield return Step.Run(dialog.InAndFinishCoroutine());
    }
}
