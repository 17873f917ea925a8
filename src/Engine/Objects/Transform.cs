namespace Engine;

using System.Numerics;

/// <summary>
/// Place, turn and size of an object, and its place in the tree. The world pose is worked out when somebody asks and kept
/// until something above changes. Sizes multiply axis by axis; there is no shear.
/// </summary>
public class Transform
{
    private readonly List<Transform> m_children = [];
    private SceneObject? m_sceneObject;
    private Vector3 m_localPosition;
    private Quaternion m_localRotation = Quaternion.Identity;
    private Vector3 m_localScale = Vector3.One;
    private Vector3 m_position;
    private Quaternion m_rotation = Quaternion.Identity;
    private Vector3 m_lossyScale = Vector3.One;
    private bool m_isStale = true;

    public SceneObject sceneObject => m_sceneObject!;
    public Transform? parent { get; private set; }
    public IReadOnlyList<Transform> children => m_children;
    public int childCount => m_children.Count;

    /// <summary>Counts up whenever the world pose may have changed.</summary>
    public int version { get; private set; }

    public Transform root
    {
        get
        {
            var current = this;
            while (current.parent != null)
                current = current.parent;
            return current;
        }
    }

    public virtual Vector3 localPosition
    {
        get => m_localPosition;
        set { m_localPosition = value; MarkStale(); OnPositionWritten(); }
    }

    public Quaternion localRotation
    {
        get => m_localRotation;
        set { m_localRotation = value; MarkStale(); }
    }

    public Vector3 localScale
    {
        get => m_localScale;
        set { m_localScale = value; MarkStale(); }
    }

    public Vector3 position
    {
        get { Resolve(); return m_position; }
        set => localPosition = parent == null ? value : parent.InversePoint(value);
    }

    public Quaternion rotation
    {
        get { Resolve(); return m_rotation; }
        set => localRotation = parent == null ? value : Quaternion.Normalize(Quaternion.Inverse(parent.rotation) * value);
    }

    public Vector3 lossyScale { get { Resolve(); return m_lossyScale; } }

    public Vector3 right => Vector3.Transform(Vector3.UnitX, rotation);
    public Vector3 up => Vector3.Transform(Vector3.UnitY, rotation);
    public Vector3 forward => Vector3.Transform(Vector3.UnitZ, rotation);

    /// <summary>Takes points of this object to the world: scale, then turn, then move.</summary>
    public Matrix4x4 worldMatrix
    {
        get
        {
            Resolve();
            return Matrix4x4.CreateScale(m_lossyScale) * Matrix4x4.CreateFromQuaternion(m_rotation) * Matrix4x4.CreateTranslation(m_position);
        }
    }

    public Vector3 TransformPoint(Vector3 local)
    {
        Resolve();
        return m_position + Vector3.Transform(local * m_lossyScale, m_rotation);
    }

    public Vector3 InversePoint(Vector3 world)
    {
        Resolve();
        var turned = Vector3.Transform(world - m_position, Quaternion.Inverse(m_rotation));
        return new(Divide(turned.X, m_lossyScale.X), Divide(turned.Y, m_lossyScale.Y), Divide(turned.Z, m_lossyScale.Z));

        static float Divide(float value, float scale) => scale == 0 ? 0 : value / scale;
    }

    public void SetPose(Vector3 position, Quaternion rotation)
    {
        this.rotation = rotation;
        this.position = position;
    }

    /// <summary>Turns the front toward a point; does nothing for the point where it stands.</summary>
    public void LookAt(Vector3 point)
    {
        if (point != position)
            rotation = Rotations.Look(point - position, Vector3.UnitY);
    }

    public Transform Child(int index) => m_children[index];

    /// <summary>Whether it is the other one or lies somewhere below it.</summary>
    public bool IsWithin(Transform other)
    {
        for (var current = this; current != null; current = current.parent)
            if (current == other)
                return true;
        return false;
    }

    /// <summary>A direct child by its name, or one further down by names joined with "/".</summary>
    public Transform? FindChild(string path)
    {
        var current = this;
        foreach (var part in path.AsSpan().Split('/'))
        {
            var name = path.AsSpan()[part];
            Transform? next = null;
            foreach (var child in current.m_children)
                if (name.SequenceEqual(child.sceneObject.name))
                {
                    next = child;
                    break;
                }
            if (next == null)
                return null;
            current = next;
        }
        return current;
    }

    public int siblingIndex
    {
        get => siblings?.IndexOf(this) ?? 0;
        set
        {
            var list = siblings;
            if (list == null || !list.Remove(this))
                return;
            list.Insert(Math.Clamp(value, 0, list.Count), this);
            OnSiblingsChanged();
            parent?.OnChildrenChanged();
        }
    }

