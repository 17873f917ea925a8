/*
 * Samples a script at even moments and stores the poses as packed numbers. For each fine step Bake
 * lets Pose set the bones from the formulas, then Swing bends the loose ones by their springs; on
 * whole moments the result is grounded if asked and copied. Both work on the shared m_pose, while
 * the springs carry their state from step to step, so steps must run in order of time. Store
 * finally keeps the bones that leave their rest.
 */
namespace Content.Models;

using System.Numerics;
using Engine;

/// <summary>
/// Turns a written movement into poses of one creature, in its own tempo. Ears, tails and hats follow late and swing on:
/// each of their tips hangs on a spring.
/// </summary>
public sealed class MotionBaker
{
    /// <summary>
    /// Springs advance about 90 times a second, poses are kept about 30 times: usually three fine
    /// steps for a moment.
    /// </summary>
    private const int FINE_RATE = 90, RATE = 30;

    /// <summary>Beginnings of the names of bones that hang loose, and how stiff they are.</summary>
    private static readonly (string bones, float stiffness)[] m_looseBones = [("ear", 420), ("tail", 300), ("leaf", 380), ("loose", 240)];

    private readonly Toy m_toy;
    private readonly ModelPose m_pose;
    private readonly int[] m_links;
    private readonly List<LooseBone> m_loose = [];
    /// <summary>
    /// Angles gathered from the lines of a script, turned into quaternions once all have been
    /// added.
    /// </summary>
    private readonly Vector3[] m_turns;
    private readonly Mesh m_coarse;
    private readonly ModelBone[] m_skeleton;

    /// <summary>
    /// The toy must have its levels built already, since the last one is taken to find the ground.
    /// </summary>
    public MotionBaker(Toy toy)
    {
        m_toy = toy;
        m_skeleton = [.. toy.bones.Select(bone => new ModelBone(bone.name, bone.parent, bone.position))];
        m_pose = new ModelPose(m_skeleton);
        m_turns = new Vector3[m_skeleton.Length];
        m_coarse = toy.levels[^1];
        // The digits in a bone's name give its link in a chain: tail2 is 2, a name without digits
        // 0. Formulas can use it to delay one link against the next.
        m_links = [.. toy.bones.Select(bone => string.Concat(bone.name.Where(char.IsDigit)) is { Length: > 0 } digits ? int.Parse(digits) : 0)];
        var looseness = toy.tempo.loose;
        // Looseness divides the stiffness, and at 0 no bone gets a spring. A name that matches no
        // beginning yields a default tuple with null bones, which the pattern rejects. Bones enter
        // the list by rising index, an order Swing relies on.
        for (var bone = 0; bone < m_skeleton.Length && looseness > 0; bone++)
            if (m_looseBones.FirstOrDefault(loose => m_skeleton[bone].name.StartsWith(loose.bones)) is { bones: not null } kind && TipOf(bone) is { } tip)
                m_loose.Add(new LooseBone(bone, tip - m_skeleton[bone].position, kind.stiffness / looseness));
    }

    /// <summary>The far end of what hangs on a bone: the next link of its chain, or the middle of its shapes.</summary>
    private Vector3? TipOf(int bone)
    {
        var next = Array.FindIndex(m_skeleton, b => b.parent == bone);
        if (next >= 0)
            return m_skeleton[next].position;
        // For a tube along a chain, its last bone counts too, as it has no child to aim at.
        var centres = m_toy.solids.Where(solid => solid.bone == bone || solid is Tube { chain: { } chain } && chain[^1] == bone).Select(solid => solid.centre).ToList();
        if (centres.Count == 0)
            return null;
        var tip = centres.Aggregate(Vector3.Add) / centres.Count;
        // Shapes centred within .03 of the joint give no useful direction, so such a bone stays
        // without a spring.
        return (tip - m_skeleton[bone].position).Length() > .03f ? tip : null;
    }

