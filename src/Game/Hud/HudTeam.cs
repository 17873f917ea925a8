namespace Kelvo.UI;

/// <summary>The player's team with its stones, as far as the HUD shows its strength.</summary>
internal static class HudTeam
{
    public static List<Parameter> Load()
    {
        return
        [
            .. save.battleData.selectFormationData.memberDatas
                .Where(member => !member.isEmpty && save.characterStorage.GetData(member.storageIndex) != null)
                .Select(static member => StoredCreature.Read(member.storageIndex)),
        ];
    }

    /// <summary>What the members gain who are of an element, as far as a creature can grow. Each product is cut to a whole number by itself.</summary>
    public static int CalculateTypeBonus(IEnumerable<Parameter> team, Element type, float atkRatio, float hpRatio) => team
        .Where(member => member.type1 == type || member.type2 == type)
        .Sum(member => Calculator.ClampAtk((int)(member.potential.attack * atkRatio)) - member.potential.attack + Calculator.ClampHp((int)(member.potential.hp * hpRatio)) - member.potential.hp);
}
