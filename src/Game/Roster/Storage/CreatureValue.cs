namespace Kelvo.UI;

using SortType = UIGlimbleSortButton.SortType;

/// <summary>Writes on the cells of creatures what they are sorted by: a number, or a name.</summary>
internal static class CreatureValue
{
    public static void Write(CellParam cell, SortType sortType, Text countText, Text nameText)
    {
        countText.sceneObject.SetActive(cell.saveCharaData != null && sortType != SortType.Join);
        nameText.sceneObject.SetActive(cell.saveCharaData != null && sortType == SortType.Join);
        if (cell.saveCharaData == null)
            return;
        switch (sortType)
        {
            case SortType.Lv:
                countText.text = Words.GlimStatus_LvValue.With(cell.saveCharaData.level, 3);
                break;
            case SortType.Join:
                nameText.text = Words.GlimStatus_Nickname.With(StoredCreature.Read(cell.storageIndex));
                break;
            case SortType.Hp:
                countText.text = Words.GlimStatus_HpValue.With(StoredCreature.Read(cell.storageIndex).potential.hp, 6);
                break;
            case SortType.Atk:
                countText.text = Words.GlimStatus_AtkValue.With(StoredCreature.Read(cell.storageIndex).potential.attack, 6);
                break;
        }
    }
}
