namespace Kelvo.Battle;

using Engine;

/// <summary>The light of a place, and what falls or drifts in front of the camera there.</summary>
public sealed class BattleRenderSetting
{
    public Color m_ambientColor = Color.white;
    public Template? m_screenEffect;

    public Color ambientColor => m_ambientColor;

    public SceneObject? CreateScreenEffect() => m_screenEffect is { } template ? SceneObject.Copy(template) : null;
}
