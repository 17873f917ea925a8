namespace Engine;

using System.Numerics;
using System.Runtime.InteropServices;

/// <summary>
/// Things and creatures; the ground; water that moves; grass that sways, seen from both sides; a soft round shadow on the
/// ground, one unit wide, which needs no shape.
/// </summary>
public enum ModelSurface { Solid, Land, Water, Grass, Shadow }

/// <summary>
/// Shows a model where its object stands. Switched off it is not drawn, but its movements go on. The pose is worked out only
/// for whoever draws; without a window it costs nothing.
/// </summary>
public sealed class ModelRenderer : Component
{
    private const float BLEND_SECONDS = .12f;

    private static List<ModelRenderer> enabled => Session.Get<List<ModelRenderer>>();

    [Authored] private ModelGeometry? m_geometry;
    [Authored] private ModelLook? m_look;
    [Authored] private Transform? m_root;

    private ModelMotion? m_motion, m_lastMotion;
    private float m_part, m_lastPart;
    private double m_changed = double.NegativeInfinity;
    private ModelPose? m_pose;
    private int m_posedFrame = -1;

    /// <summary>All that are to be drawn now.</summary>
    public static ReadOnlySpan<ModelRenderer> active => CollectionsMarshal.AsSpan(enabled);

    public ModelGeometry? geometry { get => m_geometry; set => (m_geometry, m_pose) = (value, null); }
    public ModelLook? look { get => m_look; set => m_look = value; }

    /// <summary>An object that goes along with the first bone over the ground, such as the foot of a creature that leaps forward.</summary>
    public Transform? root { get => m_root; set => m_root = value; }

    public Material material { get; set; } = new();

    /// <summary>What the animator does to the skin, such as a flash when it is hit.</summary>
    public SkinPose skin;

    /// <summary>Against the size that the shape has by itself.</summary>
    [Authored] public float size = 1;

    [Authored] public bool castsShadow = true;

    /// <summary>What it is made of, when that needs another way of drawing.</summary>
    [Authored] public ModelSurface surface;

    /// <summary>Creatures have a dark line around them.</summary>
    [Authored] public bool hasOutline;

    /// <summary>What never moves is drawn together with its neighbours. Nobody may move, hide or change it afterwards.</summary>
    [Authored] public bool isStatic;

    protected internal override void OnEnabled() => enabled.Add(this);
    protected internal override void OnDisabled() => enabled.Remove(this);
    /// <summary>From now on the model is at this place of a movement. A new movement begins softly.</summary>
    /// <param name="part">0 the beginning, 1 the end; null lets an endless movement go on by itself.</param>
    public void Show(ModelMotion motion, float? part)
    {
        if (m_motion != motion)
        {
            (m_lastMotion, m_lastPart, m_changed) = (m_motion, m_part, Time.unscaledNow);
            m_motion = motion;
            m_part = 0;
        }
        m_part = part ?? (m_part + Time.delta / motion.length) % 1;
        if (m_root != null && m_geometry != null)
            (m_root.localPosition, m_root.localRotation) = motion.RootAt(m_part, m_geometry.scale * size);
    }

    /// <summary>The pose of this frame; none for things without bones.</summary>
    public ModelPose? Pose()
    {
        if (m_geometry is not { bones.Length: > 1 } geometry)
            return null;
        m_pose ??= new ModelPose(geometry.bones);
        if (m_posedFrame == Time.frame)
            return m_pose;
        m_posedFrame = Time.frame;
        var since = (float)((Time.unscaledNow - m_changed) / BLEND_SECONDS);
        if (m_lastMotion != null && since < 1)
        {
            m_lastMotion.Apply(m_pose, m_lastPart);
            m_motion?.Apply(m_pose, m_part, since);
        }
        else
            m_motion?.Apply(m_pose, m_part);
        m_pose.Solve();
        return m_pose;
    }

    /// <summary>Where the body is: it may leap away from where its object stands.</summary>
    public Vector3 Middle()
    {
        var leap = Pose() is { } pose ? pose.PlaceOf(0).Translation - m_geometry!.bones[0].position : Vector3.Zero;
        return Vector3.Transform((m_geometry?.centre ?? Vector3.Zero) + leap, place);
    }

    /// <summary>From the units of the shape to the world.</summary>
    public Matrix4x4 place => Matrix4x4.CreateScale((m_geometry?.scale ?? 1) * size) * transform.worldMatrix;
}
