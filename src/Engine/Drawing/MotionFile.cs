/*
 * Writes the motions of a shape to a stream and reads them back. Both ways have two stages: a
 * header for each motion, then one run of whole numbers for all motions, which can be cut up only
 * with the lengths from the headers. Write rounds values and lets Add turn them into misses; Read
 * lets Take rebuild the numbers, and Lengthen or Group make values of them. Add and Take must make
 * the same guesses in the same order, so a change to one needs its mirror in the other.
 */
namespace Engine;

/// <summary>
/// How the movements of a shape lie in a bundle. Mostly they go on as they were, so each number is guessed from the two moments
/// before it, and only what the guess has missed is stored, in as many bits as the eye needs.
/// </summary>
internal static class MotionFile
{
    /// <summary>Lowest bits that are not kept: of turns, for instance, what is below a thirtieth of a degree.</summary>
    private const int SPARE_OF_TURNS = 3, SPARE_OF_MOVES = 1, SPARE_OF_STRETCHES = 2;

    /// <summary>Steps from 0 to 1 for faces and skins.</summary>
    private const float STEPS = 1024;

    public static void Write(BinaryWriter writer, ModelMotion[] motions)
    {
        var misses = new List<int>();
        writer.Write7BitEncodedInt(motions.Length);
        foreach (var motion in motions)
        {
            writer.Write(motion.name);
            writer.Write(motion.length);
            writer.Write(motion.isLooping);
            writer.Write7BitEncodedInt(motion.moments);
            foreach (var bones in (ReadOnlySpan<byte[]>)[motion.turningBones, motion.movingBones, motion.stretchingBones])
            {
                // The count is one byte, so a list can name at most 255 bones.
                writer.Write((byte)bones.Length);
                writer.Write(bones);
            }
            writer.Write(motion.faces.Length > 0);
            writer.Write(motion.skins.Length > 0);

            var moments = motion.moments;
            Add(misses, Shorten(motion.turns, SPARE_OF_TURNS), moments, areTurns: true);
            Add(misses, Shorten(motion.moves, SPARE_OF_MOVES), moments);
            Add(misses, Shorten(motion.stretches, SPARE_OF_STRETCHES), moments);
            // No mouth is stored as 0 and the shapes move up by one, so that Read can tell null
            // from the first shape.
            Add(misses, [.. motion.faces.SelectMany(static face => (int[])[(int)face.eyes, face.mouth is { } mouth ? (int)mouth + 1 : 0, ToSteps(face.lid), ToSteps(face.frown)])], moments);
            Add(misses, [.. motion.skins.SelectMany(static skin => (int[])[ToSteps(skin.tint.r), ToSteps(skin.tint.g), ToSteps(skin.tint.b), ToSteps(skin.tint.a), ToSteps(skin.fade)])], moments);
        }
        writer.Write7BitEncodedInt(misses.Count);
        Columns.Write(writer, misses.ToArray());
    }

    public static ModelMotion[] Read(BinaryReader reader)
    {
        var motions = new ModelMotion[reader.Read7BitEncodedInt()];
        for (var i = 0; i < motions.Length; i++)
            motions[i] = new()
            {
                name = reader.ReadString(),
                length = reader.ReadSingle(),
                isLooping = reader.ReadBoolean(),
                moments = reader.Read7BitEncodedInt(),
                turningBones = reader.ReadBytes(reader.ReadByte()),
                movingBones = reader.ReadBytes(reader.ReadByte()),
                stretchingBones = reader.ReadBytes(reader.ReadByte()),
                faces = reader.ReadBoolean() ? [default] : [],
                skins = reader.ReadBoolean() ? [default] : [],
            };
        var misses = new int[reader.Read7BitEncodedInt()];
        Columns.Read(reader, misses);
        var left = misses.AsSpan();
        foreach (var motion in motions)
        {
            var moments = motion.moments;
            motion.turns = Lengthen(Take(ref left, motion.turningBones.Length * 4, moments, areTurns: true), SPARE_OF_TURNS);
            motion.moves = Lengthen(Take(ref left, motion.movingBones.Length * 3, moments), SPARE_OF_MOVES);
            motion.stretches = Lengthen(Take(ref left, motion.stretchingBones.Length * 3, moments), SPARE_OF_STRETCHES);
            // The single default entry from the header stage only marks that faces were stored;
            // here one pose a moment replaces it.
            if (motion.faces.Length > 0)
                motion.faces = Group(Take(ref left, 4, moments), 4, static face => new FacePose((EyeMood)face[0], face[1] == 0 ? null : (MouthShape)(face[1] - 1), face[2] / STEPS, face[3] / STEPS));
            if (motion.skins.Length > 0)
                motion.skins = Group(Take(ref left, 5, moments), 5, static skin => new SkinPose(new(skin[0] / STEPS, skin[1] / STEPS, skin[2] / STEPS, skin[3] / STEPS), skin[4] / STEPS));
        }
        return motions;
    }

