namespace Kelvo.BaseCamp;

/// <summary>
/// How those who act together stand for whoever looks on: nobody in another, a large one behind a small one, and all faces to be seen.
/// The player looks from below, towards +z.
/// </summary>
internal static class GroupPose
{
    /// <summary>So many degrees at most a face is turned away from the player. Who talks to a neighbour still seems to look there.</summary>
    private const float MOST_ASIDE = 62;

    private const float GAP = 0.5f;

    /// <summary>So many times its height a creature hides of the ground behind it.</summary>
    private const float SHADOW = 1.3f;

    /// <param name="place">From the middle of the group.</param>
    /// <param name="front">Where it looks.</param>
    /// <param name="radius">0 for one that stands on others.</param>
    /// <param name="height">With all that stand on it.</param>
    public readonly record struct Member(Vector3 place, Vector3 front, float radius, float height)
    {
        public Member Turned(float degrees) => this with { place = Vector3.Transform(place, Turn(degrees)), front = Vector3.Transform(front, Turn(degrees)) };

        public Member Reversed() => this with { place = place with { Z = -place.Z } };
    }

    private static Quaternion Turn(float degrees) => Rotations.Euler(0, degrees, 0);

    /// <summary>How much farther apart they have to stand than planned.</summary>
    public static float FindSpread(IReadOnlyList<Member> members) => Pairs(members).Aggregate(1f, static (spread, pair) =>
        Vector3.Distance(pair.one.place, pair.other.place) is > 0.1f and var apart ? MathF.Max(spread, (pair.one.radius + pair.other.radius + GAP) / apart) : spread);

    /// <summary>The turn within these bounds, in degrees, in which they are seen best, and whether those in front change with those behind.</summary>
    public static (int degrees, bool isReversed) FindTurn(IReadOnlyList<Member> members, int least, int most) =>
        Enumerable.Range(least, most - least + 1).SelectMany(static degrees => new[] { (degrees, false), (degrees, true) })
            .MinBy(turn => Faults([.. members.Select(member => (turn.Item2 ? member.Reversed() : member).Turned(turn.degrees))]));

    private static float Faults(IReadOnlyList<Member> members) =>
        members.Sum(static member => MathF.Max(0, Aside(member.front) - MOST_ASIDE) / 90) + Pairs(members).Sum(static pair => Crowd(pair.one, pair.other));

    /// <summary>
    /// How much two of them are in each other's way: at least 1 if they stand in each other or the near one covers the middle of the
    /// far one. Seen from above, a small one in front hides little of a large one.
    /// </summary>
    public static float Crowd(Member one, Member other)
    {
        if (one.radius == 0 || other.radius == 0)
            return 0;
        var (near, far) = one.place.Z < other.place.Z ? (one, other) : (other, one);
        var both = near.radius + far.radius;
        if (Vector3.Distance(near.place, far.place) is var apart && apart < both)
            return 2 - apart / both;
        var (aside, behind) = (MathF.Abs(near.place.X - far.place.X), far.place.Z - near.place.Z);
        var shadow = near.height * SHADOW;
        return behind > shadow || aside > both ? 0 : (1 - aside / both) * (1 - behind / shadow) * 2 * near.radius / far.radius;
    }

    /// <summary>The same direction, as far as the face can be seen in it.</summary>
    public static Quaternion ShowFace(Vector3 front) => Rotations.Euler(0, 180 + Math.Clamp(Signed(front), -MOST_ASIDE, MOST_ASIDE), 0);

    /// <summary>Degrees from the direction to the player.</summary>
    public static float Aside(Vector3 front) => MathF.Abs(Signed(front));

    private static float Signed(Vector3 front) => MathF.Atan2(-front.X, -front.Z) * 180 / MathF.PI;

    private static IEnumerable<(Member one, Member other)> Pairs(IReadOnlyList<Member> members) =>
        from i in Enumerable.Range(0, members.Count) from j in Enumerable.Range(i + 1, members.Count - i - 1) select (members[i], members[j]);
}
