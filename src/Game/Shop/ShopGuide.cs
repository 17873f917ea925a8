/*
 * Leads the player through the shop's lesson with one marker that moves from the receive button to
 * the exit button. Initialize has to finish before the other instance methods run, because they
 * use the marker and the shop that it stores. Open, OnReceived and ShowTutorialExit each advance
 * the tutorial only from the step they belong to, so a repeated call skips nothing.
 */
namespace Kelvo.FriendlyShop;

/// <summary>The lesson of the shop: the player collects the first tickets and leaves. Meanwhile the other pages stay closed.</summary>
public sealed class ShopGuide : Component
{
    private const int MARKER_ORDER = 50;

    [Authored] private UIAnimator m_receiveButton;
    [Authored] private UIAnimator m_exitButton;

    private FriendlyShopManager m_shop;
    private TutorialGuideMarker m_marker;

    /// <summary>
    /// Compares by value: a new step belongs to the lesson only if its value lies between these
    /// two.
    /// </summary>
    public static bool IsTutorialEnable() => TutorialProgress.GetNow() is >= TutorialSeq.Seq_4400_Howto_FriendryShop and <= TutorialSeq.Seq_4700_Guide_FriendryShop;

    public async Flow Initialize(FriendlyShopManager shop)
    {
        m_shop = shop;
        await GuideMarkers.LoadBundleTutorial();
        var request = GuideMarkers.CreateGuideMarkerAsync();
        await Step.Until(() => request.isDone);
        m_marker = request.marker;
        m_marker.SetSortingOrder(MARKER_ORDER);
        m_marker.SetTarget(m_receiveButton.transform);
        // Hidden until PointAt shows it, after the explanation.
        m_marker.Deactivate();

        m_receiveButton.SetupButtonInterrupt(Allow(TutorialSeq.Seq_4500_Guide_FriendryShop, new()));
        m_exitButton.SetupButtonInterrupt(Allow(TutorialSeq.Seq_4700_Guide_FriendryShop, new() { guideMarker = m_marker, isAutoDeactive = true, isAutoProgress = true }));
    }

    /// <summary>
    /// Enters the button for its own step and for the finished tutorial, so that it has an entry
    /// again once the lesson is over.
    /// </summary>
    private static UIAnimator.ButtonInterrupt.UseData Allow(TutorialSeq step, UIAnimator.ButtonInterrupt.UseData use)
    {
        use.seqDataDictionary.Add(step, new(isForce: false));
        use.seqDataDictionary.Add(TutorialSeq.Finish, new(isForce: false));
        return use;
    }

    /// <summary>Explains the shop and points at the tickets.</summary>
    public async Flow Open()
    {
        await hub.howToManager.StartHowTo(HowToType.FriendryShop, this);
        if (TutorialProgress.Equal(TutorialSeq.Seq_4400_Howto_FriendryShop))
            TutorialProgress.Progress();
        // Whoever comes back at step 4700 is past taking the tickets, so the marker goes straight
        // to the exit.
        PointAt(TutorialProgress.Equal(TutorialSeq.Seq_4700_Guide_FriendryShop) ? m_exitButton : m_receiveButton);
    }

    /// <summary>The player has taken the tickets.</summary>
    public void OnReceived()
    {
        m_marker.Deactivate();
        if (TutorialProgress.Equal(TutorialSeq.Seq_4500_Guide_FriendryShop))
            TutorialProgress.Progress();
    }

    /// <summary>Says goodbye and points at the way out.</summary>
    public async Flow ShowTutorialExit()
    {
        await FriendlyShopManager.Tell(Words.FriendlyShop_TicketsEveryDay.text);
        if (TutorialProgress.Equal(TutorialSeq.Seq_4600_Dialog_FriendryShop))
            TutorialProgress.Progress();
        PointAt(m_exitButton);
        m_shop.Return();
    }

    /// <summary>
    /// Call it after the step has advanced: the broadcast passes on the current step, and an
    /// earlier call would pass on the old one.
    /// </summary>
    private void PointAt(UIAnimator button)
    {
        m_marker.SetTarget(button.transform);
        m_marker.SetActive(true);
        m_shop.uiAnimationManager.ChangeButtonInterruptBroadcast(TutorialProgress.GetNow());
    }
}
