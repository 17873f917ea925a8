namespace Engine;

using System.Buffers;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

/// <summary>
/// How corners lie in a bundle. Each is guessed from those of the triangle across whose edge it was met, and only what the guess
/// has missed is stored, in as many bits as the eye needs.
/// </summary>
internal static class CornerFile
{
    private enum Guess
    {
        /// <summary>It goes on across the edge as it was before.</summary>
        Straight,
        /// <summary>It is like in the middle of the edge.</summary>
        Between,
        /// <summary>It is like where the edge begins.</summary>
        Same,
    }

    /// <param name="place">Of a number in a corner, counted in numbers of its size.</param>
    /// <param name="spare">Lowest bits that are not kept.</param>
    private readonly record struct Column(int place, int spare, Guess guess);

    private const int MOST_BONES = 4, WHOLE = 255;

    /// <summary>Place and paint.</summary>
    private static readonly Column[] s_shorts = [.. new[] { 0, 1, 2 }.Select(static place => new Column(place, 3, Guess.Straight)), .. new[] { 6, 7, 8, 9, 10, 11 }.Select(static place => new Column(place, 4, Guess.Straight))];

    /// <summary>Openness, thinness and bones.</summary>
    private static readonly Column[] s_bytes = [.. new[] { 6, 7 }.Select(static place => new Column(place, 1, Guess.Between)), .. new[] { 24, 25, 26, 27 }.Select(static place => new Column(place, 0, Guess.Same))];

    /// <param name="corners">As the walk has met them.</param>
    public static void Write(BinaryWriter writer, ModelVertex[] corners, TriangleWalk walk)
    {
        var origins = walk.origins;
        corners = Array.ConvertAll(corners, SortBones);
        var shorts = ShortsOf(corners);
        var bytes = BytesOf(corners);
        var numbers = new int[corners.Length];
        foreach (var column in s_shorts)
        {
            for (var i = 0; i < numbers.Length; i++)
                numbers[i] = Shorten(shorts[i * SHORTS + column.place], column.spare);
            Set(shorts, column, numbers); // as they will be read
            WriteMisses(writer, numbers, origins, column.guess);
        }
        foreach (var column in s_bytes)
        {
            for (var i = 0; i < numbers.Length; i++)
                numbers[i] = Shorten(bytes[i * ModelVertex.SIZE + column.place], column.spare);
            WriteMisses(writer, numbers, origins, column.guess);
        }
        WriteShares(writer, corners, origins);
        WriteNormals(writer, corners, walk.indices);
    }

    public static ModelVertex[] Read(BinaryReader reader, TriangleWalk walk)
    {
        var origins = walk.origins;
        var (corners, numbers) = (new ModelVertex[origins.Length], new int[origins.Length]);
        foreach (var column in s_shorts)
        {
            if (ReadMisses(reader, numbers, origins, column.guess))
                Set(ShortsOf(corners), column, numbers);
        }
        foreach (var column in s_bytes)
        {
            if (ReadMisses(reader, numbers, origins, column.guess))
                Set(BytesOf(corners), column, numbers);
        }
        ReadShares(reader, corners, origins);
        ReadNormals(reader, corners, walk.indices);
        return corners;
    }

    private const int SHORTS = ModelVertex.SIZE / sizeof(short);

    private static Span<short> ShortsOf(ModelVertex[] corners) => MemoryMarshal.Cast<ModelVertex, short>(corners.AsSpan());

    private static Span<byte> BytesOf(ModelVertex[] corners) => MemoryMarshal.AsBytes(corners.AsSpan());

    private static int Shorten(int number, int spare) => number + (1 << spare >> 1) >> spare;

    private static void Set(Span<short> shorts, Column column, int[] numbers)
    {
        for (var (i, place) = (0, column.place); i < numbers.Length; i++, place += SHORTS)
            shorts[place] = (short)Math.Clamp(numbers[i] << column.spare, -short.MaxValue, short.MaxValue);
    }

    private static void Set(Span<byte> bytes, Column column, int[] numbers)
    {
        for (var (i, place) = (0, column.place); i < numbers.Length; i++, place += ModelVertex.SIZE)
            bytes[place] = (byte)Math.Min(numbers[i] << column.spare, byte.MaxValue);
    }