    public void SetAsFirstSibling() => siblingIndex = 0;
    public void SetAsLastSibling() => siblingIndex = int.MaxValue;

    private List<Transform>? siblings => parent?.m_children ?? sceneObject.ownScene?.rootTransforms;

    /// <summary>Moves the object below another one, as its last child, or to the root of its scene.</summary>
    public void SetParent(Transform? newParent, bool keepWorldPose = true)
    {
        if (newParent == parent && (newParent != null || sceneObject.ownScene != null))
            return;
        for (var above = newParent; above != null; above = above.parent)
            if (above == this)
                throw new InvalidOperationException($"'{sceneObject.path}' can't be moved below itself.");

        var (worldPosition, worldRotation, worldScale) = keepWorldPose ? (position, rotation, lossyScale) : default;
        var scene = sceneObject.scene;
        var oldParent = parent;
        if (parent != null)
            parent.m_children.Remove(this);
        else
            sceneObject.ownScene?.RemoveRoot(sceneObject);

        parent = newParent;
        if (newParent != null)
            newParent.m_children.Add(this);
        else if (!sceneObject.isPrototype)
            (scene ?? Scenes.active).AddRoot(sceneObject);

        MarkStale();
        if (keepWorldPose)
        {
            var above = newParent?.lossyScale ?? Vector3.One;
            localScale = new(Ratio(worldScale.X, above.X), Ratio(worldScale.Y, above.Y), Ratio(worldScale.Z, above.Z));
            SetPose(worldPosition, worldRotation);
        }
        OnSiblingsChanged();
        oldParent?.OnChildrenChanged();
        newParent?.OnChildrenChanged();
        if (!sceneObject.isPrototype)
            Activity.Refresh(sceneObject);

        static float Ratio(float value, float scale) => scale == 0 ? value : value / scale;
    }

    internal void Attach(SceneObject owner) => m_sceneObject = owner;

    /// <summary>Makes it the last child of an object without asking whether anything comes to life.</summary>
    internal void PlaceBelow(Transform newParent)
    {
        parent = newParent;
        newParent.m_children.Add(this);
        MarkStale();
        newParent.OnChildrenChanged();
    }

    internal void Detach()
    {
        var oldParent = parent;
        if (parent != null)
            parent.m_children.Remove(this);
        else
            sceneObject.ownScene?.RemoveRoot(sceneObject);
        parent = null;
        oldParent?.OnChildrenChanged();
    }

    internal void CopyFrom(Transform source)
    {
        m_localPosition = source.m_localPosition;
        m_localRotation = source.m_localRotation;
        m_localScale = source.m_localScale;
        CopyDetails(source);
        MarkStale();
    }

    /// <summary>An empty transform of the same class.</summary>
    protected internal virtual Transform CreateEmpty() => new();

    /// <summary>What a derived class adds to the pose.</summary>
    protected virtual void CopyDetails(Transform source) { }

    /// <summary>Called before the world pose is worked out: a derived class can settle its local position here.</summary>
    protected virtual void OnResolving() { }

    /// <summary>The position was written from outside, as opposed to following a parent.</summary>
    protected virtual void OnPositionWritten() { }

    /// <summary>The object has moved among its siblings or to another parent.</summary>
    protected virtual void OnSiblingsChanged() { }

    /// <summary>A child has come or gone, moved among the others, been switched on or off, or been destroyed in this frame.</summary>
    protected internal virtual void OnChildrenChanged() { }

    /// <summary>Sets the local position without the notice that somebody wrote it.</summary>
    protected void SettleLocalPosition(Vector3 value) => m_localPosition = value;

    /// <summary>Has the world pose of this object and all below it worked out anew.</summary>
    protected internal void MarkStale()
    {
        version++;
        if (m_isStale)
            return;
        m_isStale = true;
        foreach (var child in m_children)
            child.MarkStale();
    }

    private void Resolve()
    {
        if (!m_isStale)
            return;
        if (parent != null)
            parent.Resolve();
        OnResolving();
        m_isStale = false;
        if (parent == null)
        {
            m_position = m_localPosition;
            m_rotation = m_localRotation;
            m_lossyScale = m_localScale;
            return;
        }
        m_position = parent.m_position + Vector3.Transform(m_localPosition * parent.m_lossyScale, parent.m_rotation);
        m_rotation = parent.m_rotation * m_localRotation;
        m_lossyScale = parent.m_lossyScale * m_localScale;
    }
}
