namespace Kelvo.Battle.Character;

/// <summary>What floats above a body: its life and the icons of its states.</summary>
internal sealed class CharacterGauge
{
    private readonly List<Sprite?> m_conditionSprites;
    private readonly List<Image> m_conditionIcons = [];
    private readonly List<Image> m_conditionBGIcons = [];

    /// <param name="template">Its first child is the gauge, whose second child holds the places for icons.</param>
    public CharacterGauge(CharacterComponent body, Template? template, CharacterComponent.CommonDescription common)
    {
        m_conditionSprites = common.glimbleConditionSprites;
        if (template == null)
            return;
        gauge = SceneObject.Copy(template).transform.Child(0).sceneObject.Get<Gauge>();
        gauge.Initialize(body.parameter.calc.hp);
        gauge.parentObject = body.sceneObject;
        gauge.parentOffsetPosition = OFFSET;
        gauge.headHeight = body.height;
        gauge.InitializeName(common.glimbleDataManager.GetMonsterName(body.parameter.monsterNo));
        foreach (var place in gauge.transform.Child(1).children)
        {
            m_conditionBGIcons.Add(place.sceneObject.Get<Image>());
            m_conditionIcons.Add(place.Child(0).sceneObject.Get<Image>());
        }
        gauge.sceneObject.SetActive(false);
    }

    /// <summary>From the body's feet; numbers pop up there, too.</summary>
    public static readonly Vector3 OFFSET = new(0, 5, 0);

    public Gauge? gauge { get; }

    /// <summary>It stays when the body dies or is well again.</summary>
    public bool isIgnoreOut { get; set; }

    public void SetHp(int hp) => gauge?.Calculate(hp);

    public void Enter()
    {
        if (gauge != null && gauge.state != Gauge.State.In)
            gauge.ChangeAnimation(Gauge.State.In);
    }

    public void ShowDamage()
    {
        if (gauge is { state: Gauge.State.Nonde or Gauge.State.Out })
            gauge.ChangeAnimation(Gauge.State.In);
        gauge?.ChangeAnimation(Gauge.State.Damage);
    }

    /// <summary>There is nothing to tell any more, unless the body is told to keep its gauge.</summary>
    public void Leave()
    {
        if (!isIgnoreOut)
            Hide();
    }

    public void Hide() => gauge?.ChangeAnimation(Gauge.State.Out);

    public void ChangeIcons(List<ConditionType> activeTypes) =>
        Condition.ChangeIcons(activeTypes, m_conditionSprites, m_conditionIcons, m_conditionBGIcons);

    public void UpdateIcons(Condition condition)
    {
        if (gauge is { isActiveAndEnabled: true })
            condition.UpdateIcons(m_conditionIcons);
    }

    public void Destroy()
    {
        if (gauge.IsAlive())
            EngineObject.Destroy(gauge.transform.root.sceneObject);
    }
}
