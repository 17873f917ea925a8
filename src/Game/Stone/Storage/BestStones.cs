namespace Kelvo.CustomMonster;

/// <summary>Finds the stones that help a creature most, for each open and empty place of its board.</summary>
public static class BestStones
{
    public readonly record struct Choice(int slotIndex, short stoneStorageID);

    private readonly record struct Gain(short stoneStorageID, float? value, float? percent)
    {
        /// <summary>What the creature would have with this stone alone.</summary>
        public float Score(float baseValue) => PotentialCalculator.CalculateValue(baseValue, value ?? 0, 0, percent ?? 0, 0);
    }

    /// <param name="creature">With the values that its present stones give it.</param>
    /// <param name="freeStones">Those that no creature wears, in the order of the storage.</param>
    public static List<Choice> Choose(Parameter creature, IEnumerable<SortStoneParam> freeStones)
    {
        // Of stones that help alike, the one with more properties is worn, then the one of higher rank.
        var stones = freeStones.Where(static stone => stone.executor.header?.potentialType == PotentialType.Passive)
            .OrderByDescending(static stone => stone.executor.commands.Count).ThenByDescending(static stone => stone.executor.GetHeader().rank).ToList();
        var choices = new List<Choice>();
        // Places for any stone take what the others have left.
        Fill(SlotPropertyType.Hp, creature.calc.hp);
        Fill(SlotPropertyType.Attack, creature.calc.attack);
        Fill(SlotPropertyType.Multi, 0);
        return choices;

        void Fill(SlotPropertyType place, float baseValue)
        {
            var places = creature.potentialConnectMap.slots.Where(slot => slot.isActive && !slot.hasStone && slot.slotPropertyType == place);
            var best = stones.Where(stone => !choices.Exists(choice => choice.stoneStorageID == stone.stoneStorageID))
                .Select(stone => GainOf(stone, place, creature))
                .Where(static gain => gain.value != null || gain.percent != null)
                .OrderByDescending(gain => gain.Score(baseValue)).ThenByDescending(static gain => gain.value != null)
                .ThenByDescending(static gain => gain.value ?? gain.percent);
            choices.AddRange(places.Zip(best.ToList(), static (slot, gain) => new Choice(slot.index, gain.stoneStorageID)));
        }
    }

    /// <summary>What a stone adds to the values that count for a place; null where it has no such property.</summary>
    private static Gain GainOf(SortStoneParam stone, SlotPropertyType place, Parameter creature)
    {
        float? value = null, percent = null;
        foreach (var command in stone.executor.commands)
        {
            var (property, isPercent, isForOneType) = command.id switch
            {
                CommandID.Parameter_HpValue => (SlotPropertyType.Hp, false, false),
                CommandID.Parameter_HpValueType => (SlotPropertyType.Hp, false, true),
                CommandID.Parameter_HpPercent => (SlotPropertyType.Hp, true, false),
                CommandID.Parameter_HpPercentType => (SlotPropertyType.Hp, true, true),
                CommandID.Parameter_AttackValue => (SlotPropertyType.Attack, false, false),
                CommandID.Parameter_AttackValueType => (SlotPropertyType.Attack, false, true),
                CommandID.Parameter_AttackPercent => (SlotPropertyType.Attack, true, false),
                CommandID.Parameter_AttackPercentType => (SlotPropertyType.Attack, true, true),
                _ => (SlotPropertyType.Max, false, false),
            };
            if (property == SlotPropertyType.Max || (place != SlotPropertyType.Multi && place != property)
                || (isForOneType && command.glimType != creature.type1 && command.glimType != creature.type2))
                continue;
            if (isPercent)
                percent = (percent ?? 0) + command.GetValue();
            else
                value = (value ?? 0) + command.GetValue();
        }
        return new(stone.stoneStorageID, value, percent);
    }
}
