namespace Kelvo.UI;

using Engine;
using Kelvo.Glimble;
using Kelvo.Potential;
using Kelvo.Save;

/// <summary>The picture of a creature's board: its skills, its stones and what they add up to.</summary>
public sealed class CharmBoard : Component
{
    /// <summary>Only the first one can be touched.</summary>
    public enum CharmBoardType { CustomMonster, CustomTeam, Result, Length }

    public sealed class Description
    {
        public CharmBoardType charmBoardType;
        public required Parameter parameter;
        public required GlimbleDataManager glimbleDataManager;
        public required PotentialDataManager potentialDataManager;
        public required PotentialStorage potentialStorage;
        public required CreatePotentialExecutor createPotentialExecutor;
        public required PotentialCommandManager potentialCommandManager;
        public required Transform parent;
        public Transform? operationField;
    }

    public IEnumerator<Step?> SetupCharmBoard(Description desc, bool withSE) => throw new NotImplementedException();
    public IEnumerator<Step?> UpdateCharmBoard(Parameter parameter, bool withSE) => throw new NotImplementedException();
}
