namespace Kelvo.UI;

using Engine;
using Kelvo.Battle.Skill;
using Kelvo.GameSystem;
using Kelvo.Glimble;
using Kelvo.Message;
using SortType = UIGlimbleSortButton.SortType;

/// <summary>Writes on the cells of creatures what they are sorted by: a number, or a name.</summary>
internal static class CreatureValue
{
    /// <summary>A stored creature with what its stones add.</summary>
    public static Parameter Read(int storageIndex)
    {
        var save = GameData.instance.savedata;
        var parameter = SkillUtility.CreateParameter(storageIndex, save.characterStorage);
        parameter.ApplyPotential(SkillUtility.CreatePotentialResult(storageIndex, save.characterStorage, save.potentialStorage));
        return parameter;
    }

    public static void Write(CellParam cell, SortType sortType, Text countText, Text nameText)
    {
        if (cell.saveCharaData == null)
            return;
        countText.sceneObject.SetActive(sortType != SortType.Join);
        nameText.sceneObject.SetActive(sortType == SortType.Join);
        switch (sortType)
        {
            case SortType.Lv:
                countText.text = Words.GlimStatus_LvValue.With(cell.saveCharaData.level, 3);
                break;
            case SortType.Join:
                nameText.text = Words.GlimStatus_nickname.With(Read(cell.storageIndex));
                break;
            case SortType.Hp:
                countText.text = Words.GlimStatus_HpValue.With(Read(cell.storageIndex).potential.hp, 6);
                break;
            case SortType.Atk:
                countText.text = Words.GlimStatus_AtkValue.With(Read(cell.storageIndex).potential.attack, 6);
                break;
        }
    }
}
