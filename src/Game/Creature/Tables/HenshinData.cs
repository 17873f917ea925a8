namespace Kelvo.Glimble;

/// <summary>The species whose shape nobody can take.</summary>
public sealed class HenshinData : DataAsset
{
    public MonsterNo[] m_ignoreMonsters = [];
}
