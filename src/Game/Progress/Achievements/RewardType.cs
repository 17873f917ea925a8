namespace Kelvo.Achievement;

/// <summary>What a level of an achievement brings. CookRate opens the next size of pot.</summary>
public enum RewardType { None, Giftcard, SkillStone, Item, Battery, CookRate }
