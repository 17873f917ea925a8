/*
 * Fills and shows a window with three blocks of rows: the creature's own values, the bonuses of
 * its lines and the sum of its stones. Initialize has to run first, since it keeps the screen and
 * ties the button to the flow that opens the window. Each opening reads the creature anew, so
 * changes made on the board in between are seen. Rows are matched to values by position, so their
 * authored order matters.
 */
namespace Kelvo.CustomMonster;

/// <summary>A page that tells where a creature's power comes from: itself, its full lines and its stones.</summary>
public sealed class PowerPage : Component
{
    private const int CATCHER_ORDER = 11;

    /// <summary>The stones' part, row by row, in the order of their names among the texts.</summary>
    private static readonly (CommandID id, Func<PotentialParameter, float> read)[] s_stoneRows =
    [
        (CommandID.Parameter_CriticalChanceValue, static stones => stones.criticalChancePercent),
        (CommandID.Parameter_CriticalDamagePercent, static stones => stones.criticalDamagePercent),
        (CommandID.Parameter_RegenerationPercent, static stones => stones.regenerationPercent),
        (CommandID.Parameter_LifeGainOnHitPercent, static stones => stones.lifeGainOnHitPercent),
        (CommandID.Parameter_LifeGainOnKillPercent, static stones => stones.lifeGainOnKillPercent),
        (CommandID.Parameter_RevivalTimePercent, static stones => stones.revivalTimePercent),
        (CommandID.Parameter_RevivalRecoverPercent, static stones => stones.revivalRecoverPercent),
        (CommandID.Parameter_ConditionDebuffProbPercent, static stones => stones.GetDebuffProbPercent()),
        (CommandID.Parameter_ConditionBadStatusProbPercent, static stones => stones.GetBadStatusProbPercent()),
        (CommandID.Parameter_MoveSpeedPercent, static stones => stones.moveSpeedPercent),
    ];

    [Authored] private UIAnimator m_button;
    [Authored] private UIAnimator m_window;
    [Authored] private ProfileContentsParam[] m_glimblePowerParam = [];
    [Authored] private ProfileContentsParam[] m_bingoPowerParam = [];
    /// <summary>
    /// The first two rows are life and attack; those after them follow s_stoneRows.
    /// </summary>
    [Authored] private ProfileContentsParam[] m_stonePowerParam = [];

    private CustomMonsterManager m_screen;

    public UIAnimator button => m_button;

    /// <summary>A row: what it is, and how much.</summary>
    public sealed class ProfileContentsParam
    {
        public required Text titleText;
        public required Text valueText;

        /// <summary>Lies over the bonus of a line that is not full.</summary>
        public SceneObject? offImage;
    }

    public void Initialize(CustomMonsterManager screen)
    {
        m_screen = screen;
        screen.UIAnimatorManager.Add(m_button, () => Run(ShowProfile()));
        // The flow posts the window's sound itself, so the button stays silent rather than adding
        // a second one.
        m_button.SetSoundEventID(EventID.None);
        m_window.Initialize(ButtonStates.window);
    }

    /// <summary>Until the next touch anywhere.</summary>
    private async Flow ShowProfile()
    {
        // Held until the flow ends, which includes the closing animation, so the cover goes only
        // after the window has been hidden.
        using var hold = Controls.Cover(this);
        var catcher = TapBackgroundTransparent.instance;
        catcher.Activate(TapType.Press, CATCHER_ORDER, isLeftByKey: true);
        EventID.Play_SE_SYS_WINDOW.Post();
        m_window.sceneObject.SetActive(true);
        SetupProfile();
        m_window.PlayInAnimation();
        await Step.UntilNextFrame(m_window.IsFinish);

        await Step.Next(catcher.OnPointerDownObservable);
        // Let go before the window closes, so that the catcher is no longer active during the
        // closing animation.
        catcher.Deactivate();
        EventID.Play_SE_SYS_WINDOW.Post();
        m_window.PlayOutAnimation();
        await Step.UntilNextFrame(m_window.IsFinish);
        m_window.sceneObject.SetActive(false);
    }

    private void SetupProfile()
    {
        var creature = m_screen.Parameter;
        var game = hub;
        var texts = game.potentialDataManager;
        Write(m_glimblePowerParam[0], Words.GlimStatus_OwnHp, Words.GlimStatus_HpValue.With(creature.original.hp, 5));
        Write(m_glimblePowerParam[1], Words.GlimStatus_OwnAttack, Words.GlimStatus_AtkValue.With(creature.original.attack, 5));

        var board = creature.potentialConnectMap;
        var bonuses = game.glimbleDataManager.GetBingoData(creature.monsterNo).CreateCommands(board.GetBingoPropertyIndices());
        // Row, bonus and line share one index, and Zip ends with the shorter list. The bonus is
        // written for a line that isn't full as well, so the player sees what it would bring.
        foreach (var (line, (row, bonus)) in m_bingoPowerParam.Zip(bonuses).Index())
        {
            row.titleText.text = texts.GetPropertyName(bonus);
            row.valueText.text = texts.GetPropertyValueString(bonus, isPlusMinus: true);
            // A line for which GetBingo returns null counts as not full, so its bonus is covered
            // too.
            row.offImage?.SetActive(board.GetBingo(line) is not { isBingo: true });
        }

        var stones = creature.potentialResult?.stonePotentialParameter ?? new();
        var title = Words.GlimStatus_StonesHp;
        Write(m_stonePowerParam[0], title, Value(creature.stoneOnly.hp, ValueUnit.Integer, CommandID.Parameter_HpValue));
        Write(m_stonePowerParam[1], title + 1, Value(creature.stoneOnly.attack, ValueUnit.Integer, CommandID.Parameter_AttackValue));
        // Title, authored row and entry of s_stoneRows advance together: the critical chance has i
        // = 0 and goes to row 2 with the title two after GlimStatus_StonesHp. A new entry
        // therefore needs its text at the same place in that order, and a row of its own, or Zip
        // leaves it out.
        foreach (var (i, (row, (id, read))) in m_stonePowerParam.Skip(2).Zip(s_stoneRows).Index())
            Write(row, title + 2 + i, Value(read(stones), ValueUnit.Percent, id));

        string Value(float value, ValueUnit type, CommandID id) => texts.GetPropertyValueString(value, type, StoneEffect.None, CommandType.Parameter, id, isPlusMinus: true);
    }

    private static void Write(ProfileContentsParam row, Words title, string value)
    {
        row.titleText.text = title.text;
        row.valueText.text = value;
    }
}
