namespace Kelvo.Message;

using System.Text;

public enum NumberDispType
{
    /// <summary>Without leading zeros.</summary>
    NUM_DISP_LEFT,

    NUM_DISP_ZERO,
}

public enum NumberCodeType
{
    /// <summary>Full width, as East Asian letters.</summary>
    NUM_CODE_ZENKAKU,

    NUM_CODE_HANKAKU,
    NUM_CODE_DEFAULT = 1,
}

/// <summary>Turns numbers into the text of messages.</summary>
public static class MessageUtil
{
    private static readonly uint[] NumLower = [1, 10, 100, 1000, 10000, 100000, 1000000, 10000000, 100000000, 1000000000];

    private readonly record struct Symbols(string digits, char minus, char point);

    /// <summary>The digits, then what stands for a number that has too many of them.</summary>
    private static readonly Symbols s_wide = new("０１２３４５６７８９？", 'ー', '．');
    private static readonly Symbols s_narrow = new("0123456789?", '-', '.');

    /// <param name="keta">How many digits there are room for, 1 to 10.</param>
    public static string NumberToString(int number, uint keta, NumberDispType dispType, NumberCodeType codeType) =>
        strnum_core((uint)Math.Abs((long)number), number < 0, keta, dispType, codeType);

    public static string strnum_core(uint number, bool bMinus, uint keta, NumberDispType dispType, NumberCodeType codeType)
    {
        var symbols = codeType == NumberCodeType.NUM_CODE_HANKAKU ? s_narrow : s_wide;
        var text = new StringBuilder();
        if (bMinus)
            text.Append(symbols.minus);
        var hasBegun = dispType == NumberDispType.NUM_DISP_ZERO;
        for (var place = (int)Math.Clamp(keta, 1, 10) - 1; place >= 0; place--)
        {
            var digit = number / NumLower[place];
            number %= NumLower[place];
            hasBegun |= digit != 0 || place == 0;
            if (hasBegun)
                text.Append(symbols.digits[(int)Math.Min(digit, 10)]);
        }
        return text.ToString();
    }

    /// <summary>With decimals; the last one is rounded, also into the whole number.</summary>
    public static string NumberToString(float number, uint keta_int, uint keta_dec, NumberDispType dispType, NumberCodeType codeType)
    {
        if (keta_dec is 0 or >= 10)
            return strnum_core((uint)MathF.Abs(number), number < 0, keta_int, dispType, codeType);
        var unit = NumLower[keta_dec];
        var scaled = (ulong)(MathF.Abs(number) * unit + 0.5f);
        return strnum_core((uint)(scaled / unit), number < 0, keta_int, dispType, codeType)
            + (codeType == NumberCodeType.NUM_CODE_HANKAKU ? s_narrow : s_wide).point
            + strnum_core((uint)(scaled % unit), false, keta_dec, NumberDispType.NUM_DISP_ZERO, codeType);
    }
}
