namespace Kelvo.Battle.Field;

/// <summary>Marks where on a chip something breakable stands.</summary>
public sealed class MapChipObject : Component
{
    [Authored] public Template? m_template;
}
