namespace Kelvo.Battle;

/// <summary>
/// Shows all who fight between the rows of the HUD. The battle camera keeps its distance and its target; this only chooses which
/// part of its view fills the screen: more of it for a large boss or a wide fight.
/// </summary>
public sealed class FightFrame : Component
{
    /// <summary>How somebody is shown. The screen counts from -1 to 1, the size of a view against the usual one.</summary>
    /// <param name="width">The share of the picture that all together may take up from side to side.</param>
    /// <param name="aim">How far the view moves from the team to the middle of all.</param>
    /// <param name="above">How far over the middle of the picture they stand.</param>
    private sealed record Style(float width, float top, float bottom, float nearest, Vector2 aim, float above, float seconds);

    /// <summary>Above the buttons, with room for a gauge over the highest head.</summary>
    private static readonly Style s_fight = new(width: RIM, top: .7f, bottom: -.52f, nearest: 1, aim: new(.5f, 0), above: 0, seconds: .6f);

    /// <summary>A team that has won, above the banner.</summary>
    private static readonly Style s_cheering = new(width: .58f, top: .94f, bottom: -.28f, nearest: .5f, aim: Vector2.One, above: .16f, seconds: .3f);

    private const float RIM = .9f, FARTHEST_VIEW = 2;

    /// <summary>How far from the middle of the usual view, in halves of it, somebody may be to be shown with the others.</summary>
    private const float FARTHEST = 1.5f;

    private EngineCamera m_camera;

    /// <summary>What some fighters take up of the usual view, from -1 to 1.</summary>
    private readonly record struct Extent(Vector2 least, Vector2 most)
    {
        public static readonly Extent nothing = new(new(float.MaxValue), new(float.MinValue));

        public bool isEmpty => least.X > most.X;
        public Vector2 size => most - least;
        public Vector2 middle => (least + most) / 2;
        public Extent With(Vector2 place) => new(Vector2.Min(least, place), Vector2.Max(most, place));

        /// <summary>The middle of a view, moved no further than it takes to show all of this; halfway where there is no room for both ends.</summary>
        public Vector2 Show(Vector2 view, Vector2 low, Vector2 high) =>
            new(Show(view.X, least.X, most.X, low.X, high.X), Show(view.Y, least.Y, most.Y, low.Y, high.Y));

        private static float Show(float middle, float least, float most, float low, float high) =>
            most - high > least - low ? (most - high + least - low) / 2 : Math.Clamp(middle, most - high, least - low);
    }

    public BattleManager battle { get; set; }

    protected override void OnCreated() => m_camera = Get<EngineCamera>();

    protected override void OnLateUpdate()
    {
        var style = battle.isCheering ? s_cheering : s_fight;
        // Time stands still while a boss falls.
        m_camera.frame = Vector3.Lerp(m_camera.frame, FindView(style), 1 - MathF.Exp(-Time.unscaledDelta / style.seconds));
    }

    /// <summary>Middle and size of the view that shows the fight; the usual one if there is none.</summary>
    private Vector3 FindView(Style style)
    {
        // While the camera shows something else, such as a boss that enters, that has the whole view.
        var isWithTeam = battle.battleCamera.IsAlive() && battle.battleCamera.target == battle.formationManager.cameraTarget;
        if (!battle.isFinished && !(battle.isMainRunning && isWithTeam))
            return Vector3.UnitZ;
        var team = MeasureTeam();
        var all = MeasureEnemies(team, isWithTeam, out var isAnybodyThere);
        if (!isAnybodyThere && (!battle.isFinished || team.isEmpty))
            return Vector3.UnitZ;

        var size = Math.Clamp(MathF.Max(all.size.X / (2 * style.width), all.size.Y / (style.top - style.bottom)), style.nearest, FARTHEST_VIEW);
        var (low, high) = (new Vector2(-RIM, style.bottom) * size, new Vector2(RIM, style.top) * size);
        var view = all.Show(all.middle * style.aim - new Vector2(0, style.above * size), low, high);
        // Where there is no room for all, the team comes first.
        return new(team.Show(view, low, high), size);
    }

    private Extent MeasureTeam()
    {
        var team = Extent.nothing;
        var members = battle.formationManager.members;
        for (var i = 0; i < members.Count; i++)
            if (members[i].characterComponent.isAlive)
                team = With(team, members[i].characterComponent);
        // Who has fallen may lie far behind the others. When all have, the camera looks at the last one.
        return battle.isFinished && team.isEmpty && battle.battleCamera.target is { } fallen && fallen.IsAlive() ? With(team, fallen.transform.position) : team;
    }

    private Extent MeasureEnemies(Extent all, bool isWithTeam, out bool isAnybodyThere)
    {
        isAnybodyThere = false;
        // Until the camera has gone back to the team, which cheers.
        if (battle.isFinished && !all.isEmpty && !isWithTeam && battle.lastDeadBoss is { } boss && boss.IsAlive())
            all = With(all, boss.Get<CharacterComponent>());
        var groups = battle.enemySpawnObjectManager.enemySpawnObjects;
        for (var i = 0; i < groups.Count; i++)
            for (var j = 0; j < groups[i].enemys.Count; j++)
                if (groups[i].enemys[j] is { gameObject.isActiveInHierarchy: true } one && one.gameObject.Get<CharacterComponent>() is { isInitialized: true, isAlive: true } enemy && IsShown(enemy, one.isBoss))
                {
                    isAnybodyThere = true;
                    all = With(all, enemy);
                }
        return all;
    }

    /// <summary>A boss stays in view while it looks for its next opponent, and after its victory.</summary>
    private bool IsShown(CharacterComponent enemy, bool isBoss) => isBoss ? !enemy.isUnmet || battle.isShowRunning : enemy.isActive && enemy.status.IsInAction();

    /// <summary>Whoever has got up where it fell, far behind, stays out: only the empty ground between would be seen.</summary>
    private Extent With(Extent others, CharacterComponent body)
    {
        var (middle, half) = body.ground;
        var foot = new Vector3(middle.X, body.transform.position.Y, middle.Y);
        if (Find(foot) is not { } place || MathF.Max(MathF.Abs(place.X), MathF.Abs(place.Y)) > FARTHEST)
            return others;
        others = With(With(others, foot - new Vector3(half.X, 0, 0)), foot + new Vector3(half.X, 0, 0));
        return With(With(others, foot - new Vector3(0, 0, half.Y)), foot + new Vector3(0, body.height, 0));
    }

    private Extent With(Extent others, Vector3 point) => Find(point) is { } place ? others.With(place) : others;

    /// <summary>Where the usual view would show a point; nowhere behind the camera.</summary>
    private Vector2? Find(Vector3 point)
    {
        var (seen, frame) = (m_camera.WorldToViewport(point), m_camera.frame);
        return seen.Z < 0 ? null : (new Vector2(seen.X, seen.Y) * 2 - Vector2.One) * frame.Z + new Vector2(frame.X, frame.Y);
    }
}
