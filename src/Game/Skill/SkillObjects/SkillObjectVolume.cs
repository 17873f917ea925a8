namespace Kelvo.Battle.Skill;

/// <summary>The box or sphere with which a hit object touches others. It is made when it is first needed; only one is on at a time.</summary>
internal sealed class SkillObjectVolume(SkillObjectBase owner, Action<Collider> onEntered, Action<Collider> onStayed, Action<Collider> onLeft)
{
    private BoxCollider? m_boxCollider;
    private SphereCollider? m_sphereCollider;

    /// <summary>Sizes it for the copies that are there by now, and switches it on.</summary>
    public void Resize(SkillObjectBase.CommonDescription desc, int placedNum)
    {
        var effectNum = SkillObjectLayout.GetVolumeNum(desc.sizeExtendType, placedNum, desc.effectMax);
        switch (desc.colliderVolume)
        {
            case SphereColliderVolume sphere:
                m_sphereCollider ??= Add<SphereCollider>();
                m_sphereCollider.radius = desc.growth * sphere.radius * SkillObjectLayout.GetSphereExpendPercent(effectNum);
                Use(m_sphereCollider);
                break;
            case BoxColliderVolume box:
                m_boxCollider ??= Add<BoxCollider>();
                (m_boxCollider.size, m_boxCollider.center) = SkillObjectLayout.GetBox(desc.sizeExtendType, box, effectNum);
                Use(m_boxCollider);
                break;
        }
    }

    public void SwitchOff() => Use(null);

    /// <summary>The other one may be there from an earlier use with another shape.</summary>
    private void Use(Collider? used)
    {
        if (m_boxCollider != null)
            m_boxCollider.isEnabled = m_boxCollider == used;
        if (m_sphereCollider != null)
            m_sphereCollider.isEnabled = m_sphereCollider == used;
    }

    private T Add<T>() where T : Collider, new()
    {
        var collider = owner.sceneObject.Add<T>();
        collider.isSwept = true;
        collider.entered.Subscribe(onEntered).AddTo(owner);
        collider.stayed.Subscribe(onStayed).AddTo(owner);
        collider.left.Subscribe(onLeft).AddTo(owner);
        return collider;
    }
}
