namespace Kelvo.Battle.Skill.Command;

/// <summary>One of the three parts of a skill: commands on a clock of their own.</summary>
public sealed class SkillCommandSequence
{
    private readonly List<SkillCommand> m_skillCommands = [];
    private readonly Action m_onMoveEnabled;
    private float m_currentSecond;
    private int m_startTime;
    private bool m_isReset;

    /// <summary>The user could walk by now.</summary>
    private bool m_hasLetGo;

    /// <summary>Reads the sequence from the skill's file and moves the offset behind it.</summary>
    public SkillCommandSequence(
        SkillSequence.Description desc, SkillDataHeader header, SkillDataResource dataResource, byte sequenceIndex, ref int offset,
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
            m_skillCommands.Add(new(commandHeader, command, args));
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
        m_hasLetGo = false;
        foreach (var command in m_skillCommands)
            command.Reset();
    }

    /// <summary>
    /// One frame. True when all commands are over. Before the last pass its user would only stand and wait for what goes on without it, so
    /// there it is enough that all of them are done.
    /// </summary>
    public bool Execute(int rootID, bool isLastPass)
    {
        var (isOver, isDone) = (true, true);
        m_isReset = false;
        m_currentSecond += Time.delta;
        foreach (var command in m_skillCommands)
        {
            if (command.isFinished)
                continue;
            var state = command.Execute(rootID, m_startTime, m_currentSecond, isLastPass);
            if (state == SkillCommand.ExecuteState.MoveEnabled)
            {
                m_hasLetGo = true;
                // A skill that begins anew would catch up with its user.
                if (isLastPass)
                    m_onMoveEnabled();
            }
            // The command has broken the skill off, for one by wearing out its user.
            if (m_isReset)
                return false;
            isOver &= state == SkillCommand.ExecuteState.Finished;
            isDone &= command.isExecuted;
        }
        return isOver || isDone && m_hasLetGo && !isLastPass;
    }
}
