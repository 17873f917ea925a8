/*
 * Plays with the common HUD of a running game by taps, keys and steps, and compares the save data
 * with what the HUD's components show. The class fixture gives the tests one title and its game,
 * so changes to the save, the language or the curtain reach the tests that run later. The
 * constructor therefore brings the HUD into view at the base camp anew for each test, and Dispose
 * puts the battery settings back and hides it. Tests set the charge and tickets they depend on,
 * and several clean up at their end.
 */
namespace Kelvo.Tests.Ui;

using Xunit;
using static Kelvo.UI.CommonUIManager;

public sealed class HudTests : IClassFixture<TitleFixture>, IDisposable
{
    private readonly GameHost m_game;
    private readonly CommonUIManager m_hud;
    /// <summary>
    /// The battery's limit for bought charge and its price, read before the constructor sets the
    /// price to 5. The hub's data outlives the test, so Dispose needs them to undo the changes.
    /// </summary>
    private readonly (int saveMax, int price) m_old;

    public HudTests(TitleFixture title)
    {
        m_game = title.Enter().game;
        m_old = (battery.m_batterySaveMax, battery.m_giftTicketNum);
        battery.m_giftTicketNum = 5;
        m_game.Wait(() => hud.IsAlive(), "The HUD");
        m_hud = hud;
        m_hud.Get<Canvas>().sortingOrder = 600; // above what the title has to catch taps
        m_hud.Setup(SceneTitleType.BaseCamp);
        // The contents arrive over several steps, and they have to be there before they can be
        // animated in.
        m_game.Wait(m_hud.IsFinishSetup, "The HUD's contents");
        m_hud.SetupAllCommonUI(AnimationType.In);
        m_hud.ActivateWithBroadcast();
        // Gives the parts time to come in, so that a test starts with a HUD at rest.
        GameHost.Step(40);
    }

    private static MiscData.Battery battery => hub.miscData.battery;

    public void Dispose()
    {
        (battery.m_batterySaveMax, battery.m_giftTicketNum) = m_old;
        m_hud.sceneObject.SetActive(false);
    }

    /// <summary>
    /// The path starts below the HUD's root, so a part that is moved or renamed there has to be
    /// changed in the tests' paths too.
    /// </summary>
    private static T Part<T>(string path) where T : Component => GameHost.Find($"Canvas_Common_UI(Clone)/{path}")!.Get<T>();

    /// <summary>
    /// A purchase costs 5 tickets and adds 5 charge, up to saveMax: 3 + 5 = 8 fits under 10, but
    /// under 6 it ends at 6 and still costs all 5 tickets.
    /// </summary>
    [Theory]
    [InlineData(0, 10, 20, 5, 15)] // a whole battery is added to what is left
    [InlineData(3, 10, 20, 8, 15)]
    [InlineData(3, 6, 20, 6, 15)]
    [InlineData(3, 10, 4, 3, 4)] // too few tickets: none is taken
    public void BatteryIsChargedForTickets(int charge, int saveMax, int tickets, int newCharge, int ticketsLeft)
    {
        battery.m_batterySaveMax = saveMax;
        (save.misc.battery, save.misc.fsGiftTicketNum) = (charge, tickets);
        // The save was changed behind the HUD's back, so it is told to show the new charge,
        // without sliding there.
        m_hud.SetupBatteryUI(isPlaySlider: false);
        m_game.Tap("Canvas_Common_UI(Clone)/Supplies/Battery");
        GameHost.Step(40);
        m_game.Tap("Canvas_window_FS_buy(Clone)/Window/Buttons/Left");
        GameHost.Step(60);

        Assert.Equal((newCharge, ticketsLeft), (save.misc.battery, save.misc.fsGiftTicketNum));
        Assert.Equal($"{newCharge}", Part<Text>("Supplies/Battery/Face/Charge/Now").text);
        // The gauge is full at 5 and stays full above that: a charge of 8 gives 1, a charge of 3
        // gives 0.6.
        Assert.Equal(Math.Min(1, newCharge / 5f), Part<Slider>("Supplies/Battery/Face/Gauge").value);
        Assert.Equal(tickets < 5 ? 1 : 0, GeneralDialog.windowInCount);
        // With too few tickets a message is open. It has to go, or it would still cover the shared
        // game in the next test.
        if (tickets < 5)
            m_game.Tap("Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right");
        GameHost.Step(40);
    }

