namespace Kelvo.Battle.Damage;

using System.Globalization;
using System.Text;

/// <summary>What went into a hit on the attacker's side: strength, the skill's share of it, and what the attacker's stones and element add.</summary>
/// <param name="name">Who attacks, and with what.</param>
public readonly record struct Attack(string name, SkillID skillID, float strength, float skill, float stones, float stoneFactor, float elementFactor);

/// <summary>
/// Why a hit costs what it does: its points are all these factors, one after the other, cut to a whole number. As a text it is
/// the whole sum; <see cref="isLogged"/> writes it for every hit. Where each factor comes from stands in ARCHITECTURE.md.
/// </summary>
/// <param name="bodies">Those reached before and this one, which share the hit.</param>
/// <param name="defence">What the defender's protection leaves of it.</param>
/// <param name="affinity">What the skill's element does to the defender's.</param>
/// <param name="spread">By the attacker's nature, drawn anew each time.</param>
public readonly record struct Hit(Blow damage, bool isCritical, float critical, int bodies, float defence, float affinity, float spread)
{
    private sealed class State
    {
        public bool isLogged;
    }

    /// <summary>Has the log tell how every number in a battle came about.</summary>
    public static bool isLogged { get => Session.Get<State>().isLogged; set => Session.Get<State>().isLogged = value; }

    public int points => (int)(damage.value * critical / bodies * defence * affinity * spread);

    public override string ToString()
    {
        var text = new StringBuilder($"{points} = ");
        if (damage.attack is { } attack)
            text.Insert(0, $"{attack.name}'s {attack.skillID}: ").Append(CultureInfo.InvariantCulture, $"({attack.strength} strength x {attack.skill:0.##} skill + {attack.stones} stones)")
                .Append(Factor(attack.stoneFactor, "stones")).Append(Factor(attack.elementFactor, "own element"));
        else
            text.Append(CultureInfo.InvariantCulture, $"{damage.value}");
        return text.Append(Factor(critical, "critical")).Append(Factor(1f / bodies, "shared")).Append(Factor(defence, "defence"))
            .Append(Factor(affinity, "element")).Append(Factor(spread, "nature")).ToString();

        static string Factor(float factor, string name) => factor == 1 ? "" : string.Create(CultureInfo.InvariantCulture, $" x {factor:0.##} {name}");
    }
}
