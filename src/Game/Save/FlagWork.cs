/*
 * Packs the flags eight to a byte and keeps the numbers in an int array. Ids are first turned into
 * an index, which is -1 for an invalid one, and the methods test that before they touch an array.
 * Single flags are changed by bit operations on their byte, and the flag ranges go through the
 * single-flag methods. Format puts new arrays in place, so a reference taken earlier no longer
 * shows the current progress.
 */
namespace Kelvo.Save;

/// <summary>The progress of the whole game: 1024 flags and 1024 numbers. Ids run from 1; any other id reads as 0 and is never written.</summary>
public sealed class FlagWork : ISaveDataCore
{
    [Key(0, length = FlagConstants.ArrayNum)] public byte[] flags { get; set; } = new byte[FlagConstants.ArrayNum];
    [Key(1, length = WorkConstants.Max)] public int[] works { get; set; } = new int[WorkConstants.Max];

    public void Format()
    {
        flags = new byte[FlagConstants.ArrayNum];
        works = new int[WorkConstants.Max];
        // The whole range is filled first, then its first entry is overwritten; the other way
        // round that entry would be lost.
        SetWorkRange(GameProgressDefine.WORK_DUNGEON_START, GameProgressDefine.WORK_DUNGEON_END, GameProgressDefine.UNOPEND_VALUE);
        SetWork(GameProgressDefine.WORK_DUNGEON_START, GameProgressDefine.OPENED_VALUE);
    }

    public void ChangeVersion(int version) { }

    public bool CheckFlag(Flag flag)
    {
        var index = CalculateFlagIndex(flag);
        // The index test must come first: id 1025 gives -1, and -1 / 8 is 0 in C#, so its bit
        // would be that of flag 1.
        return index >= 0 && (flags[CalculateFlagAraryIndex(index)] & CalculateFlagBit(flag)) != 0;
    }

    public void SetFlag(Flag flag)
    {
        var index = CalculateFlagIndex(flag);
        if (index >= 0)
            flags[CalculateFlagAraryIndex(index)] |= CalculateFlagBit(flag);
    }

    public void ResetFlag(Flag flag)
    {
        // Reversing only a set flag clears it; without the test a clear one would be set.
        if (CheckFlag(flag))
            ReverseFlag(flag);
    }

    public void ReverseFlag(Flag flag)
    {
        var index = CalculateFlagIndex(flag);
        if (index >= 0)
            flags[CalculateFlagAraryIndex(index)] ^= CalculateFlagBit(flag);
    }

    /// <summary>Both ends included. Nothing happens if an end is out of range.</summary>
    public void SetFlagRange(Flag start, Flag end)
    {
        // Also refuses an end before the start.
        if (!IsRange(CalculateFlagIndex(start), CalculateFlagIndex(end)))
            return;
        for (var flag = start; flag <= end; flag++)
            SetFlag(flag);
    }

    public void ResetFlagRange(Flag start, Flag end)
    {
        if (!IsRange(CalculateFlagIndex(start), CalculateFlagIndex(end)))
            return;
        for (var flag = start; flag <= end; flag++)
            ResetFlag(flag);
    }

    public int GetWork(Work work)
    {
        var index = CalculateWorkArrayIndex(work);
        return index < 0 ? 0 : works[index];
    }

    public void SetWork(Work work, int value)
    {
        var index = CalculateWorkArrayIndex(work);
        if (index >= 0)
            works[index] = value;
    }

    public void ResetWork(Work work) => SetWork(work, 0);

    /// <summary>Both ends included. Nothing happens if an end is out of range.</summary>
    public void SetWorkRange(Work start, Work end, int value)
    {
        var (first, last) = (CalculateWorkArrayIndex(start), CalculateWorkArrayIndex(end));
        // The end of a C# range is exclusive, hence last + 1.
        if (IsRange(first, last))
            works.AsSpan(first..(last + 1)).Fill(value);
    }

    /// <summary>All of the values or, if they do not fit, none.</summary>
    public void SetWorkRange(Work start, short[] values)
    {
        var first = CalculateWorkArrayIndex(start);
        // Filling up to the last slot is allowed: from id 1023, index 1022, two values fit and
        // three do not.
        if (first < 0 || first + values.Length > works.Length)
            return;
        for (var i = 0; i < values.Length; i++)
            works[first + i] = values[i];
    }

    public void ResetWorkRange(Work start, Work end) => SetWorkRange(start, end, 0);

    public static int CalculateFlagIndex(Flag flag) =>
        (int)flag is > FlagConstants.Min and <= FlagConstants.Max ? (int)flag - FlagConstants.StartOffset : FlagConstants.FlagIndexInvalid;

    public static int CalculateWorkArrayIndex(Work work) =>
        (int)work is > WorkConstants.Min and <= WorkConstants.Max ? (int)work - WorkConstants.StartOffset : WorkConstants.WorkIndexInvalid;

    public static int CalculateFlagAraryIndex(int index) => index / 8;
    /// <summary>
    /// Flag 10 has index 9, so it lies in byte 1 under the bit 1 &lt;&lt; 1, which is 2.
    /// </summary>
    public static byte CalculateFlagBit(Flag flag) => (byte)(1 << ((int)flag - FlagConstants.StartOffset) % 8);
    /// <summary>
    /// Equal indexes are a range of one.
    /// </summary>
    public static bool IsEnableRangeIndex(int startIndex, int endIndex) => endIndex >= startIndex;

    private static bool IsRange(int startIndex, int endIndex) => startIndex >= 0 && endIndex >= 0 && IsEnableRangeIndex(startIndex, endIndex);
}
