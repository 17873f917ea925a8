namespace Kelvo.Potential;

/// <summary>
/// The stones and skills of a creature. Its board has 3 x 3 places for stones; a full row or column earns a bonus. Beside it
/// lies a row of twelve slots: each unique skill sits on one of them and owns those to its right, up to the next skill, for
/// stones that change it. The map is made from a stored record and written back into a new one.
/// </summary>
public sealed class PotentialConnectMap
{
    private const int NONE = -1;

    private static readonly (BingoType type, int[] slots)[] s_lines =
    [
        (BingoType.Horizon_0, [0, 1, 2]), (BingoType.Horizon_1, [3, 4, 5]), (BingoType.Horizon_2, [6, 7, 8]),
        (BingoType.Vertical_0, [0, 3, 6]), (BingoType.Vertical_1, [1, 4, 7]), (BingoType.Vertical_2, [2, 5, 8]),
    ];

    private readonly int[] m_skillNodeIndexs = new int[CreatureLimits.SkillIndexMax];
    private readonly int[] m_bingoPropertyIndices = new int[CreatureLimits.BingoMax];
    private List<Bingo> m_bingos = [];
    private int m_bingoCount;
    private SkillID m_normalSkillID;
    private int m_nextActivateSlotIndex;
    private float m_nextSlotProgress;

    public PotentialConnectMap(SaveCharacterPoteintialData data) => Deserialize(data);

    public PotentialConnectMap(PotentialConnectMap copy) : this(copy.Serialize())
    {
    }

    public enum RemoveStoneMode { PassiveStone, SkillStone, All }

    /// <summary>The nine places of the board, row by row.</summary>
    public List<Slot> slots { get; private set; } = [];

    /// <summary>The links between them, first those along the rows, then those down the columns.</summary>
    public List<Link> links { get; private set; } = [];

    /// <summary>The twelve slots beside the skills, from left to right.</summary>
    public List<Slot> skillSlots { get; private set; } = [];

    /// <summary>Link n joins the skill slots n and n + 1.</summary>
    public List<Link> skillLinks { get; private set; } = [];

    public void Deserialize(SaveCharacterPoteintialData data)
    {
        slots = [.. data.attachStoneStorageID.Select((stone, index) => new Slot(index, stone))];
        links = [.. Enumerable.Range(0, LinkNum(Calculator.DictionarySlotToLinkIndex)).Select(index => new Link(index))];
        skillSlots = [.. data.attachSkillStoneStorageID.Select((stone, index) => new Slot(index, stone))];
        skillLinks = [.. Enumerable.Range(0, LinkNum(Calculator.DictionarySkillSlotToLinkIndex)).Select(index => new Link(index))];
        m_bingos = [.. Enumerable.Range(0, CreatureLimits.BingoMax).Select(_ => new Bingo())];
        SetupNodes(data);

        static int LinkNum(Dictionary<int, int[]> table) => table.Values.Max(neighbours => neighbours.Max()) + 1;
    }

    public SaveCharacterPoteintialData Serialize()
    {
        var data = SaveCharacterData.CreateEmptyCharacterPotentialData();
        data.activeSlots = CalculateActiveSlotBit();
        data.attachStoneStorageID = [.. slots.Select(slot => slot.stoneStrageID)];
        data.attachSkillStoneStorageID = [.. skillSlots.Select(slot => slot.stoneStrageID)];
        data.nextActivateSlotIndex = (sbyte)m_nextActivateSlotIndex;
        data.nextSlotProgress = m_nextSlotProgress;
        data.potentialSkill[0].skillID = (ushort)m_normalSkillID;
        for (var skill = SkillIndex.Uniq_0; skill <= SkillIndex.Uniq_2; skill++)
        {
            data.potentialSkill[(int)skill].slotIndex = (sbyte)m_skillNodeIndexs[(int)skill];
            data.potentialSkill[(int)skill].skillID = (ushort)GetSkillID(skill);
        }
        data.slotPropertyTypes = [.. slots.Select(slot => (sbyte)slot.slotPropertyType)];
        data.bingoPropertyIndices = GetBingoPropertyIndices();
        return data;
    }

    /// <summary>The neighbour of a slot, open or not; null at the edge.</summary>
    public Slot? GetSlot(int slotIndex, Slot.LinkIndex linkIndex, SlotType slotType)
    {
        var (table, all) = slotType == SlotType.SkillLink
            ? (Calculator.DictionarySkillSlotToSlotIndex, skillSlots)
            : (Calculator.DictionarySlotToSlotIndex, slots);
        return table.TryGetValue(slotIndex, out var neighbours) && neighbours[(int)linkIndex] is var neighbour and not NONE
            ? all[neighbour]
            : null;
    }

