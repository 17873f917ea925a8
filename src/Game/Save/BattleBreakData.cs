namespace Kelvo.Save;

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
    [Key(10, length = SavedTeam.MAX_MEMBER)] public Member[] members { get; set; } = [];
    [Key(11)] public BattlePause.EndMode endMode { get; set; }
    [Key(12)] public int revivalCount { get; set; }

    /// <summary>How many enemies of each group were defeated: not all that are gone.</summary>
    [Key(13)] public int[] defeated { get; set; } = [];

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
        revivalCount = 0;
        defeated = [];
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

    /// <summary>Stores how far the battle has got. The state of each member is stored with <see cref="Member.Serialize"/>.</summary>
    public void Serialize(int waveIndex, float timer, BattleManager.FinishState finishState, BattlePause.EndMode endMode, DropStore dropStore)
    {
        this.waveIndex = waveIndex;
        this.timer = timer;
        this.finishState = finishState;
        this.endMode = endMode;
        foreach (var (item, count) in dropStore.itemDictionary)
            dropItemNum[(int)item] = count;
        dropStoneData = [.. dropStore.stones];
        dropPassiveStoneNum = dropStore.passiveStoneNum;
        dropSkillStoneNum = dropStore.skillStoneNum;
    }

    /// <summary>Gives back what <see cref="Serialize"/> has stored; the drops are added to the store.</summary>
    public void Deserialize(
        out int waveIndex, out float timer, out BattleManager.FinishState finishState, out BattlePause.EndMode endMode, DropStore dropStore)
    {
        waveIndex = this.waveIndex;
        timer = this.timer;
        finishState = this.finishState;
        endMode = this.endMode;
        for (var item = 0; item < dropItemNum.Length; item++)
            if (dropItemNum[item] != 0)
                dropStore.AddItem((Ingredient)item, dropItemNum[item]);
        foreach (var stone in dropStoneData)
            dropStore.AddStone(stone, PotentialType.Max); // counted below
        dropStore.passiveStoneNum = dropPassiveStoneNum;
        dropStore.skillStoneNum = dropSkillStoneNum;
    }

    public void DeserializeForTitle(out int waveIndex) => waveIndex = this.waveIndex;

    /// <summary>A member of the team, in the order of the formation.</summary>
    public sealed class Member
    {
        public const int FULL_HP = int.MaxValue;

        [Key(0)] public int hp { get; set; } // more than the member can have counts as full
        [Key(1)] public float revivalSecondCount { get; set; }

        /// <summary>How often each unique skill was used.</summary>
        [Key(2, length = (int)SkillIndex.UniqMax)] public int[] skillUses { get; set; } = new int[(int)SkillIndex.UniqMax];

        public void Format() => Clear();

        public void Clear()
        {
            Serialize(0, 0);
            Array.Clear(skillUses);
        }

        public void Serialize(int hp, float revivalSecondCount)
        {
            this.hp = hp;
            this.revivalSecondCount = revivalSecondCount;
        }

        /// <summary>What a whole member has to suffer to be as it was.</summary>
        public int CalculateDamage(int hpMax) => Math.Max(hpMax - hp, 0);
    }
}