    public ModelMotion Bake(MotionScript script)
    {
        // Large creatures take their time.
        var pace = m_toy.tempo.speed * MathF.Pow(Math.Clamp(m_toy.metres, .3f, 2.5f), -.22f);
        // Pace equals the tempo's speed at one metre. At 2.5 metres it is about .82 of it, which
        // stretches a loop of 2 seconds to about 2.45. Movements that do not loop keep their
        // written length.
        var motion = new ModelMotion { name = script.name, isLooping = script.isLooping, length = script.isLooping ? script.seconds / pace : script.seconds };
        // One more than the intervals, because both ends are stored: one second gives 31 moments.
        // At least 2, as later lines divide by the count less one.
        motion.moments = Math.Max(2, (int)MathF.Ceiling(motion.length * RATE) + 1);
        var lines = script.lines.Where(line => line.plans.Contains(m_toy.plan)).ToList();
        var variables = new float[script.names.Count];
        var poses = new BonePose[motion.moments][];
        var faces = new FacePose[motion.moments];
        var skins = new SkinPose[motion.moments];
        var step = motion.length / (motion.moments - 1);
        var fineSteps = Math.Max(1, (int)MathF.Round(step * FINE_RATE));

        // An endless movement is run through before it is taken down, so that what hangs loose has found its swing.
        var before = script.isLooping ? motion.moments * 2 - 2 : 0;
        // The springs still hold the state of the previously baked script.
        m_loose.ForEach(bone => bone.Forget());
        // Negative moments are the run-up, two whole rounds of the loop. The inner loop counts
        // down so that its last step, fine = 0, falls exactly on the moment.
        for (var moment = -before; moment < motion.moments; moment++)
            for (var fine = fineSteps - 1; fine >= 0; fine--)
            {
                var part = (moment - fine / (float)fineSteps) / (motion.moments - 1);
                // A loop wraps its part, so -.25 becomes .75; other movements wait at 0 until they
                // begin.
                var (face, skin, isGrounded) = Pose(script, lines, variables, script.isLooping ? part - MathF.Floor(part) : MathF.Max(0, part), motion.length);
                Swing(step / fineSteps);
                // Pose and Swing have to run for these steps too, or the springs would miss time,
                // but nothing is kept.
                if (fine > 0 || moment < 0)
                    continue;
                // Done after Swing, so that hanging parts count as well. Pose resets the bones on
                // each step, so the shift does not add up.
                if (isGrounded)
                    m_pose.bones[0].move.Y -= LowestPoint();
                // Copied, because the next step overwrites the same array.
                poses[moment] = (BonePose[])m_pose.bones.Clone();
                (faces[moment], skins[moment]) = (face, skin);
            }
        // The springs need not end quite where they began; repeating the first pose hides the
        // seam.
        if (script.isLooping)
            poses[^1] = poses[0];
        Store(motion, poses);
        if (faces.Any(face => face != default))
            motion.faces = faces;
        if (script.changesSkin)
            motion.skins = skins;
        return motion;
    }

