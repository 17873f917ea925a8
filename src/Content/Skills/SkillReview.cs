/*
 * Judges one skill by its table row and its finished command sequences, and reports combinations
 * that can be built but would misbehave in a battle. Run checks the limits of the row, hands each
 * command to Check, looks through the additional effects and ends with CheckReach, which compares
 * the row's reach with the distances that CoverageOf works out per hit. Findings leave only
 * through Error, which puts the skill's name in front; row and file are read, not changed.
 */
namespace Content.Skills;

using Kelvo.Battle.Character;
using Kelvo.Battle.Skill;
using Kelvo.Battle.Skill.Command;
using Kelvo.Glimble.Condition;

/// <summary>Looks for skills that can be written and read but would not work in a battle.</summary>
internal sealed class SkillReview(ContentBuild build, SkillRow row, SkillFile file, Place place)
{
    // How far the effect node is in front of the middle of a small body; what starts from its feet loses as much.
    private const float BODY_RADIUS = 1;

    public void Run()
    {
        // Integer division pairs the ids: 4 and 5 both ask for element 2.
        if (row.id < SkillUtility.NORMAL_SKILL_TABLE.Length && (int)row.element != row.id / 2)
            Error("WrongElement", $"Ordinary attacks come in pairs, in the order of the elements: this one is {(Kelvo.Glimble.Type)(row.id / 2)}.");
        // Ordinary attacks, whose ids lie below the table's length, may rest for less.
        if (row.id >= SkillUtility.NORMAL_SKILL_TABLE.Length && row.rest < CharacterSkill.REST_MIN)
            Error("NoRest", $"The skill rests for {row.rest} s. Give it {CharacterSkill.REST_MIN} s at least, so that its button can come back.");

        foreach (var (header, data) in file.sequences.SelectMany(sequence => sequence.commands))
            Check(header, data);
        foreach (var (_, data) in file.sequences.SelectMany(sequence => sequence.additionalEffects))
            if (data is AdditionalEffectCommandData_Condition { dataID: ConditionID.None })
                Error("NoState", "A hit causes a state that is not named. Set its dataID.");

        CheckReach();
    }

