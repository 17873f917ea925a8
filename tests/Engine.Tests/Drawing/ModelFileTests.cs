/*
 * Writes models into the file format, reads them back and checks that shapes and movements
 * survive. Shapes are compared through the Describe methods, which turn a mesh into sorted lines
 * of text, so a file may number corners and order triangles as it likes. Movements are compared
 * number by number, some with a small tolerance.
 */
namespace Engine.Tests.Drawing;

using System.Numerics;
using Xunit;

public sealed class ModelFileTests
{
    private const int COLUMNS = 20, ROWS = 12;

    /// <summary>Some look away from their triangles.</summary>
    private static readonly Vector3[] s_directions = [Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitY, -Vector3.UnitZ];

    /// <summary>A sheet has a rim, a ring is closed, at an edge of the fan three triangles meet, and the crowd is any corners.</summary>
    [Theory]
    [InlineData("sheet")]
    [InlineData("ring")]
    [InlineData("fan")]
    [InlineData("crowd")]
    public void ShapeLooksAsItWasWritten(string triangles)
    {
        var fine = new ModelMesh(2, [.. Enumerable.Range(0, COLUMNS * ROWS).Select(Corner)], IndicesOf(triangles));
        // The same corners in reverse order: corner i becomes 239 - i. The second level thus
        // repeats up to ten triangles of the first under other numbers.
        var coarse = new ModelMesh(2, [.. fine.vertices.Reverse()], [.. fine.indices.Take(30).Select(static i => (ushort)(COLUMNS * ROWS - 1 - i))]);

        var read = ModelFile.Read(ModelFile.Write(new() { levels = [fine, coarse], faces = [fine] }));

        Assert.Equal(Describe(fine), Describe(read.levels[0]));
        Assert.Equal(Describe(coarse), Describe(read.levels[1]));
        Assert.Equal(Describe(fine), Describe(read.faces[0]));
    }

    [Fact]
    public void MovementGoesAsItWasWritten()
    {
        const int MOMENTS = 60;
        // Each moment holds four numbers for each of two turning bones and three for the one
        // moving bone. The largest move is 179 * 179 = 32041, which still fits a short. Fractions
        // such as i / 64 are exact in a float, so faces and skins can be compared without
        // tolerance.
        var motion = new ModelMotion
        {
            name = "Spin", length = 2, isLooping = true, moments = MOMENTS, turningBones = [1, 4], movingBones = [2],
            // Round and round, so that each of the four numbers passes zero.
            turns = [.. Enumerable.Range(0, MOMENTS).SelectMany(static i => (short[])[0, Share(MathF.Sin(i * .2f)), 0, Share(MathF.Cos(i * .2f)), Share(MathF.Cos(i * .1f)), 0, Share(-MathF.Sin(i * .1f)), 0])],
            moves = [.. Enumerable.Range(0, MOMENTS * 3).Select(static i => (short)(i * i))],
            faces = [.. Enumerable.Range(0, MOMENTS).Select(static i => new FacePose(i > 20 ? EyeMood.Happy : EyeMood.Open, i > 30 ? MouthShape.Fang : null, i / 64f, -.5f))],
            skins = [.. Enumerable.Range(0, MOMENTS).Select(static i => new SkinPose(new(1, .5f, 0, i / 64f), .25f))],
        };

        var read = ModelFile.Read(ModelFile.Write(new() { motions = [motion] })).motions.Single();

        Assert.Equal((motion.name, motion.length, motion.isLooping, motion.moments), (read.name, read.length, read.isLooping, read.moments));
        Assert.Equal([.. motion.turningBones, .. motion.movingBones], [.. read.turningBones, .. read.movingBones]);
        // Zip stops at the shorter list, so a missing end would go unnoticed without this.
        Assert.Equal(motion.turns.Length, read.turns.Length);
        Assert.All(motion.turns.Zip(read.turns), static pair => Assert.InRange(pair.First - pair.Second, -4, 4));
        Assert.All(motion.moves.Zip(read.moves), static pair => Assert.InRange(pair.First - pair.Second, -1, 1));
        Assert.Equal(motion.faces, read.faces);
        Assert.Equal(motion.skins, read.skins);
    }