    /// <summary>
    /// Fills the variables and applies the lines in written order, so a Let must stand before the
    /// lines that use it. Places 0 to 2 hold the moment as part, angle and seconds, 5 to 8 traits
    /// of the toy; 3 and 4, side and link, are set for each bone.
    /// </summary>
    private (FacePose face, SkinPose skin, bool isGrounded) Pose(MotionScript script, List<MotionLine> lines, float[] variables, float part, float seconds)
    {
        m_pose.Reset();
        Array.Clear(m_turns);
        (variables[0], variables[1], variables[2], variables[5], variables[6], variables[7], variables[8]) = (part, part * MathF.Tau, part * seconds, m_toy.tempo.bounce, m_toy.metres, m_toy.tempo.flap, m_toy.tempo.tall);
        var named = MotionScript.VARIABLES.Length;
        var (face, skin, isGrounded) = (default(FacePose), default(SkinPose), false);
        foreach (var line in script.lines)
        {
            if (line.part == MotionPart.Let)
            {
                // Counted even where it is not meant for this build: its place in the array is fixed.
                if (line.plans.Contains(m_toy.plan))
                    variables[named] = line.formulas[0].At(variables);
                named++;
                continue;
            }
            if (!lines.Contains(line))
                continue;
            float Value(int place, float otherwise = 0) => place < line.formulas.Length ? line.formulas[place].At(variables) : otherwise;
            switch (line.part)
            {
                // Eyes and mouth switch rather than blend: above .5 the line applies, and the last
                // such line wins.
                case MotionPart.Eyes when Value(0) > .5f: face.eyes = line.eyes; break;
                case MotionPart.Mouth when Value(0) > .5f: face.mouth = line.mouth; break;
                case MotionPart.Lid: face.lid = Value(0); break;
                case MotionPart.Frown: face.frown = Value(0); break;
                case MotionPart.Tint: skin.tint = line.tint.WithAlpha(Math.Clamp(Value(0), 0, 1)); break;
                case MotionPart.Fade: skin.fade = Math.Clamp(Value(0), 0, 1); break;
                case MotionPart.Ground: isGrounded = true; break;
                case MotionPart.Turn or MotionPart.Move or MotionPart.Stretch:
                    // A line reaches all bones whose names begin with its word. Several lines add
                    // up for turns and moves, and multiply for stretches.
                    for (var bone = 0; bone < m_skeleton.Length; bone++)
                    {
                        var name = m_skeleton[bone].name;
                        if (!name.StartsWith(line.bones))
                            continue;
                        // One line serves both sides: a turn of 10, 5, 2 becomes 10, -5, -2 on a
                        // bone ending in R, and a move is mirrored in X.
                        var mirror = name.EndsWith('R') ? -1 : 1;
                        (variables[3], variables[4]) = (mirror, m_links[bone]);
                        if (line.part == MotionPart.Turn)
                            m_turns[bone] += new Vector3(Value(0), Value(1) * mirror, Value(2) * mirror);
                        else if (line.part == MotionPart.Move)
                            m_pose.bones[bone].move += new Vector3(Value(0) * mirror, Value(1), Value(2));
                        else
                            m_pose.bones[bone].stretch *= new Vector3(Value(0, 1), Value(1, 1), Value(2, 1));
                    }
                    break;
            }
        }
        for (var bone = 0; bone < m_turns.Length; bone++)
            m_pose.bones[bone].turn = Solid.Turned(m_turns[bone]);
        // Swing asks for the places of bones next, so they must be worked out from the new turns.
        m_pose.Solve();
        return (face, skin, isGrounded);
    }

    private void Swing(float seconds)
    {
        // Solved again after each bone, so that the next link of a chain starts from where the
        // bent one has carried it.
        foreach (var loose in m_loose)
        {
            var place = m_pose.PlaceOf(loose.bone);
            var joint = place.Translation;
            var bend = loose.Follow(joint, Vector3.TransformNormal(loose.tip, place), seconds);
            // The bend is known in the space of the creature, the pose wants it in that of the parent.
            var parent = m_skeleton[loose.bone].parent;
            var parentTurn = parent < 0 ? Quaternion.Identity : TurnOf(m_pose.PlaceOf(parent));
            // Read from the right: into the creature's space, bend, and back into the parent's.
            var local = Quaternion.Inverse(parentTurn) * bend * parentTurn;
            ref var turn = ref m_pose.bones[loose.bone].turn;
            turn = Quaternion.Normalize(local * turn);
            m_pose.Solve();
        }
    }

    /// <summary>
    /// A matrix that cannot be taken apart counts as not turned.
    /// </summary>
    private static Quaternion TurnOf(Matrix4x4 place) => Matrix4x4.Decompose(place, out _, out var turn, out _) ? turn : Quaternion.Identity;

    /// <summary>
    /// Blends the height of each vertex from its four bones, as skinning does, using the second of
    /// the three rows kept for a bone.
    /// </summary>
    private float LowestPoint()
    {
        m_pose.Solve();
        var lowest = float.MaxValue;
        foreach (ref readonly var vertex in m_coarse.vertices.AsSpan())
        {
            var height = 0f;
            for (var place = 0; place < 4; place++)
            {
                // Bones 0x0503 with weights 0x40BF mean bone 3 at 191/255 and bone 5 at 64/255.
                var bone = (int)(vertex.bones >> 8 * place & 255);
                height += (vertex.weights >> 8 * place & 255) / 255f * Vector4.Dot(m_pose.rows[bone * 3 + 1], new Vector4(vertex.position, 1));
            }
            lowest = MathF.Min(lowest, height);
        }
        return lowest;
    }

