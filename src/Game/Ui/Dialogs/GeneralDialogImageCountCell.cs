/*
 * Fills a dialog cell with a sprite and a count text; the short Setup forwards to the long one
 * with a fixed wording and a keta of 3.
 */
namespace Kelvo.UI;

/// <summary>A picture with a number beside it.</summary>
public sealed class GeneralDialogImageCountCell : Component
{
    [Authored] private SceneObject m_cellObj;
    [Authored] private Image m_cellImage;
    [Authored] private Text m_cellCountText;

    public SceneObject CellObj => m_cellObj;
    public Image CellImage => m_cellImage;
    public Text CellCountText => m_cellCountText;

    public void Setup(Sprite? sprite, int count) => Setup(sprite, count, Words.CountSystem_RewardTimes, 3);

    public void Setup(Sprite? sprite, int count, Words words, uint keta,
        NumberDispType dispType = NumberDispType.NUM_DISP_LEFT, NumberCodeType codeType = NumberCodeType.NUM_CODE_HANKAKU, bool isCountOff = false)
    {
        m_cellImage.sprite = sprite;
        // Has to come before words.text is read, so that the text can take up the number in slot
        // 0.
        messages.RegisterNumber(0, count, keta, dispType, codeType);
        m_cellCountText.text = words.text;
        // Set on each call, so a cell reused after isCountOff shows its count again.
        m_cellCountText.sceneObject.SetActive(!isCountOff);
    }
}
