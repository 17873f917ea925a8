namespace Kelvo.Battle.ObjectBehavior;

/// <summary>A body that can be healed.</summary>
public interface IRecoverable
{
    /// <summary>Heals a share of all life. The stones beside the skill add to it; -1 for no skill.</summary>
    void ApplyRecover(float healRatio, int skillIndex);

    void ApplyRecover(int value, int skillIndex);

    /// <summary>Brings the body back with so much life.</summary>
    void ApplyRevival(int hp);

    /// <summary>What stones give back for damage that the body has dealt.</summary>
    void ApplyLifeGainOnHit(int damage);

    /// <summary>What stones give back for an enemy that the body has defeated.</summary>
    void ApplyLifeGainOnKill();
}