    /// <summary>The slot on which a unique skill sits.</summary>
    public Slot? GetSkillSlot(SkillIndex skillIndex) =>
        m_skillNodeIndexs[(int)skillIndex] is var index and not NONE ? skillSlots[index] : null;

    public SkillID GetSkillID(SkillIndex skillIndex) =>
        skillIndex == SkillIndex.Normal ? m_normalSkillID : GetSkillSlot(skillIndex)?.skillID ?? SkillID.Invalid;

    /// <summary>The skill that owns a slot beside it. The slot of a skill itself belongs to none.</summary>
    public SkillID GetSlotSkillID(int slotIndex)
    {
        var slot = skillSlots[slotIndex].GetLink(Slot.LinkIndex.Left);
        while (slot is { isActive: true, skillID: SkillID.Invalid })
            slot = slot.GetLink(Slot.LinkIndex.Left);
        return slot is { isActive: true } ? slot.skillID : SkillID.Invalid;
    }

    /// <summary>Whether a unique skill sits on the slot, and which.</summary>
    public bool TryGetSkillIndex(out SkillIndex skillIndex, int index)
    {
        for (skillIndex = SkillIndex.Uniq_0; skillIndex <= SkillIndex.Uniq_2; skillIndex++)
            if (index != NONE && m_skillNodeIndexs[(int)skillIndex] == index)
                return true;
        skillIndex = SkillIndex.Invalid;
        return false;
    }

    /// <summary>Where a stone lies.</summary>
    public Slot? GetStoneAttachedSlot(short stoneStorageID) =>
        slots.Concat(skillSlots).FirstOrDefault(slot => slot.stoneStrageID == stoneStorageID);

    /// <summary>The open places of the board, a bit for each.</summary>
    public ushort CalculateActiveSlotBit() =>
        slots.Where(slot => slot.isActive).Aggregate((ushort)0, (bits, slot) => Calculator.AcitivatePotentialBit(bits, slot.index));

    public int CalculateActiveSlotNum() => slots.Count(slot => slot.isActive);
    public bool IsActiveSlotAll() => CalculateActiveSlotNum() == slots.Count;
    public int CalculateSetPassiveStoneSlotNum() => slots.Count(slot => slot.isActive && slot.hasStone);
    public int CalculateUniqueSkillNum() => skillSlots.Count(slot => slot.hasSkill);

    /// <summary>The place that opens next; -1 when none is chosen.</summary>
    public int GetNextActivateSlotIndex() => m_nextActivateSlotIndex;

    public float GetNextActivateSlotProgress() => m_nextSlotProgress;

    public void SetNextActivateSlot(int slotIndex, float progress)
    {
        m_nextActivateSlotIndex = slotIndex;
        SetNextActivateSlotProgress(progress);
    }

    public void SetNextActivateSlotProgress(float progress) => m_nextSlotProgress = progress;

    /// <summary>How many lines are full. More than three do not count.</summary>
    public int GetBingoCount() => m_bingoCount;

    public Bingo? GetBingo(int index) => (uint)index < m_bingos.Count ? m_bingos[index] : null;

    /// <summary>Which of the species' bonuses the creature gets for its first, second or third line.</summary>
    public int GetBingoPropertyIndex(int bingoCount) =>
        (uint)bingoCount < m_bingoPropertyIndices.Length ? m_bingoPropertyIndices[bingoCount] : 0;

    public uint GetBingoPropertyIndices()
    {
        var bits = 0u;
        for (var line = 0; line < m_bingoPropertyIndices.Length; line++)
            bits = Calculator.SetBingoPropertyIndex(bits, line, m_bingoPropertyIndices[line]);
        return bits;
    }

    /// <summary>Opens a place of the board.</summary>
    public Slot? AddSlot(int index)
    {
        if ((uint)index >= slots.Count)
            return null;
        slots[index].isActive = true;
        SetupNodes(Serialize());
        return slots[index];
    }

    /// <summary>Closes a place of the board and forgets the stone on it.</summary>
    public void RemoveSlot(int index)
    {
        if ((uint)index >= slots.Count)
            return;
        slots[index].Clear();
        SetupNodes(Serialize());
    }

    /// <summary>Puts a unique skill on a slot. A skill that sits there already gives way only if it is to be replaced.</summary>
    public void AttachSkill(int index, SkillID skillID, SkillIndex skillIndex, bool isReplace)
    {
        if ((uint)index >= skillSlots.Count || (skillSlots[index].hasSkill && !isReplace))
            return;
        skillSlots[index].SetSkill(skillID);
        m_skillNodeIndexs[(int)skillIndex] = index;
        SetupNodes(Serialize());
    }

