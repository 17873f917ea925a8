namespace Kelvo.Goods;

/// <summary>Where goods go at the camp: three kinds that the player places, then facilities with a place of their own.</summary>
public enum Category { Arch, SizeL, SizeS, PCharmCustom, PStoneCustom, Trade, OptionButton, GoodsButton, Max }
