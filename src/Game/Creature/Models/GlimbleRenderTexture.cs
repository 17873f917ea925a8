namespace Kelvo.Glimble;

/// <summary>
/// Shows creatures inside menus. Every child is a field: a little stage on a layer of its own, whose first child is a camera
/// that draws into a picture. A screen puts a model into a field, frames it and shows the field's picture. What it has put
/// there it takes away itself.
/// </summary>
public sealed class GlimbleRenderTexture : SingletonMonoBehaviourBase<GlimbleRenderTexture>
{
    private const int PICTURE_SIZE = 512;

    private GlimbleDataManager m_glimbleDataManager;
    private GlimbleObjectFactory m_factory;
    private SceneObject[] m_fields = [];

    public int fieldMax => m_fields.Length;

    public void Initialize(GlimbleDataManager glimbleDataManager)
    {
        var factory = new GlimbleObjectFactory();
        factory.Initialize(glimbleDataManager);
        Initialize(glimbleDataManager, factory);
    }

    /// <summary>Hides all fields and puts them back to where they belong.</summary>
    public void Initialize(GlimbleDataManager glimbleDataManager, GlimbleObjectFactory factory)
    {
        m_glimbleDataManager = glimbleDataManager;
        m_factory = factory;
        m_fields = [.. transform.children.Select(child => child.sceneObject)];
        foreach (var field in m_fields)
        {
            field.SetActive(false);
            Reset(field.transform);
            Reset(field.transform.Child(0));
            field.transform.Child(0).sceneObject.Get<EngineCamera>().targetTexture ??= Own(new RenderTexture(PICTURE_SIZE, PICTURE_SIZE));
        }

        static void Reset(Transform transform)
        {
            transform.localPosition = Vector3.Zero;
            transform.localRotation = Quaternion.Identity;
            transform.localScale = Vector3.One;
        }
    }

    public void Terminate()
    {
        foreach (var field in m_fields)
            field.SetActive(false);
    }

    /// <summary>A creature in the middle of a field. A field that does not exist gives an empty object.</summary>
    public SceneObject CreateModel(int fieldIndex, MonsterNo monsterNo, byte formNo, bool isRare, bool addShadow, GlimbleObjectFactory.RingType ringType)
    {
        if (!IsField(fieldIndex))
            return new("Failed");
        var model = m_factory.Create(monsterNo, formNo, isRare, Vector3.Zero, Quaternion.Identity, Side.Default, addShadow, ringType);
        SetOtherModel(fieldIndex, model);
        return model;
    }

    /// <summary>Puts a model that was made elsewhere onto a field.</summary>
    public void SetOtherModel(int fieldIndex, SceneObject model) => model.SetLayerRecursively(m_fields[fieldIndex].layer);

    /// <summary>The camera takes the place from which the species looks best.</summary>
    public void SetupInFrame(int fieldIndex, MonsterNo monsterNo)
    {
        if (!IsField(fieldIndex))
            return;
        var frame = m_glimbleDataManager.GetInFrameDataSet().GetData(monsterNo);
        CameraOf(fieldIndex).transform.SetPose(frame.cameraPosition, frame.cameraRotation);
    }

    public void SetupCameraDirect(int fieldIndex, Vector3 cameraLocalPosition, Quaternion cameraLocalRotation)
    {
        if (!IsField(fieldIndex))
            return;
        CameraOf(fieldIndex).transform.localPosition = cameraLocalPosition;
        CameraOf(fieldIndex).transform.localRotation = cameraLocalRotation;
    }

    public void SetupCameraRootDirect(int fieldIndex, Vector3 cameraRootLocalPosition)
    {
        if (IsField(fieldIndex))
            m_fields[fieldIndex].transform.localPosition = cameraRootLocalPosition;
    }

    public RenderTexture? GetCameraTargetTexture(int fieldIndex) => CameraOf(fieldIndex).targetTexture;

    public void SetRenderTargetTexuture(int fieldIndex, RawImage rawImage) => rawImage.texture = GetCameraTargetTexture(fieldIndex);

    public void SetActive(int fieldIndex, bool isActive)
    {
        if (IsField(fieldIndex))
            m_fields[fieldIndex].SetActive(isActive);
    }

    protected override void OnCreated()
    {
        keepOldInstance = true;
        base.OnCreated();
        if (isInstance)
            Scenes.Keep(sceneObject);
    }

    private bool IsField(int fieldIndex) => (uint)fieldIndex < m_fields.Length;
    private EngineCamera CameraOf(int fieldIndex) => m_fields[fieldIndex].transform.Child(0).sceneObject.Get<EngineCamera>();
}
