/*
 * Plays one evolution from beginning to end. Play builds the old and the new model in a render
 * field and opens the window, then runs Glow, the status update and Change in that order before
 * closing it. A body on the battle field joins as a second pair in the same list, so both pairs
 * move in step. Progress is reported through the notify callback at fixed points, which lets a
 * listener switch scenery in time. The picture's models are destroyed when Play ends, while the
 * new field body stays.
 */
namespace Kelvo.UI;

using Result = GlimbleStatusController.Result;
using static GlimbleStatusController;
using static UIAnimator.AnimationType;

/// <summary>Shows in a window how a creature turns into its next species, and has its body on the battle field do the same.</summary>
internal sealed class EvolveEffect
{
    private const float VOICE_SECONDS = 2;

    private static readonly int STATE_HASH_RESULT_LEVELUP_EVOLVE = Crc32.Of("result_levelup_evolve");
    private static readonly int STATE_HASH_RESULT_LEVELUP_EVOLVE2 = Crc32.Of("result_levelup_evolve2");

    private static readonly Dictionary<UIAnimation, int> s_windowStates = new()
    {
        [In] = Crc32.Of("ui_rendertexture_window_in"),
        [Out] = Crc32.Of("ui_rendertexture_window_out"),
    };

    /// <summary>Where no camera looks.</summary>
    private static readonly Vector3 s_away = new(0, -10000, 10000);

    private readonly UIAnimator m_window;
    private readonly Animator m_light;
    private readonly Action<EvolveNotify> m_notify;

    /// <param name="window">Holds the picture.</param>
    /// <param name="light">Switched off while nothing happens.</param>
    /// <param name="notify">Told of each step.</param>
    public EvolveEffect(UIAnimator window, Animator light, Action<EvolveNotify> notify)
    {
        (m_window, m_light, m_notify) = (window, light, notify);
        window.Initialize(s_windowStates);
    }

    /// <summary>A model, and how it moves.</summary>
    private sealed record Body(SceneObject model)
    {
        public readonly GlimbleAnimationComponent animation = model.Get<GlimbleAnimationComponent>();

        /// <summary>Takes the place of another one.</summary>
        public void Replace(Body other)
        {
            // Only the position is taken over; on the field, CreateOnField has already given the
            // new model its rotation. The other model is hidden here, not destroyed.
            model.transform.position = other.model.transform.position;
            other.model.SetActive(false);
        }
    }

    public async Flow Play(Description desc, GlimbleStatus status, Result result, Shader evolveShader)
    {
        // Without an evolution nothing is created and notify is not called.
        if (!result.isEvolve)
            return;
        // The creature with its experience applied is still the old species here; newParameter is
        // the evolved one.
        var (old, grown, field, pictures) = (result.applyExpParameter, result.newParameter, desc.index, GlimbleRenderTexture.instance);
        pictures.SetActive(field, true);
        var current = CreateInPicture(old);
        var next = CreateInPicture(grown);
        // Runs when Play is left, by an exception too, and covers only the two models of the
        // picture.
        using var stage = Disposable.Create(() =>
        {
            pictures.SetActive(field, false);
            EngineObject.Destroy(current.model);
            EngineObject.Destroy(next.model);
        });
        // The next body stays active but out of sight, so it can already animate during Glow;
        // Replace later brings it to where the old one stands.
        next.model.transform.position = s_away;
        pictures.SetupInFrame(field, old.monsterNo);

        // One pair when only the picture is shown, two when a living model stands on the field as
        // well.
        List<(Body from, Body to)> bodies = [(current, next)];
        if (desc.evolveOtherModel.IsAlive())
            bodies.Add((new(desc.evolveOtherModel), CreateOnField(desc.evolveOtherModel.transform, grown)));

        // Sent before the window is switched on, so a listener can have the background up by the
        // time the picture is seen.
        m_notify(EvolveNotify.BackBeforeActive);
        // The window may still be inactive, as it is switched on only in the next step, so the
        // search has to include inactive children.
        pictures.SetRenderTargetTexuture(field, m_window.sceneObject.GetInChildren<RawImage>(includeInactive: true));
        m_window.sceneObject.SetActive(true);
        m_window.PlayInAnimation();
        await Step.UntilNextFrame(() => m_window.IsFinish(In));
        await Speak(old);

        await Glow(bodies);
        // Done between the two halves, so the status already shows the new species when its body
        // appears.
        await status.UpdateStatus(grown);
        // The framing is set up again for the new species from inside Change, at the moment the
        // bodies are swapped, because the two species are framed by their own numbers.
        await Change(bodies, () => pictures.SetupInFrame(field, grown.monsterNo));
        await Speak(grown);

        m_window.PlayOutAnimation();
        await Step.UntilNextFrame(() => m_window.IsFinish(Out));
        m_window.sceneObject.SetActive(false);
        m_light.sceneObject.SetActive(false);
        m_notify(EvolveNotify.EffectOutEnd);
        // Comes after the window is off, so the background does not vanish while the picture can
        // still be seen.
        m_notify(EvolveNotify.BackAfterDeactive);

        Body CreateInPicture(Parameter creature)
        {
            var model = pictures.CreateModel(field, creature.monsterNo, creature.formNo, creature.isRare, addShadow: false, GlimbleObjectFactory.RingType.None);
            // Only the picture's models get this shader and colour; the body made by CreateOnField
            // keeps its own.
            foreach (var renderer in model.FindAll<ModelRenderer>())
            {
                renderer.material.shader = evolveShader;
                renderer.material.SetColor("_MulColor", hub.miscData.glimbleStatus.evolveMulColor);
            }
            return new(model);
        }
    }

