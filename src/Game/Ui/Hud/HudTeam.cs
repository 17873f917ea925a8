namespace Kelvo.UI;

using Kelvo.GameSystem;
using Kelvo.Glimble;

/// <summary>The player's team with its stones, as far as the HUD shows its strength.</summary>
internal static class HudTeam
{
    public static List<Parameter> Load()
    {
        var (save, manager) = (GameData.instance.savedata, GameData.instance.glimbleDataManager);
        var team = new List<Parameter>();
        foreach (var member in save.battleData.selectFormationData.memberDatas)
        {
            if (member.isEmpty || save.characterStorage.GetData(member.storageIndex) is not { } record)
                continue;
            var parameter = new Parameter(new Parameter.Description { characterData = record, glimbleDataManager = manager });
            parameter.ApplyPotential(manager.CreatePotentialResult(member.storageIndex));
            team.Add(parameter);
        }
        return team;
    }

    /// <summary>What the members gain who are of an element. Each product is cut to a whole number by itself.</summary>
    public static int CalculateTypeBonus(IEnumerable<Parameter> team, Type type, float atkRatio, float hpRatio) => team
        .Where(member => member.type1 == type || member.type2 == type)
        .Sum(member => (int)(member.potential.attack * atkRatio) + (int)(member.potential.hp * hpRatio) - member.potential.attack - member.potential.hp);
}
