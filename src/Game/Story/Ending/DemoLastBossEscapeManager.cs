namespace Kelvo;

/// <summary>The first scene of the ending: the player's team faces the last boss, who takes a bowl and goes.</summary>
public sealed class DemoLastBossEscapeManager : Component
{
    private const MonsterNo LAST_BOSS = (MonsterNo)150;
    private const float LAST_BOSS_SIZE = 2.5f;
    private const float FADE_SECONDS = 1;

    [Authored] private Transform m_entoryPoint_LastBoss;

    /// <summary>One for each place in the team.</summary>
    [Authored] private Transform[] m_entoryPoint_Members = [];

    [Authored] private Transform m_bowl;

    private const float TURN_SECONDS = 1;

    /// <summary>How long he looks at the bowl before he takes it.</summary>
    private const float LOOK_SECONDS = .6f, TAKE_SECONDS = .5f;

    /// <summary>Between his hands, from the middle of his front.</summary>
    private static readonly Vector3 s_hands = new(0, -1.3f, .9f);

    /// <summary>Who is left has the picture: so much of the view, with their feet so far below its middle, above the text.</summary>
    private const float CLOSE = .6f, BELOW = .16f, CLOSER_SECONDS = 2;

    private TextWindow m_textWindow;
    private GlimbleAnimationComponent m_lastBossAnimator;
    private readonly List<SceneObject> m_team = [];

    protected override void OnStart() => Run(Main());

    private async Flow Main()
    {
        using var hold = Controls.Hold(this, Held.None);
        await Step.nextFrame;
        await Initialize();
        await FadeIn();
        await ShowDemo();
    }

    private async Flow Initialize()
    {
        var game = hub;
        var factory = new GlimbleObjectFactory();
        factory.Initialize(game.glimbleDataManager);

        var boss = factory.Create(LAST_BOSS, 0, isRare: false, m_entoryPoint_LastBoss.position, m_entoryPoint_LastBoss.rotation,
            Side.Default, addShadow: true, GlimbleObjectFactory.RingType.None); // no red line: he is a guest now
        boss.transform.localScale = new(LAST_BOSS_SIZE);
        m_lastBossAnimator = boss.Get<GlimbleAnimationComponent>();

        var members = game.savedata.battleData.selectFormationData.memberDatas;
        for (var i = 0; i < m_entoryPoint_Members.Length; i++)
        {
            if (members[i].isEmpty)
                continue;
            var creature = StoredCreature.Read(members[i].storageIndex);
            var model = factory.Create(creature.monsterNo, creature.formNo, creature.isRare, m_entoryPoint_Members[i].position, m_entoryPoint_Members[i].rotation,
                Side.Self, addShadow: true, GlimbleObjectFactory.RingType.None);
            model.transform.localScale = new(creature.GetPotential().passivePotentialParameter.bodyScale);
            m_team.Add(model);
        }
        await Step.nextFrame;
    }

    private static async Flow FadeIn()
    {
        await Step.nextFrame;
        await scenes.FadeIn();
        SoundManager.instance.PlayBGM(EventID.Play_BGM_Boss_Battle_Ambient, EventID.Stop_BGM);
        // The logo is still there for players who come from the title, to see an ending that they have left.
        await hub.titleLogoController.OutEffectAndDestroy();
    }

    private async Flow ShowDemo()
    {
        m_textWindow = await TextWindow.Util.Create();
        await m_textWindow.ShowStoryCoroutine(DataPath.STORY_5_SCENE_0200, withBackBlack: false);
        await Escape();
        foreach (var member in m_team) // there is nobody left to look at but the player
            Run(CoroutineUtility.RotationSmooth(member.transform, EngineCamera.GetMain().transform.position, TURN_SECONDS));
        Run(LookCloser(EngineCamera.GetMain()));
        await m_textWindow.ShowStoryCoroutine(DataPath.STORY_5_SCENE_0210, withBackBlack: false);
        scenes.Next(ScenePath.STAFFROLL_STAFFROLL, FadeType.Alpha, AlphaFade.OUT_START_BLACK, AlphaFade.OUT_END_BLACK, FADE_SECONDS);
    }

    private async Flow Escape()
    {
        m_lastBossAnimator.Change(Motion.DeadLastBossEsc);
        EventID.Play_SE_BATTLE_FINAL_BOSS_END.Post();
        await Step.RealSeconds(LOOK_SECONDS);
        m_bowl.SetParent(m_lastBossAnimator.transform.FindChild("rootJT/effect00")); // goes wherever he goes
        Tweens.MoveLocal(m_bowl, s_hands, TAKE_SECONDS, EasingType.easeInOutSine);
        await Step.RealSeconds(2.5f - LOOK_SECONDS);
        if (m_lastBossAnimator.sceneObject.FindInChildren<GlimbleShadow>() is { } shadow)
            Tweens.Scale(shadow.transform, Vector3.Zero, 0.7f, EasingType.easeOutExpo);
        SoundManager.instance.PlayGlimbleVoice2D((int)LAST_BOSS, 0, 0);
        await Step.RealSeconds(0.7f);
        m_lastBossAnimator.sceneObject.SetActive(false); // the tables make room for him as long as he stands there
        await Step.RealSeconds(2.3f);
    }

    private async Flow LookCloser(EngineCamera camera)
    {
        var middle = Vector2.Zero;
        foreach (var member in m_team)
        {
            var seen = camera.WorldToViewport(member.transform.position);
            middle += (new Vector2(seen.X, seen.Y) * 2 - Vector2.One) / m_team.Count;
        }
        var (wide, close) = (camera.frame, new Vector3(middle.X, middle.Y + BELOW * CLOSE, CLOSE));
        for (var part = 0f; part < 1;)
        {
            part = MathF.Min(1, part + Time.delta / CLOSER_SECONDS);
            camera.frame = Vector3.Lerp(wide, close, part * part * (3 - 2 * part));
            await Step.nextFrame;
        }
    }
}
