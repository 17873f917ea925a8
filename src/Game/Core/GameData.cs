namespace Kelvo.GameSystem;

using Kelvo.Battle.Skill;
using Kelvo.Cook;
using Kelvo.Glimble;
using Kelvo.Goods;
using Kelvo.Item;
using Kelvo.Misc;
using Kelvo.Potential;

/// <summary>
/// The hub of the running game: the tables that many screens share, the save, and the records through which one scene hands
/// its choices to the next. There is one, from the start of the program to its end.
/// </summary>
public sealed class GameData : SingletonMonoBehaviourBase<GameData>
{
    public MiscData miscData { get; internal set; } = new();
    public ItemDataSet itemDataSet { get; internal set; } = new();
    public GoodsDataSet goodsDataSet { get; internal set; } = new();
    public CookRecipeDataSet cookRecipeDataSet { get; internal set; } = new();
    public CookRarityDataSet cookRarityDataSet { get; internal set; } = new();
    public CookVolumeDataSet cookVolumeDataSet { get; internal set; } = new();

    public SkillDataResourceSet skillDataResourceSet { get; internal set; } = new();

    public GlimbleDataManager glimbleDataManager { get; internal set; } = new();
    public PotentialDataManager potentialDataManager { get; internal set; } = new();

    public GoodsEffectParameter goodsEffectParameter { get; } = new();
}
