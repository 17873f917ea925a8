namespace Kelvo.Battle.Skill;

/// <summary>
/// Something that happens to whoever a skill hits, beside the damage. The one that a skill keeps is a pattern and never starts:
/// each hit hands a copy to the body, which starts it and steps it until it has finished.
/// </summary>
public interface ISkillAdditionalEffect
{
    void Initialize(AdditionalEffect.Description desc);
    ISkillAdditionalEffect CloneShallow();
    void Terminate();

    /// <summary>Once a frame. True when it has finished.</summary>
    bool Update();

    bool IsFinished();

    /// <param name="owner">The body on which it acts.</param>
    /// <param name="additionalEffect">Who has hit it, and from where.</param>
    void Start(SceneObject? owner, ObjectBehavior.AdditionalEffect additionalEffect);

    EffectTarget effectTarget { get; }

    /// <summary>May run while another one of its kind runs on the same body.</summary>
    bool isDuplicate { get; }

    AdditionalEffectID id { get; }
}
