/*
 * Keeps two backgrounds and two effects and switches them on and off as the steps of an evolution
 * arrive. Prepare is awaited first: it creates what is missing, keeps it for later evolutions and
 * forgets the last step. OnEvolve then acts on each step unless it repeats the one just before.
 */
namespace Kelvo.UI;

using static GlimbleStatusController;

/// <summary>What is seen behind and around creatures that evolve. It follows whichever of them comes to a step first.</summary>
internal sealed class EvolveScenery
{
    /// <summary>All render fields see it.</summary>
    private const int LAYER = 28;

    private SceneObject? m_before;
    private SceneObject? m_after;
    private EffectSimple? m_in;
    private EffectSimple? m_out;
    private EvolveNotify m_last;

    public Shader shader => field ??= Shader.Find("Custom/Kv/SimpleBaseEvolve");

    public async Flow Prepare()
    {
        // Both backgrounds are assigned together after both have loaded, so testing one is enough.
        if (m_before == null)
        {
            var (before, after) = (new Asset<Template>("fbx_evolve/evolve_background_blue"), new Asset<Template>("fbx_evolve/evolve_background_yellow"));
            await Step.All(before.Prepare(), after.Prepare());
            (m_before, m_after) = (Create(before.Load()), Create(after.Load()));
        }
        m_in ??= Take(Types.E_evolve_in);
        await Step.nextFrame;
        m_out ??= Take(Types.E_evolve_out);
        await Step.nextFrame;
        // Lets the first step of the next evolution through, whatever the last one ended with.
        m_last = EvolveNotify.None;

        static SceneObject Create(Template template)
        {
            var background = SceneObject.Copy(template);
            background.SetLayerRecursively(LAYER);
            background.SetActive(false);
            return background;
        }
    }

    private EffectSimple? Take(Types type)
    {
        // Not deleted after playing, because the same effect is started again for later
        // evolutions. If the cast gives null, the next Prepare tries again.
        var effect = effects.Create(type, Vector3.Zero, Quaternion.Identity, isAutoDelete: false) as EffectSimple;
        effect?.sceneObject.SetLayerRecursively(LAYER);
        effect?.sceneObject.SetActive(false);
        return effect;
    }

    public void OnEvolve(EvolveNotify step)
    {
        // Two creatures that both send EffectInStart start the effect once. When each sends
        // EffectInEnd and BackSwap in turn, the second pair gets through but only sets the same
        // states again.
        if (step == m_last)
            return;
        m_last = step;
        switch (step)
        {
            case EvolveNotify.BackBeforeActive:
                m_before?.SetActive(true);
                break;
            case EvolveNotify.EffectInStart:
                Start(m_in);
                break;
            case EvolveNotify.EffectInEnd:
                m_in?.sceneObject.SetActive(false);
                break;
            case EvolveNotify.BackSwap:
                m_before?.SetActive(false);
                m_after?.SetActive(true);
                break;
            case EvolveNotify.EffectOutStart:
                Start(m_out);
                break;
            case EvolveNotify.EffectOutEnd:
                m_out?.sceneObject.SetActive(false);
                break;
            case EvolveNotify.BackAfterDeactive:
                m_after?.SetActive(false);
                break;
        }
    }

    private static void Start(EffectSimple? effect)
    {
        effect?.sceneObject.SetActive(true);
        effect?.Play();
    }
}
