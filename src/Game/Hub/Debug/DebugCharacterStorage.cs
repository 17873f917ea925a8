namespace Kelvo.Debug;

/// <summary>The friends of a save that is made for tests, and for looking at screens.</summary>
public sealed class DebugCharacterStorage : DataAsset
{
    public int SelectFormationIndex;
    public Formation[] Formations = [new()];
    public Character[] Characters = [new()];

    public sealed class Formation
    {
        public Member[] Members = [new(), new(), new()];
    }

    public sealed class Member
    {
        /// <summary>Of <see cref="Characters"/>; -1 for an empty place.</summary>
        public int StorageIndex = -1;
    }

    /// <summary>What is left out is drawn, as for any new friend.</summary>
    public sealed class Character
    {
        public ushort MonsterNo = 1;
        public byte Level = 1;
        public int Hp;
        public int Attack;

        /// <summary>The open places of the board, with commas between them.</summary>
        public string ActiveSlots = "";

        public string Name = "なかま";
        public SkillRangeType SkillRangeType;
        public Skill[] Skills = [new(), new(), new()];
    }

    public sealed class Skill
    {
        public sbyte SlotIndex = -1;
        public SkillID SkillID = SkillID.Invalid;
    }
}
