namespace Kelvo.GameSystem;

using System.Diagnostics.CodeAnalysis;

/// <summary>Holds the one logo from the scene that brings it in to the one that sends it out.</summary>
public sealed class TitleLogoController
{
    private const float SECONDS_BEFORE_OUT = 1.5f;
    private const int ORDER_ABOVE_FADE = 2500;

    private TitleLogo? m_titleLogo;

    [MemberNotNullWhen(true, nameof(m_titleLogo))]
    public bool IsExist() => m_titleLogo.IsAlive();
    public TitleLogo? GetTitleLogo() => m_titleLogo;

    /// <summary>Only when there is none.</summary>
    public async Flow Create()
    {
        var template = new Asset<Template>("prefabs_titlelogo/Canvas_title_logo");
        await template.Prepare();
        m_titleLogo = SceneObject.Copy(template.Load()).Get<TitleLogo>();
        await m_titleLogo.Initialize();
    }

    public async Flow LoadSprite()
    {
        if (IsExist())
            await m_titleLogo.LoadSprite(hub.language);
    }

    public async Flow InEffect(TitleLogo.Type type)
    {
        if (IsExist())
            await m_titleLogo.In(type);
    }

    /// <summary>It stays in sight while the scene changes behind it, and leaves the next one.</summary>
    public void StayAboveFade()
    {
        if (IsExist())
            m_titleLogo.Get<Canvas>().sortingOrder = ORDER_ABOVE_FADE;
    }

    public async Flow OutEffect()
    {
        if (!IsExist())
            return;
        await Step.Seconds(SECONDS_BEFORE_OUT);
        if (IsExist())
            await m_titleLogo.Out();
    }

    public async Flow OutEffectAndDestroy()
    {
        await OutEffect();
        Destroy();
    }

    public void Destroy()
    {
        if (m_titleLogo.IsAlive())
        {
            EngineObject.Destroy(m_titleLogo.sceneObject);
            TitleLogo.Unload();
        }
        m_titleLogo = null;
    }
}
