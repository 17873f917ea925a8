namespace Kelvo.Save;

/// <summary>The creature book: what the player has beaten and scouted of each species. It only grows.</summary>
public sealed class GlimbleMemory : ISaveDataCore
{
    public const int SCOUT_COUNT_MAX = 999;
    private const int SPECIES = (int)MonsterNo.Max - 1;
    private const int FLAG_BYTES = SPECIES / 8 + 1;

    private readonly List<MonsterNo> m_list = new(SPECIES + 1);
    private bool m_isDirty = true;

    [Key(0, length = FLAG_BYTES)] public byte[] winFlags { get; set => field = Fill(value, FLAG_BYTES); } = new byte[FLAG_BYTES]; // bit n is species n: bit 0 stays unused
    [Key(1, length = SPECIES)] public ushort[] scoutCounts { get; set => field = Fill(value, SPECIES); } = new ushort[SPECIES]; // entry n - 1 is species n
    [Key(2, length = FLAG_BYTES)] public byte[] scoutRareFlags { get; set => field = Fill(value, FLAG_BYTES); } = new byte[FLAG_BYTES];

    public void Format()
    {
        winFlags = new byte[FLAG_BYTES];
        scoutCounts = new ushort[SPECIES];
        scoutRareFlags = new byte[FLAG_BYTES];
        m_isDirty = true;
    }

    public void ChangeVersion(int version) { }

    public void SetWinFlag(int monsterNo)
    {
        winFlags[monsterNo / 8] |= (byte)(1 << monsterNo % 8);
        m_isDirty = true;
    }

    public bool GetWinFlag(int monsterNo) => (winFlags[monsterNo / 8] & 1 << monsterNo % 8) != 0;

    public void AddScoutCount(int monsterNo)
    {
        if (!IsSpecies(monsterNo))
            return;

        ref var count = ref scoutCounts[monsterNo - 1];
        if (count == 0)
        {
            Surroundings.countAchievement(AwardID.Key_ZukanGet);
            Surroundings.countAchievement(AwardID.ZukanGet);
            // The whole book is every kind but the one that it hides until it joins.
            if (monsterNo != (int)MonsterNo.Pipkember)
                Surroundings.countAchievement(AwardID.ZukanFull);
        }
        count = (ushort)Math.Min(count + 1, SCOUT_COUNT_MAX);
        if (count == 1)
            KPIManager.SendZukanCount(GetScoutCount());
        m_isDirty = true;
    }

    public int GetScoutCount(int monsterNo) => IsSpecies(monsterNo) ? scoutCounts[monsterNo - 1] : 0;

    /// <summary>How many species have been scouted.</summary>
    public int GetScoutCount() => scoutCounts.Count(count => count > 0);

    public void SetScoutRareFlag(int monsterNo) => scoutRareFlags[monsterNo / 8] |= (byte)(1 << monsterNo % 8);
    public bool GetScoutRareFlag(int monsterNo) => (scoutRareFlags[monsterNo / 8] & 1 << monsterNo % 8) != 0;

    /// <summary>Every species beaten or scouted, in the order of their numbers. The same list each time: read it only.</summary>
    public List<MonsterNo> GetWinOrScoutList()
    {
        if (m_isDirty)
        {
            m_list.Clear();
            for (var number = 1; number <= SPECIES; number++)
                if (GetWinFlag(number) || GetScoutCount(number) > 0)
                    m_list.Add((MonsterNo)number);
            m_isDirty = false;
        }
        return m_list;
    }

    /// <summary>An older version of the game may have had fewer species.</summary>
    private static T[] Fill<T>(T[] entries, int count)
    {
        if (entries?.Length < count)
            Array.Resize(ref entries, count);
        return entries!;
    }

    private static bool IsSpecies(int monsterNo) => monsterNo is >= 1 and <= SPECIES;
}