    /// <param name="numbers">Equally many for each moment.</param>
    private static void Add(List<int> misses, int[] numbers, int moments, bool areTurns = false)
    {
        // How many numbers belong to one moment. It needs at least one moment to divide by; an
        // empty list gives 0 and adds nothing.
        var width = numbers.Length / moments;
        // Follows one number through all moments before the next. For 10, 14, 18, 23 the guesses
        // are 0, 10, 18, 22, so the misses are 10, 4, 0, 1.
        for (var column = 0; column < width; column++)
            for (var at = column; at < numbers.Length; at += width)
                misses.Add(numbers[at] - (areTurns && column % 4 == 3 ? GuessLast(numbers, at, width) : Guess(numbers, at, width)));
    }

    /// <summary>
    /// Undoes Add for one list and moves the span past what it used, so calls must keep the order
    /// of Write. Columns fill from left to right because the fourth number of a turn needs the
    /// three before it.
    /// </summary>
    private static int[] Take(ref Span<int> misses, int width, int moments, bool areTurns = false)
    {
        var (numbers, next) = (new int[width * moments], 0);
        for (var column = 0; column < width; column++)
            if (areTurns && column % 4 == 3)
                for (var at = column; at < numbers.Length; at += width)
                    numbers[at] = misses[next++] + GuessLast(numbers, at, width);
            else
                for (var (at, before, last) = (column, 0, 0); at < numbers.Length; at += width)
                {
                    // The same rule as Guess, with two running values instead of look-ups. The
                    // second moment has only one before it, so it repeats that one.
                    numbers[at] = misses[next++] + (at < width * 2 ? last : last * 2 - before);
                    (before, last) = (last, numbers[at]);
                }
        misses = misses[next..];
        return numbers;
    }

    private static int Guess(int[] numbers, int at, int width)
    {
        var last = at < width ? 0 : numbers[at - width];
        return at < width * 2 ? last : last * 2 - numbers[at - width * 2];
    }

    /// <summary>The four numbers of a turn are as long as one together, so three of them tell the last.</summary>
    private static int GuessLast(int[] numbers, int at, int width)
    {
        // Minus binds tighter than the shift: 1 << 12 = 4096, which is also what Shorten makes of
        // 32767.
        const double LENGTH = 1 << 15 - SPARE_OF_TURNS;
        var (x, y, z) = ((double)numbers[at - 3], (double)numbers[at - 2], (double)numbers[at - 1]);
        // Rounding can push the three squares past the full length; Max keeps the root from
        // becoming NaN.
        var size = (int)Math.Sqrt(Math.Max(0, LENGTH * LENGTH - x * x - y * y - z * z));
        // A root has no sign, so that of the moment before is taken. A wrong one only makes the
        // miss larger.
        return at >= width && numbers[at - width] < 0 ? -size : size;
    }

    private static T[] Group<T>(int[] numbers, int size, Func<ReadOnlySpan<int>, T> make)
    {
        var groups = new T[numbers.Length / size];
        for (var i = 0; i < groups.Length; i++)
            groups[i] = make(numbers.AsSpan(i * size, size));
        return groups;
    }

    /// <summary>
    /// Adding half a step rounds to the nearest: with 3 spare bits 13 becomes 17 &gt;&gt; 3 = 2,
    /// and returns as 16. Both sides guess from these shortened numbers, so losses do not add up
    /// over the moments.
    /// </summary>
    private static int[] Shorten(short[] values, int spare) => Array.ConvertAll(values, value => value + (1 << spare >> 1) >> spare);

    /// <summary>
    /// 4096 &lt;&lt; 3 is 32768, one more than a short holds; the clamp brings it back to 32767.
    /// </summary>
    private static short[] Lengthen(int[] numbers, int spare) => Array.ConvertAll(numbers, number => (short)Math.Clamp(number << spare, -short.MaxValue, short.MaxValue));

    /// <summary>
    /// Rounds to the nearest step but does not clamp: .66 becomes 676, and 1.5 becomes 1536.
    /// </summary>
    private static int ToSteps(float value) => (int)MathF.Round(value * STEPS);
}
