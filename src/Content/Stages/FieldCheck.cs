namespace Content.Stages;

using System.Numerics;
using Content.Models;
using Engine;

/// <summary>
/// Whether creatures can walk from everywhere to everywhere on any field that can be laid of the chips of a place. That is so if
/// the ground of each chip hangs together, wherever it lies and however it is turned, and if any two neighbours share an open
/// stretch of their border. So some hundred single chips stand for all fields.
/// </summary>
public sealed class FieldCheck
{
    private const int ROWS = 3, TURNS = 4, GROUPS = 4;
    private const float HALF = Land.CHIP * ToyModel.UNITS_PER_METRE / 2;
    private const int CELLS = (int)(2 * HALF / NavigationField.CELL);

    /// <summary>A boss has to pass as well.</summary>
    private const int NARROWEST = (int)(5 / NavigationField.CELL);

    /// <summary>How far from its place an enemy may appear because something stands there.</summary>
    private const float ASIDE = 4;

    private readonly List<string> m_faults = [];

    /// <summary>Which cells along each side of each place are open, for each chip and turn.</summary>
    private readonly Dictionary<(int place, int side), List<bool[]>> m_gates = [];

    /// <param name="around">What is closed in the whole field by things that are never turned.</param>
    public static IReadOnlyList<string> FindFaults(IReadOnlyList<Chip> chips, IReadOnlyList<Vector2[]> around)
    {
        var check = new FieldCheck();
        for (var place = 0; place < ROWS * ROWS; place++)
        {
            var centre = CentreOf(place);
            var fixedHoles = around.Select(hole => Array.ConvertAll(hole, corner => corner - centre)).ToArray();
            foreach (var chip in chips)
                for (var turn = 0; turn < TURNS; turn++)
                    check.Look(chip, place, turn, fixedHoles);
        }
        check.LookAtBorders();
        return [.. check.m_faults.Distinct()];
    }

    private static Vector2 CentreOf(int place) => 2 * HALF * new Vector2(place % ROWS - 1, 1 - place / ROWS);

    private void Look(Chip chip, int place, int turn, Vector2[][] around)
    {
        var (sin, cos) = (turn % 2 * (2 - turn), (turn + 1) % 2 * (1 - turn));
        Vector2 Turn(Vector2 p) => new(p.X * cos + p.Y * sin, p.Y * cos - p.X * sin);
        var field = new NavigationField(
            [.. chip.outlines.Select(outline => (Array.ConvertAll(outline, Turn), 0f))], [.. chip.holes.Select(hole => Array.ConvertAll(hole, Turn)), .. around]);
        var where = $"'{chip.name}', turned by {turn * 90} degrees at {CentreOf(place):0},";
        if (field.regionNum != 1)
            m_faults.Add($"{where} is cut into {field.regionNum} pieces. Open a way between them.");
        foreach (var (group, spawn) in chip.spawns.Index())
            if (!field.TryFindNearest(new(Turn(spawn).X, 0, Turn(spawn).Y), ASIDE, 0, out _))
                m_faults.Add($"{where} has no free ground where group {group + 1} of a wave appears. Move what stands there, or the spawn.");
        for (var side = 0; side < 4; side++)
        {
            var open = new bool[CELLS];
            for (var i = 0; i < CELLS; i++)
            {
                var (along, edge) = ((i + .5f) * NavigationField.CELL - HALF, HALF - NavigationField.CELL / 2);
                open[i] = field.IsWalkable(side switch { 0 => new(edge, 0, along), 1 => new(along, 0, edge), 2 => new(-edge, 0, along), _ => new(along, 0, -edge) });
            }
            if (!m_gates.TryGetValue((place, side), out var gates))
                m_gates[(place, side)] = gates = [];
            gates.Add(open);
        }
    }

    /// <summary>Neighbours without a common gate may still be joined by way of others.</summary>
    private void LookAtBorders()
    {
        var reached = new HashSet<int> { 0 };
        for (var round = 0; round < ROWS * ROWS; round++)
            for (var place = 0; place < ROWS * ROWS; place++)
            {
                if (place % ROWS < ROWS - 1)
                    Join(place, 0, place + 1, 2);
                if (place / ROWS > 0)
                    Join(place, 1, place - ROWS, 3);
            }
        for (var place = 0; place < ROWS * ROWS; place++)
            if (!reached.Contains(place))
                m_faults.Add($"No way that is always open leads to the chip at {CentreOf(place):0}. It takes {NARROWEST * NavigationField.CELL:0} units.");

        void Join(int one, int side, int other, int otherSide)
        {
            if (reached.Contains(one) != reached.Contains(other) && m_gates[(one, side)].TrueForAll(gate => m_gates[(other, otherSide)].TrueForAll(next => Meet(gate, next))))
                reached.UnionWith([one, other]);
        }
    }

    private static bool Meet(bool[] gate, bool[] next)
    {
        var wide = 0;
        for (var i = 0; i < CELLS && wide < NARROWEST; i++)
            wide = gate[i] && next[i] ? wide + 1 : 0;
        return wide == NARROWEST;
    }

    /// <summary>Where one can walk on a chip and where groups of enemies appear, in units of the scene.</summary>
    public sealed record Chip(string name, List<Vector2[]> outlines, List<Vector2[]> holes, Vector2[] spawns)
    {
        public static Chip Of(Land land, Func<string, float> footOf)
        {
            var (outlines, holes) = LandModel.Walkable(land, footOf);
            var spawns = Enumerable.Range(0, GROUPS).Select(group => LandModel.FindSpawn(land, footOf, group)).OfType<(Vector2 place, float radius)>();
            return new(land.id, outlines, holes, [.. spawns.Select(static spawn => spawn.place * ToyModel.UNITS_PER_METRE)]);
        }
    }
}
