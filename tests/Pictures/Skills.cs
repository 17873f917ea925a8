namespace Pictures;

/// <summary>Skills as they are seen: one creature uses each on another that it just reaches.</summary>
internal sealed class Skills
{
    private static readonly float[] s_moments = [.35f, .6f, .85f, 1.2f, 1.7f];

    private readonly Arena m_arena = new();

    /// <summary>The skill that is being used.</summary>
    public string running { get; private set; } = "";

    /// <summary>Whom it hits.</summary>
    public Engine.Transform? target { get; private set; }

    /// <summary>A name for each frame that is worth a picture.</summary>
    public IEnumerable<string> Play(string[] wanted)
    {
        var stage = new Stage(default, 50, 38);
        Stage.Field("grass1");
        foreach (var skill in wanted.Length > 0 ? wanted.Select(Enum.Parse<SkillID>) : Enum.GetValues<SkillID>().Where(static id => id < SkillID.Max).Distinct())
        {
            var user = m_arena.Add(Side.Self, default, [SkillID.SoftSwat, skill], MonsterNo.Spadget);
            var distance = MathF.Min(user.skill.GetDistance((int)SkillIndex.Uniq_0), 20) + 2.5f;
            user.transform.SetPose(new(-distance / 2, 0, 0), Rotations.Euler(0, 90, 0));
            var target = m_arena.Add(Side.Enemy, new(distance / 2, 0, 0), level: 100);
            target.transform.rotation = Rotations.Euler(0, -90, 0);
            stage.Look(new(0, 1.5f, 0), 22 + distance * 1.6f);
            for (var i = 0; i < 5; i++)
                yield return "";
            user.RunSkill((int)SkillIndex.Uniq_0);
            this.target = target.transform;
            running = $"{(int)skill:D3}-{skill}";
            var frame = 0;
            foreach (var (number, moment) in s_moments.Index())
            {
                for (; frame < moment / Arena.FRAME; frame++)
                    yield return "";
                yield return $"{(int)skill:D3}-{skill}-{number}";
            }
            SkillObjectManager.instance.DeleteAndClearAll();
            EngineObject.Destroy(user.sceneObject);
            EngineObject.Destroy(target.sceneObject);
            for (var i = 0; i < 60; i++)
                yield return "";
        }
    }
}
