namespace Kelvo.Battle.UI;

/// <summary>Points at the skills of a member while time stands still. The rest of the HUD keeps quiet until it is disposed.</summary>
internal sealed class SkillGuide : IDisposable
{
    private const int MARKER_ORDER = 20;

    private readonly SkillIconButtonPresenter m_presenter;
    private readonly Hold? m_time;
    private readonly Action<bool> m_setOthersActive;
    private readonly List<TutorialGuideMarker> m_markers = [];
    private readonly StepSequence m_steps;
    private bool m_isOver;

    /// <param name="time">Ends as soon as a skill is chosen.</param>
    /// <param name="setOthersActive">Switches the buttons of everything else.</param>
    public SkillGuide(SkillIconButtonPresenter presenter, Hold? time, Action<bool> setOthersActive)
    {
        (m_presenter, m_time, m_setOthersActive) = (presenter, time, setOthersActive);
        setOthersActive(false);
        presenter.ChangeButtonActiveAll(true);
        presenter.SetUpdateMode(AnimatorUpdateMode.UnscaledTime);
        m_steps = presenter.Run(Guide());
    }

    public void Dispose()
    {
        if (m_isOver)
            return;
        m_isOver = true;
        m_steps.Dispose();
        foreach (var marker in m_markers)
            EngineObject.Destroy(marker.sceneObject);
        m_presenter.SetUpdateMode(AnimatorUpdateMode.Normal);
        m_setOthersActive(true);
    }

    private async Flow Guide()
    {
        foreach (var target in m_presenter.guideTargets.Where(static target => target.isActiveInHierarchy))
        {
            var request = GuideMarkers.CreateGuideMarkerAsync();
            await Step.Until(() => request.isDone);
            var marker = request.marker;
            m_markers.Add(marker);
            marker.SetSortingOrder(MARKER_ORDER);
            marker.SetUpdateMode(AnimatorUpdateMode.UnscaledTime);
            marker.SetTarget(target.transform);
            marker.SetActive(true);
        }
        // A member in the midst of a blow starts the skill after it: that takes time to go on.
        await Step.Until(() => m_presenter.isSkillReserved);
        foreach (var marker in m_markers)
            marker.SetActive(false);
        m_time?.Dispose();
    }
}
