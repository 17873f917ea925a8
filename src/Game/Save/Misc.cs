/*
 * Keeps a ticket count, a battery charge and two sets of seen flags as plain stored values, while
 * the limits for tickets and battery come from Surroundings at each call. Ticket changes are
 * checked first and refused whole, whereas battery changes are clamped into range. The flags are
 * packed 32 to an int: setters only turn bits on, and only Format clears them. Ids out of range
 * are ignored when set and read as false.
 */
namespace Kelvo.Save;

/// <summary>Gift tickets, the charge of the battery, and which skills and natures have been seen in battle.</summary>
public sealed class Misc : ISaveDataCore
{
    private const int SKILL_WORDS = 8;
    private const int NATURE_WORDS = 1;
    private const int NATURES = 25;

    [Key(0)] public bool isFormated { get; set; }
    [Key(1)] public int fsGiftTicketNum { get; set; }
    [Key(2)] public int battery { get; set; }
    [Key(3, length = SKILL_WORDS)] public int[] useSkillIDFlags { get; set; } = new int[SKILL_WORDS];
    [Key(4, length = NATURE_WORDS)] public int[] battleGlimSeikakuFlags { get; set; } = new int[NATURE_WORDS];

    public enum ResultFsGiftTicket { Success, NotEnough, Over }

    /// <summary>A full charge. Rewards may charge beyond it.</summary>
    public int batteryMax => Surroundings.misc.battery.batteryMax + Surroundings.batteryBonus();

    public bool isBatteryFull => battery >= batteryMax;
    public bool isBatteryOver => battery > batteryMax;
    public bool isBatteryEmpty => battery <= Surroundings.misc.battery.batteryMin;

    public void Format()
    {
        isFormated = true;
        fsGiftTicketNum = 0;
        // Takes the base maximum without the bonus that batteryMax adds.
        battery = Surroundings.misc.battery.batteryMax;
        useSkillIDFlags = new int[SKILL_WORDS];
        battleGlimSeikakuFlags = new int[NATURE_WORDS];
    }

    public void ChangeVersion(int version) { }

    public ResultFsGiftTicket GetResultFsGiftTicket(int num)
    {
        var limits = Surroundings.misc.fsGiftTicket;
        // Summed as long, so that a large num cannot wrap round and pass the limits. Both limits
        // themselves still count as Success.
        var total = (long)fsGiftTicketNum + num;
        return total < limits.min ? ResultFsGiftTicket.NotEnough : total > limits.max ? ResultFsGiftTicket.Over : ResultFsGiftTicket.Success;
    }

    /// <summary>Adds tickets or takes them away: all of them, or none if the result is no success.</summary>
    public ResultFsGiftTicket UpdateFsGiftTicket(int num)
    {
        var result = GetResultFsGiftTicket(num);
        if (result == ResultFsGiftTicket.Success)
            fsGiftTicketNum += num;
        return result;
    }

    public bool CanUpdateFsGiftTicket(int num) => GetResultFsGiftTicket(num) == ResultFsGiftTicket.Success;

    /// <summary>Whether nothing of a charge would be lost.</summary>
    public bool HasRoomForCharge(int num) => battery + num <= Surroundings.misc.battery.batterySaveMax;

    public void UpdateBattery(int num)
    {
        var limits = Surroundings.misc.battery;
        // The upper bound is batterySaveMax, not batteryMax, which lets a charge go past full.
        // What exceeds it is dropped without notice.
        battery = (int)Math.Clamp((long)battery + num, limits.batteryMin, limits.batterySaveMax);
    }

    public void SetUseSkillIDFlags(SkillID skillID)
    {
        if (!IsSkill(skillID))
            return;
        CalculateFlags((int)skillID, sizeof(int), out var index, out var bit);
        useSkillIDFlags[index] |= bit;
    }

    public bool GetUseSkillIDFlags(SkillID skillID)
    {
        if (!IsSkill(skillID))
            return false;
        CalculateFlags((int)skillID, sizeof(int), out var index, out var bit);
        return (useSkillIDFlags[index] & bit) != 0;
    }

    public void SetBattleGlimSeikakuFlags(Seikaku seikaku)
    {
        // The cast turns negative values into huge ones, so one comparison rejects both ends. All
        // 25 flags fit in the single word.
        if ((uint)seikaku < NATURES)
            battleGlimSeikakuFlags[0] |= 1 << (int)seikaku;
    }

    public bool GetBattleGlimSeikakuFlags(Seikaku seikaku) => (uint)seikaku < NATURES && (battleGlimSeikakuFlags[0] & 1 << (int)seikaku) != 0;

    /// <summary>Where the flag of an id stands in a list of words of that many bytes.</summary>
    public void CalculateFlags(int id, int byteSize, out int index, out int bit)
    {
        // With 4 bytes a word holds 32 flags: id 70 gives index 2 and bit 1 << 6, which is 64.
        index = id / (byteSize * 8);
        // The last flag of a word is the sign bit, so test a masked value with != 0, not > 0.
        bit = 1 << (id - index * byteSize * 8) % 32;
    }

    private static bool IsSkill(SkillID skillID) => (uint)skillID < SKILL_WORDS * 32;
}
