namespace Kelvo.Battle;

/// <summary>The weather of a place: what falls there, and how much it leaves of the light that comes from everywhere.</summary>
public sealed class BattleRenderSetting
{
    public Color m_ambientColor = Color.white;
    public Template? m_screenEffect;

    public Color ambientColor => m_ambientColor;

    /// <summary>Tones down the light of a place that has just been created, if it has one of its own.</summary>
    public void Shade(Scenery place)
    {
        if (!place.isActiveAndEnabled)
            return;
        var share = new Vector3(m_ambientColor.r, m_ambientColor.g, m_ambientColor.b);
        (place.sky, place.ground) = (place.sky * share, place.ground * share);
    }

    public SceneObject? CreateScreenEffect() => m_screenEffect is { } template ? SceneObject.Copy(template) : null;
}
