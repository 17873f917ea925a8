namespace Kelvo.Battle.Skill.Command;

/// <summary>A command and its place in time: it runs from its start on until it is done, and is over when its life has passed since the start.</summary>
public sealed class SkillCommand(SkillCommandDataHeader header, ISkillCommand command, ExecuteArgs args, int loopNum)
{
    private bool m_isExecute;

    public enum ExecuteState
    {
        /// <summary>Its time has not come yet.</summary>
        Idle,
        Running,

        /// <summary>From now on the user may walk again.</summary>
        MoveEnabled,
        Finished,
    }

    public SkillCommandDataHeader header { get; } = header;
    public ISkillCommand command { get; } = command;
    public bool isFinished { get; private set; }

    public void AddAdditionalEffect(ISkillAdditionalEffect effect) => args.additionalEffects.Add(effect);

    public void Reset() => m_isExecute = isFinished = false;

    /// <summary>One frame. A command is over in the frame after it was done at the earliest.</summary>
    public ExecuteState Execute(int rootID, int startTime, float currentSecond, int loopCount)
    {
        if (currentSecond < header.startSecond)
            return ExecuteState.Idle;
        if (m_isExecute)
        {
            isFinished = header.life < 0 || currentSecond >= header.startSecond + header.life;
            return isFinished ? ExecuteState.Finished : ExecuteState.Running;
        }

        args.rootID = rootID;
        args.startTime = startTime;
        args.currentSecond = currentSecond;
        args.isMoveEnable = false;
        m_isExecute = command.Execute(args);
        // A skill that begins anew would catch up with its user.
        return args.isMoveEnable && loopCount == loopNum ? ExecuteState.MoveEnabled : ExecuteState.Running;
    }
}
