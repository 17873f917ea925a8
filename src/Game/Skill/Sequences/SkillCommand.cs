namespace Kelvo.Battle.Skill.Command;

/// <summary>A command and its place in time: it runs from its start on until it is done, and is over when its life has passed since the start.</summary>
public sealed class SkillCommand(SkillCommandDataHeader header, ISkillCommand command, ExecuteArgs args)
{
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

    /// <summary>It has done its part, and only its time may not be over yet.</summary>
    public bool isExecuted { get; private set; }
    public bool isFinished { get; private set; }

    public void AddAdditionalEffect(ISkillAdditionalEffect effect) => args.additionalEffects.Add(effect);

    public void Reset() => isExecuted = isFinished = false;

    /// <summary>One frame. A command is over in the frame after it was done at the earliest.</summary>
    public ExecuteState Execute(int rootID, int startTime, float currentSecond, bool isLastPass)
    {
        if (currentSecond < header.startSecond)
            return ExecuteState.Idle;
        if (isExecuted)
        {
            isFinished = header.life < 0 || currentSecond >= header.startSecond + header.life;
            return isFinished ? ExecuteState.Finished : ExecuteState.Running;
        }

        args.rootID = rootID;
        args.startTime = startTime;
        args.currentSecond = currentSecond;
        args.isLastPass = isLastPass;
        args.isMoveEnable = false;
        isExecuted = command.Execute(args);
        return args.isMoveEnable ? ExecuteState.MoveEnabled : ExecuteState.Running;
    }
}
