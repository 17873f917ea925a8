namespace Kelvo.Glimble;

using Engine;

/// <summary>The species whose shape nobody can take.</summary>
public sealed class HenshinData : DataAsset
{
    public MonsterNo[] m_ignoreMonsters = [];
}
