namespace Kelvo.Goods;

/// <summary>Something that the player can own for good, with its bonus.</summary>
public sealed class GoodsData
{
    public const int EffectValueMax = 2;

    public int id;
    public int mstxtID; // label of its name and of its description
    public Category category;
    public string modelPath = "";
    public string iconPath = "";
    public EffectID effectID;
    public float[] effectValues = new float[EffectValueMax]; // what they mean depends on the effect
    public Direction direction;

    public Sprite? LoadIcon() => resources.LoadAssetBundle<Sprite>("textures_goods", iconPath);
}
