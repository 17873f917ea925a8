namespace Kelvo.Battle.Damage;

/// <summary>The pool of the numbers that pop up over bodies. Bodies have theirs made ready, so that no hit has to build one.</summary>
public sealed class DamageObjectManager : SingletonMonoBehaviourBase<DamageObjectManager>
{
    private const string BUNDLE = "prefabs_battle";
    private const int ObjectMax = 60;

    private static readonly string[] s_templates = ["Damage_count", "Damage_count_rare", "Heal_count"];

    private readonly Template?[] m_templates = new Template?[(int)NumberKind.Max];
    private readonly List<IDamageObject> m_list = new(ObjectMax);
    private readonly List<Shown> m_checkList = new(ObjectMax);
    private readonly List<Rect> m_taken = new(ObjectMax);

    /// <summary>Loads the templates. A kind without one is not shown.</summary>
    public async Flow Initialize()
    {
        var requests = s_templates.Select(static name => resources.LoadAssetBundleAsync<Template>(BUNDLE, name)).ToArray();
        await Step.Until(() => Array.TrueForAll(requests, static request => request.isDone));
        for (var i = 0; i < requests.Length; i++)
            m_templates[i] = requests[i].asset as Template;
    }

    /// <summary>Has one more number of a kind ready.</summary>
    public void PreCreateOneCharacter(NumberKind type)
    {
        if (m_templates[(int)type] is { } template)
            m_list.Add(CreateCore(template));
    }

    /// <param name="gauge">The body's own, if it has one: the number stands above it or beside it, clear of heads and of other numbers.</param>
    public void Create(NumberKind type, int value, Vector3 position, Vector3 offset, Gauge? gauge = null)
    {
        if (GetUseDamageObject(type) is not { } number)
            return;
        number.sceneObject.SetActive(true);
        number.Play(value, position, offset);
        var fromGauge = Vector2.Zero;
        if (gauge != null)
        {
            gauge.Follow();
            m_taken.Clear();
            foreach (var other in m_checkList)
            {
                m_taken.Add(other.number.area);
                if (other.gauge != gauge && other.gauge.IsAlive() && other.gauge.hasName)
                    m_taken.Add(other.gauge.area);
            }
            var place = NumberPlace.Find(number.area.size, gauge.area, m_taken);
            number.MoveTo(place);
            fromGauge = place - gauge.area.center;
        }
        m_checkList.Add(new(number, gauge, fromGauge));
    }

    protected override void OnLateUpdate()
    {
        for (var i = m_checkList.Count - 1; i >= 0; i--)
        {
            var (number, gauge, fromGauge) = m_checkList[i];
            if (number.IsFinished())
            {
                number.sceneObject.SetActive(false);
                m_checkList.RemoveAt(i);
            }
            else if (gauge.IsAlive())
            {
                // Otherwise a body that leaps would carry its name into the number.
                gauge.Follow();
                number.MoveTo(gauge.area.center + fromGauge);
            }
        }
    }

    /// <summary>One that is free, or a new one, which stays for later hits. None of a kind without a template.</summary>
    private IDamageObject? GetUseDamageObject(NumberKind type)
    {
        foreach (var number in m_list)
            if (!number.sceneObject.isActive && number.GetEffectType() == type)
                return number;
        if (m_templates[(int)type] is not { } template)
            return null;
        Log.Warning("Not enough damage object. And create.");
        m_list.Add(CreateCore(template));
        return m_list[^1];
    }

    private static IDamageObject CreateCore(Template template)
    {
        var number = SceneObject.Copy(template).Get<IDamageObject>();
        number.Initialize();
        number.sceneObject.SetActive(false);
        return number;
    }

    private readonly record struct Shown(IDamageObject number, Gauge? gauge, Vector2 fromGauge);
}