    private static short Share(float value) => ModelVertex.Pack(value);

    private static ModelVertex Corner(int number)
    {
        // The largest values, 30400, -26400 and 16720, fit a short.
        var (column, row) = (number % COLUMNS, number / COLUMNS);
        // The weights add up to 255 in each row: row 1 has 10, 235 and 10 for bones 7, 2 and 5. In
        // row 0 only bone 2 has any weight.
        return new()
        {
            x = (short)(column * 1600), y = (short)(row * -2400), z = (short)(column * row * 80), normal = ModelVertex.PackNormal(s_directions[number % s_directions.Length]),
            openness = (byte)(row * 20), thinness = 255, paint1 = (short)(column * 1600), paint6 = (short)(row * -2400),
            bones = 0x050207, weights = (uint)(row * 10 | 255 - row * 20 << 8 | row * 10 << 16),
        };
    }

    /// <summary>
    /// The fan also holds one triangle twice and one with two equal corners; neither may be lost.
    /// The crowd has a fixed seed, so each run sees the same 300 triangles, and its pattern only
    /// gives the generator a name. The ring differs from the sheet by one more column of cells,
    /// where next wraps from 19 to 0.
    /// </summary>
    private static ushort[] IndicesOf(string triangles) => triangles switch
    {
        "fan" => [0, 1, 25, 0, 1, 50, 1, 0, 75, 0, 1, 25, 100, 101, 130, 5, 5, 40],
        "crowd" => [.. new Random(1) is var random ? Enumerable.Range(0, 900).Select(_ => (ushort)random.Next(COLUMNS * ROWS)) : []],
        _ => [.. from row in Enumerable.Range(0, ROWS - 1)
                 from column in Enumerable.Range(0, triangles == "ring" ? COLUMNS : COLUMNS - 1)
                 let next = (column + 1) % COLUMNS
                 from corner in (int[])[row * COLUMNS + column, row * COLUMNS + next, (row + 1) * COLUMNS + column, row * COLUMNS + next, (row + 1) * COLUMNS + next, (row + 1) * COLUMNS + column]
                 select (ushort)corner],
    };

    /// <summary>All triangles with what is seen of their corners, in an order that does not depend on theirs.</summary>
    private static List<string> Describe(ModelMesh mesh) => [.. mesh.indices.Chunk(3).Select(triangle =>
    {
        var corners = Array.ConvertAll(triangle, corner => Describe(mesh.vertices[corner]));
        // Each triangle starts with its smallest corner, so C A B and B C A both become A B C. A C
        // B stays different, because it faces the other way.
        var first = Array.IndexOf(corners, corners.Min(StringComparer.Ordinal));
        return string.Join(' ', corners[first..].Concat(corners[..first]));
    }).Order(StringComparer.Ordinal)];

    private static string Describe(ModelVertex corner)
    {
        // Normals are compared in quarters, which leaves room for what packing loses.
        var normal = ModelVertex.UnpackNormal(corner.normal) * 4;
        // Weights are summed for each bone and bones without weight left out, so the order of the
        // four places does not matter. Row 1 reads "2:235 5:10 7:10".
        var shares = Enumerable.Range(0, 4).GroupBy(i => corner.bones >> i * 8 & 255, i => corner.weights >> i * 8 & 255).Where(static bone => bone.Any(static share => share > 0)).OrderBy(static bone => bone.Key);
        return $"{corner.x} {corner.y} {corner.z} {MathF.Round(normal.X) + 0:0} {MathF.Round(normal.Y) + 0:0} {MathF.Round(normal.Z) + 0:0} {corner.openness} {corner.thinness} {corner.paint1} {corner.paint6} {string.Join(' ', shares.Select(static bone => $"{bone.Key}:{bone.Sum(static share => share)}"))}";
    }
}
