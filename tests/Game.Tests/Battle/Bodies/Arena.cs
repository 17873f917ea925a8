namespace Kelvo.Battle.Character;

/// <summary>A flat field of 100 by 100 on which creatures of the real game fight, with the real tables.</summary>
internal sealed class Arena
{
    public const float FRAME = 1f / 60;

    public Arena()
    {
        game = new GameFixture().game;
        Rng.Seed(1);
        new SceneObject("Effects").Add<EffectManager>();
        new SceneObject("Blackboard").Add<Blackboard>();
        new SceneObject("SkillObjects").Add<SkillObjectManager>();
        new SceneObject("Ground").Add<NavigationArea>().m_outlines = [[new(-50, -50), new(50, -50), new(50, 50), new(-50, 50)]];
        game.battleData.Load(game.miscData);
        setting = resources.GetAsset<CharacterSettingParameter>("datas_charactersetting", "SelfSettingParameter");

        var creatures = game.glimbleDataManager;
        common = new()
        {
            input = game.battleData,
            settings = game.miscData.battle,
            effects = game.effectDataSet,
            save = game.savedata,
            skillDataManager = new(game.skillDataResourceSet),
            glimbleDataManager = creatures,
            glimbleObjectFactory = new(),
            glimbleConditionDataSet = creatures.GetConditionDataSet(),
            glimbleConditionTypeDataSet = creatures.GetConditionTypeDataSet(),
            glimbleConditionParameter = creatures.GetConditionParameter(),
            potentialCalculator = hub.potentialCalculator,
            potentialDataManager = game.potentialDataManager,
        };
        common.glimbleObjectFactory.Initialize(creatures);
    }

    /// <summary>Seconds that a frame lasts.</summary>
    public float frame { get; set; } = FRAME;

    public GameData game { get; }
    public CharacterSettingParameter setting { get; }
    public CharacterComponent.CommonDescription common { get; }

    /// <summary>A creature that takes whatever target it is offered and does nothing by itself.</summary>
    /// <param name="species">The usual one is immune to nothing.</param>
    /// <param name="skills">The ordinary attack and up to three unique skills.</param>
    public CharacterComponent Add(
        Side side, Vector3 position, SkillID[]? skills = null, MonsterNo species = MonsterNo.Knitabob, int level = 20,
        Action<PotentialCalculator.Result>? stones = null, Action<CharacterComponent.Description>? change = null, float size = 1)
    {
        var parameter = CreateParameter(species, level, skills ?? [SkillID.SoftSwat], stones);
        var model = common.glimbleObjectFactory.CreateWithNavMesh(
            species, 0, false, position, Quaternion.Identity, side, setting.navMeshAgent, addShadow: true, GlimbleObjectFactory.RingType.None)!;
        model.transform.localScale = new(size);
        var desc = new CharacterComponent.Description { common = common, parameter = parameter, aiStatus = new(), characterSettingParameter = setting };
        change?.Invoke(desc);
        var body = model.Add<CharacterComponent>();
        body.Initialize(desc);
        body.onTargetingCondition += target => target.target!.layer != model.layer;
        return body;
    }

    /// <summary>Has a body use a skill that only the test knows, in the slot of its first unique skill.</summary>
    public SkillSequence Use(CharacterComponent body, SkillFile file)
    {
        var sequence = new SkillSequence(new()
        {
            index = (int)SkillIndex.Uniq_0,
            skillDataResourceSet = game.skillDataResourceSet,
            owner = body.sceneObject,
            attackable = body,
            additionalEffectable = body,
            commandFactory = new(),
            skillData = file.Write(),
            potentialResult = body.parameter.potentialResult!,
            parameter = body.parameter,
            damageSettings = common.settings.damage,
            effects = common.effects,
        });
        sequence.Start();
        body.sceneObject.Add<Player>().sequence = sequence;
        return sequence;
    }

    public void Run(float seconds)
    {
        for (var i = 0; i < seconds / frame - 0.5f; i++)
            Step();
    }

    /// <summary>Steps until something has come about; false when it has not within so many seconds.</summary>
    public bool RunUntil(Func<bool> condition, float seconds)
    {
        for (var i = 0; i < seconds / frame && !condition(); i++)
            Step();
        return condition();
    }

    /// <summary>What is loaded in the background comes after as many frames in every run.</summary>
    private void Step()
    {
        Background.WaitForAll();
        GameLoop.Step(frame);
    }

    public Parameter CreateParameter(MonsterNo species, int level, SkillID[] skills, Action<PotentialCalculator.Result>? stones)
    {
        var spec = new InitialSpec { monsterNo = species, level = (ushort)level, seikaku = 0, isFixUniqueSkill = true, normalSkill = (ushort)skills[0] };
        for (var i = 1; i < skills.Length; i++)
            (spec.uniqueSkill[i - 1], spec.uniqueSkillSlot[i - 1]) = ((ushort)skills[i], (sbyte)((i - 1) * 4));
        var parameter = ParameterCreator.CreateParameter(spec, common.glimbleDataManager, isParameterClamp: false)!;
        var result = new PotentialCalculator.Result();
        stones?.Invoke(result);
        parameter.ApplyPotential(result);
        return parameter;
    }

    private sealed class Player : Component
    {
        public SkillSequence? sequence;

        protected override void OnUpdate() => sequence?.Execute();
    }
}