    /// <summary>Packs a pose for each moment, in which only the bones that ever leave their places count.</summary>
    public static void Store(ModelMotion motion, BonePose[][] poses)
    {
        // Bone numbers are stored as bytes, so a skeleton may have no more than 256.
        var all = Enumerable.Range(0, poses[0].Length).Select(bone => (byte)bone).ToArray();
        // A W of .99998 is a turn of about .7 degrees; a bone that stays below that in all poses
        // is left out.
        motion.turningBones = [.. all.Where(bone => poses.Any(pose => MathF.Abs(pose[bone].turn.W) < .99998f))];
        motion.movingBones = [.. all.Where(bone => poses.Any(pose => pose[bone].move.Length() > .001f))];
        motion.stretchingBones = [.. all.Where(bone => poses.Any(pose => (pose[bone].stretch - Vector3.One).Length() > .001f))];
        // Ordered by moment, then by bone, four numbers a turn. With 5 turning bones, the one at
        // place 3 in moment 2 begins at (2 * 5 + 3) * 4 = 52. Moves and stretches follow the same
        // order with three numbers, divided by their range before packing.
        motion.turns = [.. poses.SelectMany(pose => motion.turningBones.SelectMany(bone => Numbers(pose[bone].turn)))];
        motion.moves = [.. poses.SelectMany(pose => motion.movingBones.SelectMany(bone => Numbers(pose[bone].move / ModelMotion.MOVE_RANGE)))];
        motion.stretches = [.. poses.SelectMany(pose => motion.stretchingBones.SelectMany(bone => Numbers(pose[bone].stretch / ModelMotion.STRETCH_RANGE)))];
    }

    private static short[] Numbers(Quaternion turn)
    {
        // A quaternion and its negative are the same turn; choosing W >= 0 gives each turn one
        // form.
        turn = turn.W < 0 ? -turn : turn;
        return [ModelVertex.Pack(turn.X), ModelVertex.Pack(turn.Y), ModelVertex.Pack(turn.Z), ModelVertex.Pack(turn.W)];
    }

    private static short[] Numbers(Vector3 vector) => [ModelVertex.Pack(vector.X), ModelVertex.Pack(vector.Y), ModelVertex.Pack(vector.Z)];

    /// <summary>A bone whose tip drags behind and swings on.</summary>
    private sealed class LooseBone(int bone, Vector3 tip, float stiffness)
    {
        private const float FRICTION = 13, FARTHEST = .75f;

        /// <summary>
        /// Place and speed of the tip in the space of the creature, so movement of the body drags
        /// it along.
        /// </summary>
        private Vector3 m_at, m_speed;
        private bool m_isNew = true;

        public readonly int bone = bone;
        public readonly Vector3 tip = tip;

        public void Forget() => m_isNew = true;

        /// <summary>How the bone bends, when its joint is here and its tip should be there.</summary>
        public Quaternion Follow(Vector3 joint, Vector3 towards, float seconds)
        {
            var wanted = joint + towards;
            // On the first step the tip starts at its goal without speed, so nothing bends.
            if (m_isNew)
                (m_at, m_speed, m_isNew) = (wanted, Vector3.Zero, false);
            // Speed first, then the place with the new speed, which keeps the swing steadier than
            // the other order. A tip .1 away with stiffness 300 gains .33 in 1/90 second and moves
            // .0037.
            m_speed += ((wanted - m_at) * stiffness - m_speed * FRICTION) * seconds;
            m_at += m_speed * seconds;
            var length = towards.Length();
            var lag = m_at - wanted;
            // Held within .75 of the bone's length from its goal, the tip cannot reach the joint,
            // and the bend stays below about 49 degrees. So neither the normalizing nor the
            // quaternion below meets a zero length.
            if (lag.Length() > length * FARTHEST)
                m_at = wanted + lag * (length * FARTHEST / lag.Length());
            Vector3 from = Vector3.Normalize(towards), to = Vector3.Normalize(m_at - joint);
            var axis = Vector3.Cross(from, to);
            // Cross product and 1 + dot, normalized, give the shortest turn between two directions
            // without any angle: at 90 degrees both parts become .707.
            return Quaternion.Normalize(new Quaternion(axis, 1 + Vector3.Dot(from, to)));
        }
    }
}
