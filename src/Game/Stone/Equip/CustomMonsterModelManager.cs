namespace Kelvo;

/// <summary>Shows a creature on a turntable that the scroll stick turns.</summary>
public sealed class CustomMonsterModelManager : SingletonMonoBehaviourBase<CustomMonsterModelManager>
{
    private const float DEGREES = 10;
    private const float HEIGHT = -2.5f;
    private const float SIZE = 2;

    /// <summary>The turntable.</summary>
    [Authored] internal SceneObject m_modelFieldParent;

    /// <summary>The stage around it, seen only with a creature.</summary>
    [Authored] internal SceneObject m_modelField;

    [Authored] private float m_moveRate = 0.5f;

    public SceneObject? GlimbleModel { get; private set; }

    /// <summary>Takes the place of the creature that stands there.</summary>
    public void ShowGlimbleModel(GlimbleObjectFactory factory, Parameter parameter)
    {
        DeleteModel();
        GlimbleModel = factory.Create(parameter.monsterNo, parameter.formNo, parameter.isRare, Vector3.Zero, Quaternion.Identity,
            Side.Default, addShadow: false, GlimbleObjectFactory.RingType.None);
        GlimbleModel.transform.SetParent(m_modelFieldParent.transform);
        GlimbleModel.transform.localPosition = new(0, HEIGHT, 0);
        GlimbleModel.transform.localRotation = Rotations.Euler(0, 180, 0);
        GlimbleModel.transform.localScale = new(SIZE);
        m_modelField.SetActive(true);
    }

    public void DeleteModel()
    {
        Destroy(GlimbleModel);
        GlimbleModel = null;
        m_modelField.SetActive(false);
    }

    protected override void OnUpdate()
    {
        if (GlimbleModel != null && EventSystem.current?.Find<InputModule>() is { } pad)
            Turn(pad.scrollDelta);
    }

    /// <summary>Sideways it turns around, up and down it tilts.</summary>
    internal void Turn(Vector2 push)
    {
        if (push != Vector2.Zero)
            m_modelFieldParent.transform.localRotation *= Rotations.Euler(-m_moveRate * DEGREES * push.Y, m_moveRate * DEGREES * push.X, 0);
    }
}
