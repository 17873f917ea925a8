namespace Kelvo.Battle.Skill.Command;

/// <summary>One of the three parts of a skill: commands on a clock of their own.</summary>
public sealed class SkillCommandSequence
{
    private readonly List<SkillCommand> m_skillCommands = [];
    private readonly Action m_onMoveEnabled;
    private float m_currentSecond;
    private int m_startTime;
    private bool m_isReset;

    /// <summary>Reads the sequence from the skill's file and moves the offset behind it.</summary>
    public SkillCommandSequence(
        SkillSequence.Description desc, SkillDataHeader header, SkillDataResource dataResource, byte sequenceIndex, int loopNum, ref int offset,
        Action onMoveEnabled)
    {
        m_onMoveEnabled = onMoveEnabled;
        SkillDataParser.ParseCommandNum(out var skillCommandNum, out var additionalEffectCommandNum, desc.skillData, ref offset);
        for (byte index = 0; index < skillCommandNum; index++)
        {
            SkillDataParser.ParseSkillCommandDataHeader(out var commandHeader, desc.skillData, ref offset);
            SkillDataParser.ParseSkillCommandData(
                out var command, commandHeader, header.id, sequenceIndex, index, desc.skillData, ref offset, desc.commandFactory);
            var args = new ExecuteArgs
            {
                owner = desc.owner,
                attackable = desc.attackable,
                additionalEffectable = desc.additionalEffectable,
                skillIndex = desc.index,
                sequenceIndex = sequenceIndex,
                potentialResult = desc.potentialResult,
                parameter = desc.parameter,
                damageSettings = desc.damageSettings,
                effects = desc.effects,
                dataHeader = header,
                dataResource = dataResource,
            };
            m_skillCommands.Add(new(commandHeader, command, args, loopNum));
        }
        for (byte index = 0; index < additionalEffectCommandNum; index++)
        {
            SkillDataParser.ParseAdditionalEffectCommandDataHeader(out var effectHeader, desc.skillData, ref offset);
            SkillDataParser.ParseAdditionalEffectCommandData(
                out var effect, effectHeader, header.id, sequenceIndex, index, desc.skillData, ref offset, desc.commandFactory);
            foreach (var command in m_skillCommands)
                if (SkillDataParser.IsLinked(command.header, command.command, effectHeader))
                    command.AddAdditionalEffect(effect.Execute(desc.potentialResult, desc.index, desc.parameter));
        }
    }

    public void Reset()
    {
        m_currentSecond = 0;
        m_startTime = Time.frame;
        m_isReset = true;
        foreach (var command in m_skillCommands)
            command.Reset();
    }

    /// <summary>One frame. True when all commands are over.</summary>
    public bool Execute(int rootID, int loopCount)
    {
        var isOver = true;
        m_isReset = false;
        m_currentSecond += Time.delta;
        foreach (var command in m_skillCommands)
        {
            if (command.isFinished)
                continue;
            var state = command.Execute(rootID, m_startTime, m_currentSecond, loopCount);
            if (state == SkillCommand.ExecuteState.MoveEnabled)
                m_onMoveEnabled();
            // The command has broken the skill off, for one by wearing out its user.
            if (m_isReset)
                return false;
            isOver &= state == SkillCommand.ExecuteState.Finished;
        }
        return isOver;
    }
}
