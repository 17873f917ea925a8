namespace Kelvo.Battle;

/// <summary>
/// Shows all who fight between the rows of the HUD. The battle camera keeps its distance and its target; this only chooses which
/// part of its view fills the screen: more of it for a large boss or a wide fight.
/// </summary>
public sealed class FightFrame : Component
{
    /// <summary>Against the usual view.</summary>
    private const float MOST = 2, NEAREST = .5f;

    /// <summary>How far from the middle of the usual view, in halves of it, somebody may be to be shown with the others.</summary>
    private const float FARTHEST = 1.5f;

    /// <summary>How much of the picture a team that has won takes up from side to side, and how far above the middle it stands.</summary>
    private const float CHEERING = .58f, ABOVE = .16f;

    private const float RIM = .9f, SECONDS = .6f, CHEERING_SECONDS = .3f;

    /// <summary>How far the view moves from the team to the middle of the whole fight.</summary>
    private const float AIM = .5f;

    /// <summary>The free part of the screen, from -1 to 1, with room for a gauge above the highest head.</summary>
    private const float TOP = .7f, BOTTOM = -.52f;

    /// <summary>The same without buttons, above the banner of a victory.</summary>
    private const float CHEERING_TOP = .94f, CHEERING_BOTTOM = -.28f;

    private EngineCamera m_camera;
    private Vector2 m_least, m_most, m_teamLeast, m_teamMost;

    public BattleManager battle { get; set; }

    protected override void OnCreated() => m_camera = Get<EngineCamera>();

    protected override void OnLateUpdate()
    {
        var wanted = Vector3.UnitZ;
        // While the camera shows something else, such as a boss that enters, that has the whole view.
        var isWithTeam = battle.battleCamera.IsAlive() && battle.battleCamera.target == battle.formationManager.cameraTarget;
        if ((battle.isFinished || battle.isMainRunning && isWithTeam) && Measure(isWithTeam))
        {
            var extent = m_most - m_least;
            var (top, bottom) = battle.isCheering ? (CHEERING_TOP, CHEERING_BOTTOM) : (TOP, BOTTOM);
            var size = Math.Clamp(MathF.Max(extent.X / (2 * (battle.isCheering ? CHEERING : RIM)), extent.Y / (top - bottom)), battle.isCheering ? NEAREST : 1, MOST);
            var aim = (m_least + m_most) / 2 * (battle.isCheering ? 1 : AIM);
            var height = battle.isCheering ? (m_least.Y + m_most.Y) / 2 - ABOVE * size : 0;
            var (x, y) = (Nearest(aim.X, m_least.X, m_most.X, -RIM * size, RIM * size), Nearest(height, m_least.Y, m_most.Y, bottom * size, top * size));
            // Where there is no room for all, the team comes first.
            wanted = new(Nearest(x, m_teamLeast.X, m_teamMost.X, -RIM * size, RIM * size), Nearest(y, m_teamLeast.Y, m_teamMost.Y, bottom * size, top * size), size);
        }
        // Time stands still while a boss falls.
        m_camera.frame = Vector3.Lerp(m_camera.frame, wanted, 1 - MathF.Exp(-Time.unscaledDelta / (battle.isCheering ? CHEERING_SECONDS : SECONDS)));
    }

    /// <summary>The middle of the view, moved no further than it takes to show both ends; halfway where there is no room for both.</summary>
    private static float Nearest(float middle, float least, float most, float low, float high) =>
        most - high > least - low ? (most - high + least - low) / 2 : Math.Clamp(middle, most - high, least - low);

    /// <summary>What the fighters take up of the view, if any enemy is in the fight or all is over.</summary>
    private bool Measure(bool isWithTeam)
    {
        (m_least, m_most) = (new(float.MaxValue), new(float.MinValue));
        var members = battle.formationManager.members;
        for (var i = 0; i < members.Count; i++)
            if (members[i].characterComponent.isAlive)
                Include(members[i].characterComponent);
        // Who has fallen may lie far behind the others. When all have, the camera looks at the last one.
        if (battle.isFinished && m_least.X > m_most.X && battle.battleCamera.target is { } fallen && fallen.IsAlive())
            Include(fallen.transform.position);
        (m_teamLeast, m_teamMost) = (m_least, m_most);
        var isFight = battle.isFinished && m_teamLeast.X <= m_teamMost.X;
        // Until the camera has gone back to the team, which cheers.
        if (isFight && !isWithTeam && battle.lastDeadBoss is { } boss && boss.IsAlive())
            Include(boss.Get<CharacterComponent>());
        var groups = battle.enemySpawnObjectManager.enemySpawnObjects;
        for (var i = 0; i < groups.Count; i++)
            for (var j = 0; j < groups[i].enemys.Count; j++)
                // A boss stays in view while it looks for its next opponent, and after its victory.
                if (groups[i].enemys[j] is { gameObject.isActiveInHierarchy: true } one && one.gameObject.Get<CharacterComponent>() is { isInitialized: true, isAlive: true } enemy &&
                    (one.isBoss ? !enemy.isUnmet || battle.isShowRunning : enemy.isActive && enemy.status.IsInAction()))
                {
                    isFight = true;
                    Include(enemy);
                }
        return isFight;
    }

    /// <summary>Whoever has got up where it fell, far behind, stays out: only the empty ground between would be seen.</summary>
    private void Include(CharacterComponent body)
    {
        var (middle, half) = body.ground;
        var foot = new Vector3(middle.X, body.transform.position.Y, middle.Y);
        if (Find(foot) is not { } place || MathF.Max(MathF.Abs(place.X), MathF.Abs(place.Y)) > FARTHEST)
            return;
        Include(foot - new Vector3(half.X, 0, 0));
        Include(foot + new Vector3(half.X, 0, 0));
        Include(foot - new Vector3(0, 0, half.Y));
        Include(foot + new Vector3(0, body.height, 0));
    }

    private void Include(Vector3 point)
    {
        if (Find(point) is { } place)
            (m_least, m_most) = (Vector2.Min(m_least, place), Vector2.Max(m_most, place));
    }

    /// <summary>Where the usual view would show a point, from -1 to 1; nowhere behind the camera.</summary>
    private Vector2? Find(Vector3 point)
    {
        var (seen, frame) = (m_camera.WorldToViewport(point), m_camera.frame);
        return seen.Z < 0 ? null : (new Vector2(seen.X, seen.Y) * 2 - Vector2.One) * frame.Z + new Vector2(frame.X, frame.Y);
    }
}