    /// <summary>Gives the unique skills other slots, or leaves some out. They are counted anew from the left.</summary>
    public void ArrangeSkills(IEnumerable<(int slot, SkillID skill)> skills)
    {
        var data = Serialize();
        var arranged = skills.OrderBy(static skill => skill.slot).ToArray();
        for (var i = 0; i < CreatureLimits.SkillUniqIndexMax; i++)
        {
            var entry = data.potentialSkill[CreatureLimits.SkillUniqIndexStart + i];
            entry.Format();
            if (i < arranged.Length)
                (entry.slotIndex, entry.skillID) = ((sbyte)arranged[i].slot, (ushort)arranged[i].skill);
        }
        SetupNodes(data);
    }

    public void AttachNormalSkill(SkillID skillID) => m_normalSkillID = skillID;

    /// <summary>
    /// Puts a stone on an open slot, or takes it away with -1. Whether the stone fits is for the caller to ask first:
    /// <see cref="Slot.CanAttach"/>.
    /// </summary>
    public void AttachStone(int index, short stoneStorageID, SlotType slotType)
    {
        var all = slotType == SlotType.SkillLink ? skillSlots : slots;
        if ((uint)index >= all.Count || !all[index].isActive)
            return;
        all[index].SetStoneStorageID(stoneStorageID);
        SetupBingo();
    }

    /// <summary>Takes stones off and releases them in the storage; true when there were any.</summary>
    public bool RemoveStone(PotentialStorage potentialStorage, RemoveStoneMode mode)
    {
        var isRemoved = false;
        if (mode is RemoveStoneMode.PassiveStone or RemoveStoneMode.All)
            Remove(slots);
        if (mode is RemoveStoneMode.SkillStone or RemoveStoneMode.All)
            Remove(skillSlots.Where(slot => !slot.hasSkill));
        SetupBingo();
        return isRemoved;

        void Remove(IEnumerable<Slot> from)
        {
            foreach (var slot in from.Where(slot => slot.hasStone))
            {
                potentialStorage.UnRegistAttachCharacterStorageIndex(slot.stoneStrageID);
                slot.SetStoneStorageID(NONE);
                isRemoved = true;
            }
        }
    }

    /// <summary>Brings everything but the stones in line with a record.</summary>
    private void SetupNodes(SaveCharacterPoteintialData data)
    {
        for (var i = 0; i < slots.Count; i++)
        {
            slots[i].isActive = data.IsActiveSlot(i);
            slots[i].slotPropertyType = (SlotPropertyType)data.slotPropertyTypes[i];
        }
        foreach (var slot in skillSlots)
        {
            slot.isActive = true;
            slot.slotType = SlotType.SkillLink;
            slot.slotPropertyType = SlotPropertyType.Multi;
            slot.SetSkill(SkillID.Invalid);
        }

        Calculator.CalculatePotentialActiveLink(out var activeLinks, data);
        Join(slots, links, activeLinks, Calculator.DictionarySlotToSlotIndex, Calculator.DictionarySlotToLinkIndex);
        Calculator.CalculatePotentialActiveSkillLink(out var activeSkillLinks, data);
        Join(skillSlots, skillLinks, activeSkillLinks,
            Calculator.DictionarySkillSlotToSlotIndex, Calculator.DictionarySkillSlotToLinkIndex);

        m_normalSkillID = (SkillID)data.potentialSkill[0].skillID;
        m_skillNodeIndexs[(int)SkillIndex.Normal] = NONE;
        for (var skill = CreatureLimits.SkillUniqIndexStart; skill < m_skillNodeIndexs.Length; skill++)
        {
            var stored = data.potentialSkill[skill];
            m_skillNodeIndexs[skill] = stored.slotIndex;
            if (!stored.isEmpty)
                skillSlots[stored.slotIndex].SetSkill((SkillID)stored.skillID);
        }

        SetNextActivateSlot(data.nextActivateSlotIndex, data.nextSlotProgress);
        for (var line = 0; line < m_bingoPropertyIndices.Length; line++)
            m_bingoPropertyIndices[line] = data.GetPropertyIndex(line);
        SetupBingo();
    }