    [Fact]
    public void OneEnterTooManyCostsNoTickets()
    {
        (save.misc.battery, save.misc.fsGiftTicketNum) = (0, 20);
        GameHost.Press(Key.Down); // takes up the keys
        m_hud.OfferBattery();
        GameHost.Step(40);
        // This Enter meets the open offer. Neither charge nor tickets may change, and no message
        // may follow.
        GameHost.Press(Key.Enter);
        GameHost.Step(60);
        Assert.Equal((0, 20, 0), (save.misc.battery, save.misc.fsGiftTicketNum, GeneralDialog.windowInCount));
    }

    [Fact] // the Supper Bell turns up on the map, where the HUD is there already
    public void BatteryShowsAtOnceThatItHasGrown()
    {
        // The goods are copied, since adding one changes the list, and the limit is noted before
        // it grows.
        var (goods, most) = (save.goods.hasDatas.ToArray(), save.misc.batteryMax);
        save.misc.battery = most;
        GameHost.Step(70);
        Assert.Equal(1, Part<Slider>("Supplies/Battery/Face/Gauge").value);

        // No setup method of the HUD is called after this: it has to notice the new limit by
        // itself. The charge stays, so with an old limit of 5 the gauge goes from full to 5/6.
        save.goods.AddGoods(314, hub);
        GameHost.Step(70);
        Assert.Equal(most + 1, save.misc.batteryMax);
        Assert.Equal(Words.MiscSystem_BatteryMaxNum.With(most + 1, 2), Part<Text>("Supplies/Battery/Face/Charge/Most").text);
        Assert.Equal((float)most / (most + 1), Part<Slider>("Supplies/Battery/Face/Gauge").value);

        // The limit comes from the goods, so putting the list back is not enough: the effects have
        // to be worked out again.
        save.goods.hasDatas = [.. goods];
        hub.CalculateGoodsEffect();
    }

    [Fact] // the battle takes the charge, but the way there is longer than a second
    public void ChargeOfAnExpeditionStaysGoneWhileItSetsOut()
    {
        save.misc.battery = 5;
        m_hud.SetupBatteryUI(isPlaySlider: false);
        // Shows 4 while the save still says 5. After 90 steps the gauge must not have gone back to
        // the saved charge.
        m_hud.SetupBatteryUI(4, isPlaySlider: true);
        GameHost.Step(90);
        Assert.Equal(4f / save.misc.batteryMax, Part<Slider>("Supplies/Battery/Face/Gauge").value);
    }

    [Theory] // nobody waits for what nobody sees
    [InlineData(true, 3)]
    [InlineData(false, 30)]
    public void BehindTheCurtainEverythingIsThereAtOnce(bool isCovered, int most)
    {
        // The parts have to be out first, or there would be nothing to wait for when they come in.
        m_hud.SetupAllCommonUI(AnimationType.Out);
        GameHost.Step(40);
        if (isCovered)
        {
            FadeManager.instance.RequestOut(FadeType.Alpha, Color.clear, Color.white, 0.1f);
            m_game.Wait(static () => FadeManager.instance.isCovered, "The curtain");
        }
        var coming = StepRunner.Start(m_hud.SetupAllCommonUICoroutine(AnimationType.In));
        // Behind the curtain the whole way in has to be over within 3 steps, in plain sight within
        // 30.
        GameHost.Step(most);
        Assert.True(coming.isDone);
        Assert.Equal(1, Part<CanvasGroup>("Team").alpha);
        Assert.Equal(24, ((RectTransform)Part<CanvasGroup>("Left").transform).position.X);
        // The curtain belongs to the shared game and would stay closed for the next test.
        if (isCovered)
            FadeManager.instance.RequestIn(FadeType.Alpha, 0.1f);
        GameHost.Step(30);
    }

    [Fact]
    public void FullBatteryNeedsNoTickets()
    {
        save.misc.battery = save.misc.batteryMax;
        m_game.Tap("Canvas_Common_UI(Clone)/Supplies/Battery");
        GameHost.Step(8);
        GameHost.Tap(EngineInput.pointerPosition); // the second click of a double click doesn't take the answer away unread
        GameHost.Step(40);
        // A full battery leads to a message in place of the offer. The tap on its button below
        // also proves that the second click did not close it.
        Assert.Null(GameHost.Find("Canvas_window_FS_buy(Clone)"));
        m_game.Tap("Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right");
        GameHost.Step(40);
        Assert.Equal(0, GeneralDialog.windowInCount);
    }

