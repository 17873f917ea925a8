namespace Kelvo.UI;

using Engine;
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
        var game = GameData.instance;
        var parameter = new Parameter(new Parameter.Description
        {
            characterData = game.savedata.characterStorage.GetData(storageIndex)!,
            glimbleDataManager = game.glimbleDataManager,
        });
        parameter.ApplyPotential(game.glimbleDataManager.CreatePotentialResult(storageIndex));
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
                countText.text = Number(cell.saveCharaData.level, 3, Label.MsgGlimStatus_GlimStatus_LvValue);
                break;
            case SortType.Join:
                MessageManager.instance.RegisterNickName(0, Read(cell.storageIndex));
                nameText.text = MessageManager.instance.GetMessage(DataPath.GLIM_STATUS, Label.MsgGlimStatus_GlimStatus_nickname);
                break;
            case SortType.Hp:
                countText.text = Number(Read(cell.storageIndex).potential.hp, 6, Label.MsgGlimStatus_GlimStatus_HpValue);
                break;
            case SortType.Atk:
                countText.text = Number(Read(cell.storageIndex).potential.attack, 6, Label.MsgGlimStatus_GlimStatus_AtkValue);
                break;
        }
    }

    private static string Number(int value, uint digits, Label label)
    {
        MessageManager.instance.RegisterNumber(0, value, digits, NumberDispType.NUM_DISP_LEFT, NumberCodeType.NUM_CODE_HANKAKU);
        return MessageManager.instance.GetMessage(DataPath.GLIM_STATUS, label);
    }
}