    /// <summary>Lets slots know each other across the active links, and only across those.</summary>
    private static void Join(
        List<Slot> slots, List<Link> links, ushort activeLinks, Dictionary<int, int[]> neighbours, Dictionary<int, int[]> linksOfSlots)
    {
        foreach (var slot in slots)
        {
            foreach (var (there, back) in new[] { (Slot.LinkIndex.Down, Slot.LinkIndex.Up), (Slot.LinkIndex.Right, Slot.LinkIndex.Left) })
            {
                var linkIndex = linksOfSlots[slot.index][(int)there];
                if (linkIndex == NONE)
                    continue;

                var link = links[linkIndex];
                var other = slots[neighbours[slot.index][(int)there]];
                link.isActive = Calculator.IsActivePotentialBit(activeLinks, linkIndex);
                link.SetLink(Link.LinkIndex.Link1, slot);
                link.SetLink(Link.LinkIndex.Link2, other);
                slot.SetLink(there, link.isActive ? other : null);
                other.SetLink(back, link.isActive ? slot : null);
            }
        }
    }

    private void SetupBingo()
    {
        m_bingoCount = 0;
        foreach (var bingo in m_bingos)
            bingo.Clear();

        foreach (var (type, line) in s_lines)
            if (m_bingoCount < m_bingos.Count && line.All(index => slots[index].hasStone))
                m_bingos[m_bingoCount++].Setup(type, [.. line.Select(index => slots[index])]);
    }

    /// <summary>A place for a stone.</summary>
    public sealed class Slot(int index, short stoneStorageID)
    {
        private readonly Slot?[] m_links = new Slot?[(int)LinkIndex.Max];

        public enum LinkIndex { Up, Down, Left, Right, Max }

        public bool isActive { get; set; }
        public int index { get; } = index;

        /// <summary>The stone's index in the stone storage; -1 for none.</summary>
        public short stoneStrageID { get; private set; } = stoneStorageID;

        /// <summary>The skill that sits here.</summary>
        public SkillID skillID { get; private set; } = SkillID.Invalid;

        public SlotType slotType { get; set; } = SlotType.Other;
        public SlotPropertyType slotPropertyType { get; set; }

        internal bool hasStone => stoneStrageID != NONE;
        internal bool hasSkill => skillID != SkillID.Invalid;

        public void Clear()
        {
            isActive = false;
            Array.Clear(m_links);
            skillID = SkillID.Invalid;
            stoneStrageID = NONE;
        }

        public void SetSkill(SkillID skillID) => this.skillID = skillID;
        public void SetStoneStorageID(short stoneStorageID) => stoneStrageID = stoneStorageID;

        public void SetLink(LinkIndex linkIndex, Slot? slot)
        {
            if (linkIndex < LinkIndex.Max)
                m_links[(int)linkIndex] = slot;
        }

        public Slot? GetLink(LinkIndex linkIndex) => linkIndex < LinkIndex.Max ? m_links[(int)linkIndex] : null;

        /// <summary>Whether a stone of that kind fits here.</summary>
        public bool CanAttach(PotentialType potentialType, SlotPropertyType propertyType) => potentialType switch
        {
            PotentialType.SkillLink => slotType == SlotType.SkillLink,
            PotentialType.Passive => slotType == SlotType.Other
                && (slotPropertyType == SlotPropertyType.Multi || slotPropertyType == propertyType),
            _ => false,
        };

        /// <summary>Whether a stone with that main property fits here.</summary>
        public bool CanAttachByMainProperty(CommandID mainProperty)
        {
            if (slotType == SlotType.SkillLink)
                return true;
            var wanted = StoneLimits.MainPropertyCommandIDs[(int)slotPropertyType];
            return wanted == CommandID.Invalid || wanted == mainProperty;
        }

        public bool CanAttachByMainProperty(ICommand mainProperty) => CanAttachByMainProperty(mainProperty.id);

        public bool CanAttachByMainProperty(PotentialCalculator.PotentialCommandsExecutor stone) =>
            CanAttachByMainProperty(stone.GetMainPropertyID());
    }

    /// <summary>A connection between two neighbours, the first of them to the left or above.</summary>
    public sealed class Link(int index)
    {
        private readonly Slot?[] m_links = new Slot?[(int)LinkIndex.Max];

        public enum LinkIndex { Link1, Link2, Max }

        public bool isActive { get; set; }
        public int index { get; } = index;

        public void Clear() => isActive = false;

        public void SetLink(LinkIndex linkIndex, Slot? slot)
        {
            if (linkIndex < LinkIndex.Max)
                m_links[(int)linkIndex] = slot;
        }

        public Slot? GetLink(LinkIndex linkIndex) => linkIndex < LinkIndex.Max ? m_links[(int)linkIndex] : null;
    }

    /// <summary>A full line of the board.</summary>
    public sealed class Bingo
    {
        public BingoType type { get; private set; }
        public Slot[] slots { get; private set; } = [];
        public bool isBingo => type != BingoType.None;

        public void Setup(BingoType type, Slot[] slots)
        {
            this.type = type;
            this.slots = slots;
        }

        public void Clear() => Setup(BingoType.None, []);
    }
}
