namespace Kelvo;

public static class MathUtility
{
    /// <summary>The same direction between 0 and 360 degrees. A full turn stays one.</summary>
    public static float NormalizeDegree(float degree)
    {
        if (degree is >= 0 and <= 360)
            return degree;
        var rest = degree % 360;
        return rest < 0 ? rest + 360 : rest;
    }

    /// <summary>
    /// Cuts off what lies behind that many decimal places, so that a shown number never promises more than there is. It counts in
    /// decimal places as they are written: 0.7 stays 0.7.
    /// </summary>
    public static float ToRoundDown(float dValue, int iDigits)
    {
        // So large, or not a number at all: it has no decimal places.
        if (!(MathF.Abs(dValue) < 1 << 24))
            return dValue;
        var power = (decimal)Math.Pow(10, iDigits);
        return (float)(Math.Truncate((decimal)dValue * power) / power);
    }
}
