namespace Kelvo.Save;

using Engine;
using Kelvo.Battle;
using Kelvo.Battle.UI;

/// <summary>
/// An expedition that was interrupted, stored so that it can go on where it was: how far it had got, and the seeds from
/// which its stage and its drops are built the same again.
/// </summary>
public sealed class BattleBreakData
{
    public const int InitSeedNum = 8;
    public const int DropSeedNum = 128;
    private const int ITEM_KINDS = 11;

    private int m_initSeedCount;
    private int m_dropSeedCount;

    [Key(0)] public bool isExist { get; set; }
    [Key(1)] public int waveIndex { get; set; }
    [Key(2, length = ITEM_KINDS)] public int[] dropItemNum { get; set; } = [];
    [Key(3)] public List<byte[]> dropStoneData { get; set; } = [];
    [Key(4)] public int dropPassiveStoneNum { get; set; }
    [Key(5)] public int dropSkillStoneNum { get; set; }
    [Key(6)] public float timer { get; set; }
    [Key(7)] public BattleManager.FinishState finishState { get; set; }
    [Key(8, length = InitSeedNum)] public int[] initSeeds { get; set; } = [];
    [Key(9, length = DropSeedNum)] public int[] dropSeeds { get; set; } = [];
    [Key(10, length = FormationData.MAX_MEMBER)] public Member[] members { get; set; } = [];
    [Key(11)] public BattlePause.EndMode endMode { get; set; }

    /// <summary>The next seed for an enemy's drops. Reading it uses it up; the last one repeats.</summary>
    public int dropSeed => dropSeeds[Math.Min(m_dropSeedCount++, DropSeedNum - 1)];

    public void Format()
    {
        dropItemNum = new int[ITEM_KINDS];
        dropStoneData = [];
        initSeeds = new int[InitSeedNum];
        dropSeeds = new int[DropSeedNum];
        members = [new(), new(), new()];
        Clear();
    }

    /// <summary>Forgets the battle, and all of it: nothing may show up in the next one.</summary>
    public void Clear()
    {
        isExist = false;
        waveIndex = 0;
        Array.Clear(dropItemNum);
        dropStoneData.Clear();
        dropPassiveStoneNum = 0;
        dropSkillStoneNum = 0;
        timer = 0;
        finishState = BattleManager.FinishState.None;
        Array.Clear(initSeeds);
        Array.Clear(dropSeeds);
        foreach (var member in members)
            member.Clear();
        endMode = BattlePause.EndMode.Continue;
        m_initSeedCount = 0;
        m_dropSeedCount = 0;
    }

    /// <summary>
    /// Draws the seeds of a new battle. From now on it can go on after a restart, so the members are whole, not at 0 HP, until
    /// their state is stored for the first time.
    /// </summary>
    public void SerializeFirst()
    {
        isExist = true;
        foreach (var member in members)
            member.hp = Member.FULL_HP;
        foreach (ref var seed in initSeeds.AsSpan())
            seed = Rng.Range(int.MinValue, int.MaxValue);
        foreach (ref var seed in dropSeeds.AsSpan())
            seed = Rng.Range(int.MinValue, int.MaxValue);
    }

    /// <summary>
    /// Everything random until <see cref="ResetInitSeed"/> comes out as it did when the battle was first set up. An index out of
    /// range takes the seeds in turn; the last one repeats.
    /// </summary>
    public void SetInitSeed(int index) =>
        GameRandom.InitSeed(initSeeds[index is >= 0 and < InitSeedNum ? index : Math.Min(m_initSeedCount++, InitSeedNum - 1)]);

    public void ResetInitSeed() => GameRandom.ReturnState();

    public void DeserializeForTitle(out int waveIndex) => waveIndex = this.waveIndex;

    /// <summary>A member of the team, in the order of the formation.</summary>
    public sealed class Member
    {
        public const int FULL_HP = int.MaxValue;

        [Key(0)] public int hp { get; set; } // more than the member can have counts as full
        [Key(1)] public float revivalSecondCount { get; set; }

        public void Format() => Clear();

        public void Clear()
        {
            hp = 0;
            revivalSecondCount = 0;
        }
    }
}
