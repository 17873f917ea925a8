namespace Kelvo.BaseCamp;

/// <summary>The islet of the camp, with its fire that never quite keeps still.</summary>
public sealed class CampIsle : Component
{
    private const float FLICKER = 0.09f;

    [Authored] private Template m_land;
    [Authored] private Lamp m_fire;

    private float m_reach;

    protected override void OnCreated()
    {
        SceneObject.Copy(m_land, transform);
        m_reach = m_fire.reach;
    }

    protected override void OnUpdate()
    {
        var now = (float)Time.now;
        m_fire.reach = m_reach * (1 + FLICKER * (MathF.Sin(now * 9) + MathF.Sin(now * 13.7f)) / 2);
    }
}
