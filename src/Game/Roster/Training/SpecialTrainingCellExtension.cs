namespace Kelvo;

/// <summary>Says what a place of the training is for.</summary>
public sealed class SpecialTrainingCellExtension : Component
{
    [Authored] private Type m_type;

    public enum Type { Training, Support }

    public Type type => m_type;
}