    /// <summary>The creature fades into light.</summary>
    private async Flow Glow(List<(Body from, Body to)> bodies)
    {
        EventID.Play_ME_SHINKA.Post();
        foreach (var (from, to) in bodies)
        {
            from.animation.Change(Motion.EvolveIn);
            to.animation.Change(Motion.EvolveIn);
        }
        m_light.sceneObject.SetActive(true);
        m_light.Play(STATE_HASH_RESULT_LEVELUP_EVOLVE);
        m_notify(EvolveNotify.EffectInStart);
        // The slowest of the old bodies and the light sets the length. The next bodies play along
        // unseen and are not waited for.
        await Step.UntilNextFrame(() =>
            bodies.TrueForAll(static body => body.from.animation.IsStateFinisehd(Motion.EvolveIn)) && m_light.IsFinished(0, STATE_HASH_RESULT_LEVELUP_EVOLVE));
    }

    /// <summary>The next species comes out of it.</summary>
    /// <param name="changed">Called when the one stands where the other was.</param>
    private async Flow Change(List<(Body from, Body to)> bodies, Action changed)
    {
        foreach (var (_, to) in bodies)
            to.animation.Change(Motion.EvolveOut);
        m_light.Play(STATE_HASH_RESULT_LEVELUP_EVOLVE2);
        m_notify(EvolveNotify.EffectOutStart);
        // Gives the new bodies one frame to begin EvolveOut while still out of sight, before they
        // are moved into view.
        await Step.nextFrame;
        // Nothing is awaited from here to the call of changed, so bodies, scenery and framing
        // switch in the same frame.
        foreach (var (from, to) in bodies)
            to.Replace(from);
        m_notify(EvolveNotify.EffectInEnd);
        m_notify(EvolveNotify.BackSwap);
        changed();
        await Step.UntilNextFrame(() =>
            bodies.TrueForAll(static body => body.to.animation.IsStateFinisehd(Motion.EvolveOut)) && m_light.IsFinished(0, STATE_HASH_RESULT_LEVELUP_EVOLVE2));
    }

    /// <summary>Stays on the field when all is over.</summary>
    private static Body CreateOnField(Transform place, Parameter creature)
    {
        var factory = new GlimbleObjectFactory();
        factory.Initialize(hub.glimbleDataManager);
        var model = factory.Create(
            creature.monsterNo, creature.formNo, creature.isRare, place.position, place.rotation, Side.Default, addShadow: false, GlimbleObjectFactory.RingType.None);
        // Created at the old body's place and rotation, then moved away until Replace brings it
        // back.
        model.transform.position = s_away;
        return new(model);
    }

    /// <summary>
    /// Starts the voice at once and returns a fixed wait of two seconds, whatever the length of the
    /// clip.
    /// </summary>
    private static Step Speak(Parameter creature)
    {
        SoundManager.instance.PlayGlimbleVoice2D((int)creature.monsterNo, creature.formNo, 0);
        return Step.Seconds(VOICE_SECONDS);
    }
}
