namespace Kelvo.CustomMonster;

using Engine;
using Kelvo.Battle.Skill;
using Kelvo.Potential;

/// <summary>The manager of the screen on which a creature gets its stones.</summary>
public sealed class CustomMonsterManager
{
    /// <summary>What a cell of the board or of the stone storage shows, so that both can be dragged alike.</summary>
    public sealed record CellParam
    {
        public SceneObject? cellObj { get; init; }

        /// <summary>On its board; -1 for a stone of the storage.</summary>
        public int slotIndex { get; init; } = -1;

        public SkillID skillID { get; init; } = SkillID.Invalid;

        /// <summary>The stone's key in the stone storage; -1 for none.</summary>
        public short stoneStorageID { get; init; } = -1;

        /// <summary>The slot is open.</summary>
        public bool isActive { get; init; }

        public IconController? iconController { get; init; }

        /// <summary>Whose stone it is; -1 for nobody's.</summary>
        public int monsterStorageIndex { get; init; } = -1;

        /// <summary>The unpacked stone.</summary>
        public PotentialCalculator.PotentialCommandsExecutor? executor { get; init; }

        public PotentialType potentialType { get; init; } = PotentialType.Max;
        public StoneGraphicType graphicType { get; init; }
        public SlotPropertyType propertyType { get; init; }
    }
}
