namespace Kelvo.Battle.Character;

/// <summary>What a group says about one of its enemies.</summary>
public sealed class EnemyDescription
{
    public required CharacterComponent.CommonDescription common;

    /// <summary>Its own copy.</summary>
    public required Parameter parameter;

    public required CharacterSettingParameter characterSettingParameter;
    public required EnemyAIFactory AIFactory;
    public Temper AIType;
    public Loot dropType;

    /// <summary>It leaves the following behind, and nothing else.</summary>
    public bool isFixDrop;

    public Group fixDropGroup;
    public Ingredient fixDropItem;
}
