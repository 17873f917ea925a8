namespace Kelvo.Battle.Skill.Command;

/// <summary>The hit objects on which a command acts: those of its link that the same pass of the skill has created.</summary>
internal static class LinkedObjects
{
    /// <summary>
    /// Those that still live. One that has gone back to the pool must not be moved: whatever is started on it would go on when
    /// it is handed out for the next use.
    /// </summary>
    public static IEnumerable<SkillObjectBase> Find(ExecuteArgs args, SkillCommandDataHeader header) =>
        FindAll(args, header.linkID).Where(static found => found.isUse);

    /// <summary>Those too that have ended meanwhile, as places at which others appear.</summary>
    public static IReadOnlyList<SkillObjectBase> FindAll(ExecuteArgs args, int linkID) =>
        SkillObjectManager.instance.FindAll(args.owner.id, args.rootID, linkID, args.skillIndex, args.startTime, isCheckInvalid: true) ?? [];
}