    [Fact]
    public void NothingCallsForAttentionBeforeItsLesson()
    {
        // Without tickets, and with the daily one ready to be fetched, the badge has a reason to
        // show.
        save.misc.fsGiftTicketNum = 0;
        Assert.True(hub.dlcManager.CanGetOneDay());
        m_hud.SetupCommonBadge();
        Assert.NotNull(GameHost.Find("Canvas_Common_UI(Clone)/Supplies/Tickets/Badge"));

        // One step before the event battle's lesson the same reason must not count. The badge is
        // worked out when SetupCommonBadge runs, hence the second call.
        save.flagWork.SetWork(Work.TutorialSeq, (int)TutorialSeq.Seq_4100_Event_Battle - 1);
        m_hud.SetupCommonBadge();
        Assert.Null(GameHost.Find("Canvas_Common_UI(Clone)/Supplies/Tickets/Badge"));
        save.flagWork.SetWork(Work.TutorialSeq, (int)TutorialSeq.Finish);
    }

    [Fact] // The HUD outlives a change of the language in the options.
    public void TextsTakeTheFontOfANewLanguage()
    {
        // Found once, before the changes, so it is the same living text that has to take each
        // font.
        var name = Part<Text>("Place/Label/Name");
        // English comes last, which leaves the shared game in the language whose texts the other
        // tests can go on with.
        foreach (var (language, font) in new[] { (Language.Korea, "Korean"), (Language.English, "Common") })
        {
            hub.language = language;
            var change = StepRunner.Start(messages.SetLanguageCoroutine(language));
            m_game.Wait(() => change.isDone, "The language");
            Assert.Equal(font, name.font!.name);
        }
    }

    [Fact]
    public void PartsComeToRestBeforeTheSceneGoesOn()
    {
        var hasEnded = false;
        // One part leaves while another comes in. The callback may come only when they have
        // settled: not after 5 steps, but by step 35.
        m_hud.PlayOutAnimation(UIType.UnderLeft);
        m_hud.SetupCommonUI([UIType.ChallengeStage], AnimationType.In, () => hasEnded = true);
        GameHost.Step(5);
        Assert.False(hasEnded);
        GameHost.Step(30);
        Assert.True(hasEnded);
    }

    [Fact]
    public void HudStaysOnlyOnItsOwnWayBetweenCampAndMap()
    {
        m_hud.OnSceneChange();
        Assert.False(m_hud.sceneObject.isActive);
    }

    /// <summary>
    /// With 4 rounds to a full gauge, 2 of them give 0.5 and 1 gives 0.25. A count of -1 before
    /// means there is nothing to grow from, so the gauge starts at its end value.
    /// </summary>
    [Theory] // The gauge grows by what the last expedition added, and stands there at once after a start.
    [InlineData(-1, 2, 0, 0.5f)]
    [InlineData(1, 2, 0.25f, 0.5f)]
    [InlineData(0, 0, 0, 0)] // a lost battle that went on after a restart
    public void BonusGaugeGrowsFromWhereItStood(int before, int now, float first, float last)
    {
        hub.miscData.battle.drop.propertyNum.m_rareDropAroundNum = 4;
        (hub.battleData.challengeStageCount, save.battleData.aroundCount) = (before, now);
        var gauge = Part<Slider>("Bonus/Plate/Gauge");
        // A value that no row expects, so that a gauge left untouched can't pass.
        gauge.value = 1;
        m_hud.Run(Show());
        GameHost.Step(3);
        // Three steps in, a growing gauge may have moved by up to 0.05. Without growth both bounds
        // are the end value.
        Assert.InRange(gauge.value, before < 0 ? last : first, before < 0 ? last : first + 0.05f);
        GameHost.Step(70);
        Assert.Equal(last, gauge.value);

        async Flow Show()
        {
            await m_hud.SetupChallengeStage();
            await m_hud.PlayChallengeStage();
        }
    }
}