    private void CheckReach()
    {
        // Decoys are left out, since they are not meant to reach anybody. Without hits there are
        // no distances to judge, and Min and Max would throw on the empty list.
        var commands = file.sequences.SelectMany(sequence => sequence.commands).ToList();
        var hits = commands.Where(command => command.data is SkillCommandData_CreateSkillObject and not SkillCommandData_CreateSkillObject_Decoy).ToList();
        if (hits.Count == 0)
            return;
        var covered = hits.ConvertAll(CoverageOf);
        // This is only the outer span of all hits and may hide a gap. With hits from 0 to 2 and
        // from 6 to 8, a reach of 3 is within far = 8, yet the target's body fills 3 to 5 and no
        // hit touches it. So the second test looks at each hit on its own.
        var (near, far) = (covered.Min(hit => hit.near), covered.Max(hit => hit.far));
        if (row.reach > far)
            Error("OutOfReach", $"Enemies use the skill from {row.reach} away, but its hits end {far:0.#} away. Lower the reach or let the hits go further.");
        else if (!covered.Exists(hit => hit.near <= row.reach + 2 * BODY_RADIUS && hit.far >= row.reach))
            Error("OutOfReach", $"Enemies use the skill from {row.reach} away, but its hits miss whoever is there: they lie {string.Join(" and ", covered.Select(hit => $"{hit.near:0.#} to {hit.far:0.#}"))} away.");
        // Tested whatever the reach is. A neighbour's body fills 0 to 2, and a hit that begins
        // exactly at its middle, 1, still passes.
        if (near > BODY_RADIUS)
            Error("TooFar", $"The hits begin {near:0.#} away, so they miss whoever stands next to the user. Let them begin nearer or home in.");
    }

    private void Check(SkillCommandDataHeader header, ISkillCommandData data)
    {
        // Only the first matching case reports. A decoy of the permitted skill fails the guard of
        // its own case and goes on to the check of its growth.
        switch (data)
        {
            case SkillCommandData_ConditionSelf { dataID: ConditionID.None }:
                Error("NoState", "The user gets into a state that is not named. Set its dataID.");
                break;
            case SkillCommandData_Move move when (move.angularSpeedY != 0 || move.angularSpeedYRandomRange != 0) && move.angularSpeedYMax == 0:
                Error("NoTurn", "A movement has a turn rate but no angularSpeedYMax, so it goes straight on. Set both, or use !MoveDirection.");
                break;
            case SkillCommandData_CreateEffect when header.life < 0:
                Error("Endless", "A visual effect is waited for without a time. If it loops, the skill never ends. Set its 'for'.");
                break;
            case SkillCommandData_CreateSkillObject_Decoy when row.id != (int)SkillID.Decoy:
                Error("SecondDecoy", $"Only {SkillID.CarvedDuck} can leave a decoy: battles prepare its effects for this skill alone.");
                break;
            // True when both sides agree: a box with Radius, or anything but a box without Radius.
            // A box with Depth gives true == false and passes.
            case SkillCommandData_CreateSkillObject hit when hit.colliderVolume is BoxColliderVolume == (hit.sizeExtendType == SkillObjectBase.ExtendType.Radius):
                Error("WrongGrowth", "Boxes grow in Depth or Width, balls in Radius. Correct the sizeExtendType.");
                break;
        }
    }

    /// <summary>Between which distances from the user's edge a command can hit somebody.</summary>
    private (float near, float far) CoverageOf((SkillCommandDataHeader header, ISkillCommandData data) command)
    {
        var hit = (SkillCommandData_CreateSkillObject)command.data;
        var commands = file.sequences.SelectMany(sequence => sequence.commands).ToList();
        // Distances from the hit's own middle, along the line of sight. A ball of radius 2 covers
        // -3 to 3; three boxes of sizeZ 2 that grow in Depth cover -1 to 5. Other volumes count as
        // a point.
        var (near, far) = hit.colliderVolume switch
        {
            SphereColliderVolume sphere => (-sphere.radius * 1.5f, sphere.radius * 1.5f), // a single ball has the size of two
            BoxColliderVolume box when hit.sizeExtendType == SkillObjectBase.ExtendType.Depth => (-box.sizeZ / 2, box.sizeZ * (hit.effectNum - 0.5f)),
            BoxColliderVolume box => (-box.sizeZ / 2, box.sizeZ / 2),
            _ => (0, 0),
        };

        // Only the forward part of the offset counts: 4 at 60 degrees gives 2, at 90 degrees
        // nothing.
        var offset = hit.createOffsetDistance * MathF.Cos(hit.createOffsetAngle * MathF.PI / 180);
        if (hit.createPointType is not (SkillObjectBase.CreatePointType.Node or SkillObjectBase.CreatePointType.StaticNode or SkillObjectBase.CreatePointType.SkillObject))
            offset -= BODY_RADIUS;
        (near, far) = (near + offset, far + offset);
        if (hit.createPointType == SkillObjectBase.CreatePointType.SkillObject)
        {
            // The other hit can itself lie anywhere in its span, so both ends are added: -1 to 1,
            // started from one that covers 2 to 6, gives 1 to 7.
            var from = CoverageOf(commands.Find(other => other.header.linkID == hit.createPointSkillLinkID && other.data is SkillCommandData_CreateSkillObject));
            (near, far) = (near + from.near, far + from.far);
        }

        // Movement stretches only the far end, because the hit still covers the distances where it
        // started. Moves count if they share the hit's linkID, and a MoveDirection only if it goes
        // straight ahead; a run of the user counts without a link.
        foreach (var (header, data) in commands)
            far += data switch
            {
                SkillCommandData_Move move when header.linkID == command.header.linkID => move.distance,
                SkillCommandData_MoveDirection { angle: 0 } move when header.linkID == command.header.linkID => move.distance,
                SkillCommandData_CharaMove run => run.distance,
                _ => 0,
            };
        return (near, far);
    }

    private void Error(string code, string text) => build.Error(place, code, $"{row.name}: {text}");
}
