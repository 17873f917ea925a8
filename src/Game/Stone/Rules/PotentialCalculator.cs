namespace Kelvo.Potential;

/// <summary>
/// Adds up what a creature's stones do. It only reads what it shares with others, so several creatures can be calculated at
/// once while the stone storage stays as it is.
/// </summary>
/// <param name="skills">Which skill can make use of what.</param>
/// <param name="range">Within which bounds the totals stay.</param>
public sealed class PotentialCalculator(SkillDataResourceSet skills, PotentialParameterRangeData range)
{
    /// <summary>For a creature of the player: the stones come from the storage, and full lines earn their bonus.</summary>
    public Result Calculate(PotentialStorage storage, PotentialConnectMap map, BingoData bingoData) =>
        CalculateCore(new(stone => storage.GetData(stone), map, bingoData), map);

    /// <summary>For an enemy: the stones come from the given list, and lines earn nothing.</summary>
    public Result Calculate(Dictionary<int, byte[]> stones, PotentialConnectMap map) =>
        CalculateCore(new(stone => stones[stone], map, null), map);

    /// <summary>The one way in which bonuses change a value. Percents are fractions; the value never turns negative.</summary>
    public static float CalculateValue(
        float baseValue, float passiveValue, float skillLinkValue, float passivePercent, float skillLinkPercent) =>
        (baseValue + passiveValue + skillLinkValue) * MathF.Max(0, 1 + passivePercent + skillLinkPercent);

    private Result CalculateCore(PotentialExecutor executor, PotentialConnectMap map)
    {
        var result = new Result();
        executor.Execute(result, map, skills, range);
        return result;
    }

    /// <summary>What a creature's stones add up to.</summary>
    public sealed class Result
    {
        private const int SKILL_NUM = (int)SkillIndex.SpecialMax;

        /// <summary>The stones of the board and the bonus of its full lines.</summary>
        public PotentialParameter passivePotentialParameter = new();

        /// <summary>By <see cref="SkillIndex"/>: the stones beside a skill. Only the three unique skills have any.</summary>
        public List<PotentialParameter> skillLinkPotentialParameters = [.. Of(() => new PotentialParameter())];

        // Effects that stones would add to the hits of a skill. No stone has one; skills merge these lists into their own.
        public List<ISkillAdditionalEffect> passiveSelfAdditionalEffects = [];
        public List<ISkillAdditionalEffect> passiveOtherAdditionalEffects = [];
        public List<ISkillAdditionalEffect>[] skillLinkSelfAdditionalEffects = Of(() => new List<ISkillAdditionalEffect>());
        public List<ISkillAdditionalEffect>[] skillLinkOtherAdditionalEffects = Of(() => new List<ISkillAdditionalEffect>());

        /// <summary>The stones of the board without the bonus of its lines.</summary>
        public PotentialParameter stonePotentialParameter = new();

        /// <summary>By <see cref="SkillIndex"/>: how many stones of each kind lie beside a skill.</summary>
        public PotentialEffectCount[] potentialEffectCounts = Of(() => new PotentialEffectCount());

        public Result()
        {
        }

        public Result(Result copy)
        {
            passivePotentialParameter = copy.passivePotentialParameter.Copy();
            skillLinkPotentialParameters = [.. copy.skillLinkPotentialParameters.Select(static parameter => parameter.Copy())];
            passiveSelfAdditionalEffects = [.. copy.passiveSelfAdditionalEffects];
            passiveOtherAdditionalEffects = [.. copy.passiveOtherAdditionalEffects];
            skillLinkSelfAdditionalEffects = [.. copy.skillLinkSelfAdditionalEffects.Select(effects => effects.ToList())];
            skillLinkOtherAdditionalEffects = [.. copy.skillLinkOtherAdditionalEffects.Select(effects => effects.ToList())];
            stonePotentialParameter = copy.stonePotentialParameter.Copy();
            potentialEffectCounts = [.. copy.potentialEffectCounts.Select(count => count.Copy())];
        }

        private static T[] Of<T>(Func<T> create) => [.. Enumerable.Range(0, SKILL_NUM).Select(_ => create())];

        /// <summary>How many stones beside a skill have which main property.</summary>
        public sealed class PotentialEffectCount
        {
            public int nwayCount;
            public int extendCount;
            public int continueCount;
            public int chargeCount;
            public int buffTimeUpCount;
            public int addTeamBuffCount;

            internal PotentialEffectCount Copy() => (PotentialEffectCount)MemberwiseClone();

            internal void Count(CommandID mainProperty)
            {
                switch (mainProperty)
                {
                    case CommandID.Parameter_NwayValue: nwayCount++; break;
                    case CommandID.Parameter_ExtendNum: extendCount++; break;
                    case CommandID.Parameter_SkillLoopNum: continueCount++; break;
                    case CommandID.Parameter_ChargeSecondPercent: chargeCount++; break;
                    case CommandID.Parameter_BuffTimePercent: buffTimeUpCount++; break;
                    case CommandID.Parameter_BuffSharePercent: addTeamBuffCount++; break;
                }
            }
        }
    }

