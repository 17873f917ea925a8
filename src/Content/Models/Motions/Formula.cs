/*
 * Parses a short expression once into nested functions, which At then runs for each set of
 * variables. Sum calls Product, Product calls Factor, and Factor goes back to Sum for brackets and
 * arguments, so the depth of the calls gives the precedence. All of them share the cursor m_at,
 * which each leaves behind what it has read. Text that cannot be read throws while the formula is
 * made.
 */
namespace Content.Models;

using System.Globalization;
using static System.MathF;

/// <summary>
/// A number that depends on the moment: `16*a`, `max(0,sin(w))*.04`. Written without blanks.
/// `keys(t,0:0,.35:-1,1:0)` runs softly from value to value.
/// </summary>
public sealed class Formula
{
    /// <summary>
    /// Each function gets its arguments in written order: min and max read two, step three.
    /// </summary>
    private static readonly Dictionary<string, Func<float[], float>> m_functions = new()
    {
        ["sin"] = v => Sin(v[0]),
        ["cos"] = v => Cos(v[0]),
        ["abs"] = v => Abs(v[0]),
        ["min"] = v => Min(v[0], v[1]),
        ["max"] = v => Max(v[0], v[1]),
        ["frac"] = v => v[0] - Floor(v[0]),
        ["ease"] = v => Ease(v[0]),
        ["step"] = v => Ease((v[2] - v[0]) / (v[1] - v[0])),            // from, to, value
        ["keys"] = Keys,
    };

    private readonly string m_text;
    private readonly IReadOnlyList<string> m_names;
    private readonly Func<float[], float> m_value;
    private int m_at;

    /// <param name="names">The variables by their places in the array that <see cref="At"/> is given.</param>
    public Formula(string text, IReadOnlyList<string> names)
    {
        (m_text, m_names) = (text, names);
        // The text and names must be set before this, as parsing reads both. Anything left over
        // afterwards, such as a blank, is an error.
        m_value = Sum();
        if (m_at < text.Length)
            throw Wrong();
    }

    public float At(float[] variables) => m_value(variables);

    private Func<float[], float> Sum()
    {
        var left = Product();
        while (Next is '+' or '-')
        {
            // A fresh variable for each round is essential: a lambda that captured left itself
            // would see the later assignment and call itself without end. Looping makes 8-3-2 come
            // out as (8-3)-2 = 3.
            var (a, isPlus) = (left, m_text[m_at++] == '+');
            var b = Product();
            left = isPlus ? v => a(v) + b(v) : v => a(v) - b(v);
        }
        return left;
    }

    private Func<float[], float> Product()
    {
        var left = Factor();
        while (Next is '*' or '/')
        {
            var (a, isTimes) = (left, m_text[m_at++] == '*');
            var b = Factor();
            left = isTimes ? v => a(v) * b(v) : v => a(v) / b(v);
        }
        return left;
    }

    private Func<float[], float> Factor()
    {
        // The sign belongs to the next factor alone, so -a*b is (-a)*b.
        if (Next == '-')
        {
            m_at++;
            var value = Factor();
            return v => -value(v);
        }
        if (Next == '(')
        {
            m_at++;
            var inner = Sum();
            Expect(')');
            return inner;
        }
        var start = m_at;
        if (char.IsLetter(Next))
        {
            while (char.IsLetterOrDigit(Next))
                m_at++;
            var name = m_text[start..m_at];
            if (Next == '(')
                return Call(name);
            // The last of several equal names wins, so a later definition hides an earlier one.
            var place = m_names.ToList().LastIndexOf(name);
            return place >= 0 ? v => v[place] : throw new InvalidDataException($"'{name}' in '{m_text}' is unknown. Known here: {string.Join(' ', m_names)}.");
        }
        while (char.IsDigit(Next) || Next == '.')
            m_at++;
        if (start == m_at)
            throw Wrong();
        var number = float.Parse(m_text.AsSpan(start, m_at - start), CultureInfo.InvariantCulture);
        return _ => number;
    }

    private Func<float[], float> Call(string name)
    {
        if (!m_functions.TryGetValue(name, out var function))
            throw new InvalidDataException($"'{name}' in '{m_text}' is no function. There are {string.Join(' ', m_functions.Keys)}.");
        var arguments = new List<Func<float[], float>>();
        // The first step skips the opening bracket, later ones a separator. As ':' counts like
        // ',', keys(t,0:0,1:5) arrives as the flat array t, 0, 0, 1, 5.
        do
        {
            m_at++;
            arguments.Add(Sum());
        }
        while (Next is ',' or ':');
        Expect(')');
        var all = arguments.ToArray();
        return v => function(Array.ConvertAll(all, argument => argument(v)));
    }

    private char Next => m_at < m_text.Length ? m_text[m_at] : '\0';

    private void Expect(char expected)
    {
        if (Next != expected)
            throw Wrong();
        m_at++;
    }

    private InvalidDataException Wrong() => new($"'{m_text}' cannot be read from place {m_at + 1} on.");

    /// <summary>
    /// Clamped, so beyond either end the value rests; .25 gives .15625.
    /// </summary>
    private static float Ease(float part)
    {
        part = Math.Clamp(part, 0, 1);
        return part * part * (3 - 2 * part);
    }

    /// <summary>
    /// After v[0], the moment, come pairs of time and value, with times rising. For t = .175 in
    /// keys(t,0:0,.35:-1,1:0) the first pair fits, Ease(.5) is .5, and the result is -.5. Before
    /// the first time Ease holds the first value; from the last time on, the last value is
    /// returned.
    /// </summary>
    private static float Keys(float[] v)
    {
        for (var i = 1; i + 3 < v.Length; i += 2)
            if (v[0] < v[i + 2])
                return v[i + 1] + (v[i + 3] - v[i + 1]) * Ease((v[0] - v[i]) / (v[i + 2] - v[i]));
        return v[^1];
    }
}
