namespace Kelvo.Intro.Sequence;

/// <summary>Ship and camera reach the isle, and the name of the game appears.</summary>
public sealed class SequenceData_ArriveIsland : SequenceData
{
    /// <summary>From the start of the arrival.</summary>
    public float m_titleLogoInSecond;

    private static readonly int s_stay = Crc32.Of("STAY");
    private static readonly int s_move = Crc32.Of("MOVE");
    private static readonly int s_isStay = Crc32.Of("ISSTAY");

    public override async Flow Execute()
    {
        var carriers = controlData.Get<ArriveIslandData>();
        carriers.shipAnimator?.SetTrigger(s_isStay);
        carriers.cameraAnimator?.SetTrigger(s_isStay);
        EventID.Stop_SEAWAVE.Post();
        await Step.nextFrame;

        // The logo outlives this scene, and so does the wait for it.
        hub.Run(ShowTitleLogo());
        await Step.UntilNextFrame(() => HasArrived(carriers.shipAnimator) && HasArrived(carriers.cameraAnimator));
    }

    private static bool HasArrived(Animator? carrier) => carrier.IsFinished(0, s_stay) && carrier.IsFinished(0, s_move);

    private async Flow ShowTitleLogo()
    {
        await Step.Seconds(m_titleLogoInSecond);
        await hub.titleLogoController.InEffect(TitleLogo.Type.Intro);
    }
}