    private static void WriteMisses(BinaryWriter writer, int[] numbers, TriangleWalk.Origin[] origins, Guess guess)
    {
        var misses = (int[])numbers.Clone();
        for (var i = 1; i < numbers.Length; i++)
            misses[i] -= From(numbers, origins[i], guess);
        Columns.Write(writer, misses);
    }

    /// <summary>Nothing comes before the first corner, so it is stored whole.</summary>
    /// <returns>False if all are 0.</returns>
    private static bool ReadMisses(BinaryReader reader, int[] numbers, TriangleWalk.Origin[] origins, Guess guess)
    {
        if (!Columns.Read(reader, numbers))
            return false;
        // PERF: a loop for each guess, for there are a dozen columns and thousands of corners in each.
        if (guess == Guess.Straight)
            for (var i = 1; i < numbers.Length; i++)
                numbers[i] += From(numbers, origins[i], Guess.Straight);
        else if (guess == Guess.Between)
            for (var i = 1; i < numbers.Length; i++)
                numbers[i] += From(numbers, origins[i], Guess.Between);
        else
            for (var i = 1; i < numbers.Length; i++)
                numbers[i] += From(numbers, origins[i], Guess.Same);
        return true;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static int From(int[] numbers, in TriangleWalk.Origin origin, Guess guess) => guess switch
    {
        Guess.Straight => numbers[origin.a] + numbers[origin.b] - numbers[origin.c],
        Guess.Between => numbers[origin.a] + numbers[origin.b] >> 1,
        _ => numbers[origin.a],
    };

    // ---------------------------------------------------------------- bones

    /// <summary>By their numbers, so that neighbours have the same ones in the same places. Those without a share repeat the last.</summary>
    private static ModelVertex SortBones(ModelVertex corner)
    {
        Span<(uint bone, uint share)> all = stackalloc (uint, uint)[MOST_BONES];
        var count = 0;
        for (var i = 0; i < MOST_BONES; i++)
            if ((corner.weights >> i * 8 & 255) is > 0 and var share)
                all[count++] = (corner.bones >> i * 8 & 255, share);
        all[..count].Sort(static (one, other) => one.bone.CompareTo(other.bone));
        (corner.bones, corner.weights) = (0, 0);
        for (var i = 0; i < MOST_BONES && count > 0; i++)
        {
            corner.bones |= all[Math.Min(i, count - 1)].bone << i * 8;
            corner.weights |= i < count ? all[i].share << i * 8 : 0;
        }
        return corner;
    }

    private static void WriteShares(BinaryWriter writer, ModelVertex[] corners, TriangleWalk.Origin[] origins)
    {
        var numbers = new int[corners.Length];
        for (var place = MOST_BONES - 1; place >= 0; place--)
        {
            for (var i = 0; i < numbers.Length; i++)
                numbers[i] = (int)(corners[i].weights >> place * 8 & 255) - GuessShare(corners, origins[i], i, place);
            Columns.Write(writer, numbers);
        }
    }

    private static void ReadShares(BinaryReader reader, ModelVertex[] corners, TriangleWalk.Origin[] origins)
    {
        var columns = new int[MOST_BONES][];
        for (var place = MOST_BONES - 1; place >= 0; place--)
            Columns.Read(reader, columns[place] = new int[corners.Length]);
        for (var i = 0; i < corners.Length; i++)
            for (var place = MOST_BONES - 1; place >= 0; place--)
                corners[i].weights |= (uint)(byte)(columns[place][i] + GuessShare(corners, origins[i], i, place)) << place * 8;
    }

    /// <summary>The first bone has what the others leave; each of them as much as it has where the corner comes from.</summary>
    private static int GuessShare(ModelVertex[] corners, in TriangleWalk.Origin origin, int corner, int place)
    {
        var (bones, shares) = (corners[corner].bones, corners[corner].weights);
        if (place == 0)
            return WHOLE - (int)((shares >> 8 & 255) + (shares >> 16 & 255) + (shares >> 24));
        var bone = bones >> place * 8 & 255;
        return corner == 0 || bone == (bones >> (place - 1) * 8 & 255) ? 0 : ShareOf(corners[origin.a], bone) + ShareOf(corners[origin.b], bone) >> 1;
    }

    private static int ShareOf(in ModelVertex corner, uint bone)
    {
        var share = 0u;
        for (var shift = 0; shift < 32; shift += 8)
            share += (corner.bones >> shift & 255) == bone ? corner.weights >> shift & 255 : 0;
        return (int)share;
    }

    // ---------------------------------------------------------------- normals

    /// <summary>Steps from the direction in which the triangles around a corner face to one that is half a turn away.</summary>
    private const float STEPS = 256;

    /// <summary>What looks back within a degree looks straight back.</summary>
    private const float BACK = .00013f;

    private static void WriteNormals(BinaryWriter writer, ModelVertex[] corners, ushort[] triangles)
    {
        var (across, up, sums) = (new int[corners.Length], new int[corners.Length], AddTriangles(corners, triangles));
        for (var i = 0; i < corners.Length; i++)
        {
            var (front, right, above) = FindFront(sums[i]);
            var normal = Vector3.Normalize(ModelVertex.UnpackNormal(corners[i].normal));
            // As on a map of the globe around one pole: near it steps are small, and the other pole is infinitely far.
            var near = 1 + Vector3.Dot(normal, front);
            (across[i], up[i]) = near < BACK ? ((int)(STEPS * MathF.Sqrt(2 / BACK)), 0)
                : ((int)MathF.Round(Vector3.Dot(normal, right) / near * STEPS), (int)MathF.Round(Vector3.Dot(normal, above) / near * STEPS));
        }
        ArrayPool<(long, long, long)>.Shared.Return(sums);
        Columns.Write(writer, across);
        Columns.Write(writer, up);
    }

    private static void ReadNormals(BinaryReader reader, ModelVertex[] corners, ushort[] triangles)
    {
        var (across, up) = (new int[corners.Length], new int[corners.Length]);
        Columns.Read(reader, across);
        Columns.Read(reader, up);
        var sums = AddTriangles(corners, triangles);
        for (var i = 0; i < corners.Length; i++)
        {
            var (front, right, above) = FindFront(sums[i]);
            var (x, y) = (across[i] / STEPS, up[i] / STEPS);
            var far = x * x + y * y;
            corners[i].normal = ModelVertex.PackNormal((front * (1 - far) + (right * x + above * y) * 2) / (1 + far));
        }
        ArrayPool<(long, long, long)>.Shared.Return(sums);
    }

    /// <summary>For each corner the sum of the directions in which its triangles face. In whole numbers, so that each machine comes to the same.</summary>
    /// <returns>From the pool, and maybe longer than needed.</returns>
    private static (long x, long y, long z)[] AddTriangles(ModelVertex[] corners, ushort[] triangles)
    {
        var sums = ArrayPool<(long x, long y, long z)>.Shared.Rent(corners.Length);
        Array.Clear(sums);
        for (var i = 0; i + 2 < triangles.Length; i += 3)
        {
            ref readonly var a = ref corners[triangles[i]];
            ref readonly var b = ref corners[triangles[i + 1]];
            ref readonly var c = ref corners[triangles[i + 2]];
            var (ux, uy, uz) = ((long)c.x - a.x, (long)c.y - a.y, (long)c.z - a.z);
            var (vx, vy, vz) = ((long)b.x - a.x, (long)b.y - a.y, (long)b.z - a.z);
            var (x, y, z) = (uy * vz - uz * vy, uz * vx - ux * vz, ux * vy - uy * vx);
            for (var corner = i; corner < i + 3; corner++)
            {
                ref var sum = ref sums[triangles[corner]];
                sum.x += x;
                sum.y += y;
                sum.z += z;
            }
        }
        return sums;
    }

    /// <summary>A direction, and two across it.</summary>
    private static (Vector3 front, Vector3 right, Vector3 above) FindFront((long x, long y, long z) sum)
    {
        var front = sum == default ? Vector3.UnitY : Vector3.Normalize(new(sum.x, sum.y, sum.z));
        var isSteep = Math.Abs(sum.y) >= Math.Max(Math.Abs(sum.x), Math.Abs(sum.z));
        var right = Vector3.Normalize(isSteep ? new(0, -front.Z, front.Y) : new(front.Z, 0, -front.X));
        return (front, right, Vector3.Cross(front, right));
    }
}