    /// <summary>One stone with its properties unpacked.</summary>
    public sealed class PotentialCommandsExecutor
    {
        /// <summary>None without a stone.</summary>
        public CommandHeader? header { get; internal set; }

        public List<ICommand> commands { get; internal set; } = [];

        public CommandHeader GetHeader() => header ?? throw new InvalidOperationException("There is no stone here: ask isExist first.");

        /// <summary>The stone lies where its kind belongs.</summary>
        public bool isCalculate { get; set; }

        public bool isExist => header != null && commands.Count > 0;

        /// <summary>Adds the properties that the skill can make use of; all of them for no skill.</summary>
        public void Execute(SkillID skillID, PotentialParameter dst, SkillDataResourceSet skills)
        {
            foreach (var command in commands)
                if (command is IParameterCommand parameterCommand && IsCommandEnable(skillID, command, skills))
                    parameterCommand.Execute(dst);
        }

        public bool IsCommandEnable(SkillID skillID, ICommand command, SkillDataResourceSet skills) => skillID == SkillID.Invalid
            || skills.datas[(int)skillID].IsEnablePotential(command.effectType);

        /// <summary>The first property names the stone. Only for a stone that has properties.</summary>
        public ICommand GetMainProperty() => commands[0];

        public CommandID GetMainPropertyID() => GetMainProperty().id;
        public bool IsMainPropertyAttack() => GetSlotPropertyType() == SlotPropertyType.Attack;
        public bool IsMainPropertyHp() => GetSlotPropertyType() == SlotPropertyType.Hp;

        /// <summary>Which place of the board the stone needs; Multi if only a place for any stone will do.</summary>
        public SlotPropertyType GetSlotPropertyType() =>
            Array.IndexOf(StoneLimits.MainPropertyCommandIDs, GetMainPropertyID()) is var index and >= 0
                ? (SlotPropertyType)index
                : SlotPropertyType.Multi;
    }

    /// <summary>All stones of a creature, slot by slot.</summary>
    private sealed class PotentialExecutor
    {
        private readonly List<PotentialCommandsExecutor> m_commandsExecutors;
        private readonly List<PotentialCommandsExecutor> m_skillCommandsExecutors;
        private readonly PotentialCommandsExecutor? m_bingoCommandsExecutor;

        public PotentialExecutor(Func<int, byte[]?> getStone, PotentialConnectMap map, BingoData? bingoData)
        {
            m_commandsExecutors = Decode(map.slots, PotentialType.Passive);
            m_skillCommandsExecutors = Decode(map.skillSlots, PotentialType.SkillLink);
            if (bingoData != null && map.GetBingoCount() > 0)
            {
                m_bingoCommandsExecutor = new()
                {
                    commands = bingoData.CreateCommands(map.GetBingoCount(), map.GetBingoPropertyIndices()),
                };
            }

            List<PotentialCommandsExecutor> Decode(List<PotentialConnectMap.Slot> slots, PotentialType kind) =>
                [.. slots.Select(slot =>
                {
                    var blob = slot.isActive && slot.hasStone ? getStone(slot.stoneStrageID) : null;
                    var stone = CreatePotentialExecutor.CreatePotentialCommandsExecutor(blob);
                    stone.isCalculate = stone.isExist && stone.GetHeader().potentialType == kind;
                    return stone;
                })];
        }

        public void Execute(Result result, PotentialConnectMap map, SkillDataResourceSet skills, PotentialParameterRangeData range)
        {
            foreach (var stone in m_commandsExecutors)
                if (stone.isCalculate)
                    stone.Execute(SkillID.Invalid, result.passivePotentialParameter, skills);

            result.stonePotentialParameter = result.passivePotentialParameter.Copy();
            range.Clamp(result.stonePotentialParameter);

            m_bingoCommandsExecutor?.Execute(SkillID.Invalid, result.passivePotentialParameter, skills);
            range.Clamp(result.passivePotentialParameter);

            for (var skill = SkillIndex.Uniq_0; skill <= SkillIndex.Uniq_2; skill++)
                ExecuteSkillLink(result, map, skill, skills);
            foreach (var parameter in result.skillLinkPotentialParameters)
                range.Clamp(parameter);
        }

        /// <summary>Adds the stones of a skill: those to its right, up to the next skill.</summary>
        private void ExecuteSkillLink(Result result, PotentialConnectMap map, SkillIndex skill, SkillDataResourceSet skills)
        {
            if (map.GetSkillSlot(skill) is not { } head)
                return;
            for (var slot = Next(head); slot is { hasSkill: false }; slot = Next(slot))
            {
                var stone = m_skillCommandsExecutors[slot.index];
                if (!stone.isCalculate)
                    continue;
                stone.Execute(head.skillID, result.skillLinkPotentialParameters[(int)skill], skills);
                result.potentialEffectCounts[(int)skill].Count(stone.GetMainPropertyID());
            }

            static PotentialConnectMap.Slot? Next(PotentialConnectMap.Slot slot) =>
                slot.GetLink(PotentialConnectMap.Slot.LinkIndex.Right);
        }
    }
}
