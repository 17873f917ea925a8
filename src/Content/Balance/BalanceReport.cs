namespace Content.Balance;

using System.Globalization;
using System.Text;

/// <summary>Life and attack of every species beside what is usual for its form, so that an outlier is seen at once.</summary>
internal static class BalanceReport
{
    private const float OUTLIER = 0.5f;

    private static readonly int[] s_levels = [1, 20, 50, 99];

    public static string Create(IReadOnlyList<BalancedSpecies> species)
    {
        var text = new StringBuilder("Life and attack at levels 1, 20, 50 and 99, and how far each is from the median of its form (! = very far)\n");
        foreach (var form in species.GroupBy(one => one.row.form).OrderBy(form => form.Average(one => one.row.stage)))
        {
            text.Append(CultureInfo.InvariantCulture, $"{form.Key,-11}  median ");
            foreach (var median in Columns().Select(column => Median(form, column)))
                text.Append(CultureInfo.InvariantCulture, $"{median,6}      ");
            text.Append('\n');
            foreach (var one in form)
            {
                text.Append(CultureInfo.InvariantCulture, $"{one.row.number,3} {one.row.name,-11} {one.row.role,-7}");
                foreach (var column in Columns())
                {
                    var difference = (float)column(one) / Median(form, column) - 1;
                    text.Append(CultureInfo.InvariantCulture, $"{column(one),5} {difference * 100,4:+0;-0;0}%{(MathF.Abs(difference) > OUTLIER ? '!' : ' ')}");
                }
                text.Append('\n');
            }
        }
        return text.ToString();
    }

    private static IEnumerable<Func<BalancedSpecies, int>> Columns() =>
        [.. s_levels.Select(level => (Func<BalancedSpecies, int>)(one => one.GetHp(level))),
         .. s_levels.Select(level => (Func<BalancedSpecies, int>)(one => one.GetAttack(level)))];

    private static int Median(IEnumerable<BalancedSpecies> species, Func<BalancedSpecies, int> column)
    {
        var sorted = species.Select(column).Order().ToList();
        return (sorted[(sorted.Count - 1) / 2] + sorted[sorted.Count / 2]) / 2;
    }
}
