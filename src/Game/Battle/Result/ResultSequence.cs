namespace Kelvo.Battle.Result;

using Engine;
using Kelvo.GameSystem;

/// <summary>What the team brings home: the only place where the gains of a battle reach the save.</summary>
public static class ResultSequence
{
    /// <summary>Does not save.</summary>
    public static IEnumerator<Step?> UpdateSequence(Description desc)
    {
        var game = GameData.instance;
        if (desc.isApplyExp)
            foreach (var member in desc.battleManager.formationManager.members)
            {
                member.originalParameter.ApplyExp(desc.exp, game.glimbleDataManager);
                game.savedata.characterStorage.Update(member.originalParameter.SerializeSaveCharacterData(), member.storageIndex);
            }
        if (desc.isApplyDrop)
        {
            game.battleData.dropStore.Commit(game.savedata);
            game.battleData.dropStore.Clear();
        }
        yield break;
    }

    public sealed class Description
    {
        public required BattleManager battleManager;
        public BattleManager.FinishState finishState;
        public bool isApplyExp = true;
        public bool isApplyDrop = true;

        /// <summary>For each member.</summary>
        public int exp;
    }
}
