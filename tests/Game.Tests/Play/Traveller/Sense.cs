namespace Kelvo.Tests.Play;

/// <summary>
/// What a player with sense taps: for each member the skill that is worth most now, by its strength, the elements and how many it
/// can hit, or none; and the step back when somebody near winds up for a strong one. It knows only what can be seen on the screen.
/// </summary>
internal sealed class Sense
{
    /// <summary>Between seeing and tapping.</summary>
    private const int REACTION = 12;

    /// <summary>What is worth a step: a share of the attacker's attack.</summary>
    private const float STRONG = 2f;

    /// <summary>No step leads out of what reaches further.</summary>
    private const float FAR = 15;

    private const float HURT = 0.55f;

    private static readonly string[] s_places = ["First", "Second", "Third"];

    private readonly BattleManager m_battle;
    private readonly List<(FormationMember member, List<SkillButton> skills)> m_members = [];
    private int m_threat = -1;

    public int steps { get; private set; }

    public Sense(BattleManager battle, bool stepsBack)
    {
        m_battle = battle;
        foreach (var member in battle.formationManager.members)
            m_members.Add((member, [.. s_places.Select(skill => GameHost.Find($"Hud/Buttons/Members/{s_places[member.formationIndex]}/{skill}")?.Find<SkillButton>()).OfType<SkillButton>()]));
        if (!stepsBack)
            return;
        foreach (var enemy in battle.enemySpawnObjectManager.enemySpawnObjects.SelectMany(static group => group.enemys))
        {
            var body = enemy.gameObject.Get<CharacterComponent>();
            body.skill.onSkillStarted.Subscribe(slot => See(body, slot)).AddTo(body);
        }
    }

    private void See(CharacterComponent enemy, int slot)
    {
        if (m_threat >= 0 || slot is < (int)SkillIndex.UniqStart or > (int)SkillIndex.UniqMax || enemy.skill.GetSkillSequence(slot) is not { } skill || Power(skill.header.id) < STRONG || skill.header.distance > FAR)
            return;
        // Only those who would be hit: near enough, and not about to win anyway.
        if (m_members.Any(one => one.member.characterComponent.isAlive && Distance(one.member.characterComponent, enemy) < skill.header.distance + 2))
            m_threat = (int)Engine.Time.frame + REACTION;
    }

    /// <summary>Called all the time; taps at most once.</summary>
    public void Act()
    {
        if (m_threat >= 0 && Engine.Time.frame >= m_threat)
        {
            m_threat = -1;
            const string STEP = "Hud/Buttons/Orders/BackStep/Button";
            if (Hand.Answers(STEP))
            {
                GameHost.Tap(Hand.Middle(STEP));
                steps++;
                return;
            }
        }
        var enemies = m_battle.enemySpawnObjectManager.GetAliveEnemys(Kelvo.Battle.EnemySpawnObjectManager.SearchOption.All)
            .Where(static enemy => enemy.isActiveInHierarchy).Select(static enemy => enemy.Get<CharacterComponent>()).Where(static enemy => enemy.isAlive).ToList();
        foreach (var (member, skills) in m_members)
        {
            var body = member.characterComponent;
            if (!body.isAlive || body.skill.isChargeTime || body.skill.isSkillRunningBind)
                continue;
            var ready = skills.Where(static skill => skill.sceneObject.isActiveInHierarchy && skill is { isActive: true, isIconCharge: false, uiAnimator.IsActiveButton: true }).ToList();
            if (ready.Count == 0 || Blackboard.instance.GetObjectData(body.sceneObject.id) is not { } mind || enemies.Find(enemy => enemy.sceneObject.id == mind.targetGameObjectID) is not { } target)
                continue;
            var best = ready.Select(button => (button, worth: Worth(body, target, button, enemies))).MaxBy(static one => one.worth);
            if (best.worth <= 0)
                continue;
            GameHost.Tap(((RectTransform)best.button.transform).screenRect.center);
            return;
        }
    }

    private float Worth(CharacterComponent body, CharacterComponent target, SkillButton button, List<CharacterComponent> enemies)
    {
        var header = body.skill.GetSkillSequence(button.skillIndex)!.header;
        var power = Power(header.id);
        if (power > 0)
        {
            if (Distance(body, target) > header.distance)
                return 0;
            // Few strokes would do for the last one.
            if (enemies.Count == 1 && target.parameter.calc.hp < 0.4f * body.parameter.calc.attack)
                return 0;
            var elements = hub.glimbleDataManager.GetTypeAffinityData().GetPercent(header.type, target.parameter.type1, target.parameter.type2);
            var near = enemies.Count(enemy => enemy != target && Vector3.Distance(enemy.transform.position, target.transform.position) < 4);
            return power * elements * (1 + 0.25f * Math.Min(near, 3));
        }
        var needs = m_members.Count(static one => one.member.characterComponent is { isAlive: true } friend && friend.parameter.calc.hp < HURT * friend.parameter.max.hp);
        var isHeal = hub.skillDependDataSet.GetData(header.id).conditions.Count == 0;
        if (isHeal)
            return needs > 0 ? 1 + needs : 0;
        // States pay when the fight still lasts.
        return enemies.Count > 1 || target.parameter.calc.hp > 4 * body.parameter.calc.attack ? 0.8f : 0;
    }

    private static float Power(SkillID id) => hub.skillDataResourceSet.datas[(int)id].damagePercent;

    private static float Distance(CharacterComponent one, CharacterComponent other) =>
        Vector3.Distance(one.transform.position, other.transform.position) - (Blackboard.instance.GetObjectData(other.sceneObject.id)?.radius ?? 0) - (Blackboard.instance.GetObjectData(one.sceneObject.id)?.radius ?? 0);
}
