namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.BaseCampCharacter;
using static Kelvo.BaseCamp.BaseCampFieldManager;
using static Kelvo.BaseCamp.CampStaff;

/// <summary>
/// Gives everybody on the field a place: guests wait at theirs, and the player's own creatures come together in small groups that do
/// something again and again, or wander about.
/// </summary>
internal sealed class FieldGroups(BaseCampFieldManager field)
{
    private const float MOTION_INTERVAL_MIN = 4;
    private const float MOTION_INTERVAL_MAX = 7;
    private const int GROUP_COUNT_MAX = 5;
    private const int GROUP_PERCENT = 50;

    /// <summary>So much farther than from each other they keep away from guests, who are to be seen.</summary>
    private const float GUEST_GAP = 3;

    /// <summary>How much everybody who wanders in an area counts against it, beside being in each other's way there.</summary>
    private const float COMPANY = 0.12f;

    private const float LOOK_TIME = 1;

    /// <summary>Those who act together.</summary>
    private sealed record GroupParam(List<BaseCampCharacter> group, float intervalTime)
    {
        public float currentTime { get; set; }
    }

    private readonly List<GroupParam> m_groupParamList = [];

    public void Clear() => m_groupParamList.Clear();

    // ---- Places

    public void StartGroupAction()
    {
        PlaceGuests(camp.MiscData.visitGlimblePosition);

        List<Transform> groupPlaces = [.. Lots.Shuffle(field.groupActionGroups
            .SelectMany((area, i) => area.points.Select(place => CreateMarker($"Group_Action_{i}", place.position, place.rotation))).ToArray())];
        Transform[] areas = [.. field.freeMovePoints.Select((area, i) => CreateMarker($"Free_Move_{i}", area.position, area.rotation))];
        List<BaseCampCharacter> waiting = [.. field.creatures.Where(static creature => creature.CookingPotIndex == TEAM_MEMBER_INDEX)];
        var rows = camp.GroupDataSet.GetDataListToGroupType([.. waiting.Select(static creature => camp.PersonalityDataSet.GetGroupType(creature.Parameter.m_seikaku))]);
        while (waiting.Count > 0)
            PlaceSome(waiting, rows, groupPlaces, areas);
        // Those who wander make room for all others, the smallest last: there is always a place for them.
        List<BaseCampCharacter> settled = [.. field.creatures.Where(static creature => !creature.isWandering)];
        foreach (var creature in field.creatures.Where(static creature => creature.isWandering).OrderByDescending(static creature => creature.pose.radius))
        {
            var (area, place, _) = areas.Index().Where(area => area.Item.childCount < GROUP_COUNT_MAX || area.Item == creature.transform.parent)
                .Select(area => (area.Index, place: FindPlace(creature, field.freeMovePoints[area.Index], settled), others: area.Item.childCount))
                .MinBy(one => creature.CrowdAt(one.place, settled) + one.others * COMPANY);
            Send(creature, area, areas);
            creature.transform.position = place;
            creature.transform.rotation = creature.towardsPlayer;
            settled.Add(creature);
        }
    }

    private Transform CreateMarker(string name, Vector3 position, Quaternion rotation)
    {
        var marker = new SceneObject(name, field.characterParent).transform;
        (marker.localPosition, marker.localRotation) = (position, rotation);
        return marker;
    }

    private void PlaceGuests(MiscData.VisitGlimblePosition places)
    {
        PlacePasserBy();
        foreach (var (pot, group) in places.cooking.cookingGroups.Index())
            Place(BaseCampCharacterType.Cooking, pot, $"Cooking_Visit_{pot}", group.points);
        Place(BaseCampCharacterType.Tutorial, 0, "Tutorial_Visit", places.tutorial.points);
        Place(BaseCampCharacterType.DLC, 0, "DLC_Visit", places.dlc.points);
    }

    public void PlacePasserBy() => Place(BaseCampCharacterType.Time, 0, "Time_Visit", camp.MiscData.visitGlimblePosition.time.points);

    private void Place(BaseCampCharacterType type, int pot, string name, IReadOnlyList<MiscData.VisitGlimblePosition.Point> points)
    {
        var guests = field.creatures.Where(creature => creature.BaseCampCharaType == type && creature.CookingPotIndex == pot);
        foreach (var (guest, point) in guests.Zip(Lots.Shuffle(points)))
            guest.Stand(CreateMarker(name, point.position, point.rotation));
    }

    /// <summary>One group, or a few that go for a walk.</summary>
    private void PlaceSome(List<BaseCampCharacter> waiting, List<GroupData> rows, List<Transform> groupPlaces, Transform[] areas)
    {
        var row = rows.Count > 0 ? rows[Rng.Range(0, rows.Count)] : null;
        var count = row == null ? 0 : GroupDataSet.GetGroupMemberCount(row);
        List<BaseCampCharacter> chosen = row == null ? [] :
            [.. Lots.Shuffle(waiting).Where(creature => IsSelectLayerGlimble(row, creature)).Take(count).Where(static creature => creature.NavMeshAgent != null)
                .OrderByDescending(static creature => creature.NavMeshAgent!.radius)];
        var place = chosen.Count == count && count > 0 && Rng.Range(0, 100) >= GROUP_PERCENT ? groupPlaces.Find(free => HasRoom(free, row!, chosen)) : null;
        if (chosen.Count == 0)
            chosen = [.. waiting.Where(creature => creature.NavMeshAgent == null || !rows.Exists(one => IsSelectLayerGlimble(one, creature)))];
        waiting.RemoveAll(chosen.Contains);
        if (place != null)
        {
            groupPlaces.Remove(place);
            FormGroup(row!, chosen, place);
        }
        else if (chosen.Count > 0)
            SendForWalk(chosen, areas);
    }

    /// <summary>Whether a group can turn as it likes there without standing in things, guests or other groups.</summary>
    private bool HasRoom(Transform place, GroupData row, List<BaseCampCharacter> creatures)
    {
        var reach = creatures.Select((creature, slot) => new Vector2(row.PosX[slot], row.PosZ[slot]).Length() + creature.pose.radius).Max();
        return Navigation.HasRoom(place.position, reach) && field.creatures.All(other => other.isWandering || creatures.Contains(other) || other.transform.parent == field.characterParent ||
            (other.transform.position - place.position) is var way && new Vector2(way.X, way.Z).Length() > reach + other.pose.radius + (other.IsMember ? 0 : GUEST_GAP));
    }

    private void SendForWalk(List<BaseCampCharacter> creatures, Transform[] areas)
    {
        var area = Rng.Range(0, areas.Length);
        foreach (var creature in creatures)
        {
            if (areas[area].childCount >= GROUP_COUNT_MAX)
                area = Array.FindIndex(areas, static other => other.childCount < GROUP_COUNT_MAX) is >= 0 and var free ? free : areas.Length - 1;
            Send(creature, area, areas);
        }
    }

    private void Send(BaseCampCharacter creature, int area, Transform[] areas)
    {
        creature.transform.SetParent(areas[area]);
        creature.SetupFreeMove(field.freeMovePoints[area]);
    }

    /// <summary>A guest that stays goes where it is least in the way.</summary>
    public void SendAway(BaseCampCharacter friend)
    {
        var (area, place) = field.freeMovePoints.Select(area => (area, place: FindPlace(friend, area, field.creatures))).MinBy(one => friend.CrowdAt(one.place, field.creatures));
        friend.Join(area);
        friend.NavMeshAgent?.SetDestination(place);
    }

    /// <summary>Spread like the seeds of a sunflower, where nobody is in another's way.</summary>
    private static Vector3 FindPlace(BaseCampCharacter creature, Transform area, IReadOnlyList<BaseCampCharacter> others)
    {
        const float ANGLE = 2.4f;
        const int SEEDS = 24;
        var (middle, size) = (area.position, area.localScale);
        var first = Rng.Range(0f, MathF.Tau);
        return Enumerable.Range(0, SEEDS).Select(seed => middle +
            new Vector3(MathF.Cos(first + seed * ANGLE) * size.X, 0, MathF.Sin(first + seed * ANGLE) * size.Z) * (MathF.Sqrt((seed + 0.5f) / SEEDS) / 2))
            .Where(creature.HasRoom).DefaultIfEmpty(middle).MinBy(place => creature.CrowdAt(place, others));
    }

    private void FormGroup(GroupData row, List<BaseCampCharacter> creatures, Transform place)
    {
        place.sceneObject.name += $"_{camp.GroupDataSet.GetGroupActionType(row)}";
        var height = 0f;
        for (var i = 0; i < creatures.Count; i++)
        {
            creatures[i].transform.SetParent(place);
            creatures[i].SetupGroupAction(i, height, row, place, higher => height += higher);
        }
        Pose(creatures, place);
        m_groupParamList.Add(new(creatures, Rng.Range(MOTION_INTERVAL_MIN, MOTION_INTERVAL_MAX)));
    }

    private static void Pose(List<BaseCampCharacter> creatures, Transform place)
    {
        GroupPose.Member[] members = [.. creatures.Select(creature => creature.pose).Select(pose => pose with { place = pose.place - place.position })];
        var (spread, (turn, isReversed)) = (GroupPose.FindSpread(members), GroupPose.FindTurn(members, -90, 89));
        foreach (var creature in creatures)
            creature.transform.localPosition *= new Vector3(spread, 1, isReversed ? -spread : spread);
        place.localRotation *= Rotations.Euler(0, turn, 0);
        foreach (var creature in creatures)
            creature.transform.rotation = GroupPose.ShowFace(creature.pose.front);
    }

    /// <summary>Some leap or lean on each other, which not all bodies can do.</summary>
    private static bool IsContainsLayer(GroupData row) =>
        row.IsLayers.Contains(true) || row.GroupMotionTypes.Any(static motion => motion is GroupMotionType.Yorokobi or GroupMotionType.Kaiwa);

    private static bool IsSelectLayerGlimble(GroupData row, BaseCampCharacter creature) => !IsContainsLayer(row) || creature.IsLayer;

    // ---- What they do

    public void UpdateGroupAction()
    {
        foreach (var param in m_groupParamList)
        {
            if (param.currentTime > param.intervalTime)
            {
                param.currentTime = 0;
                foreach (var creature in param.group)
                    creature.Run(creature.PlayGroupActionAnimation());
            }
            param.currentTime += Time.delta;
        }
    }

    /// <summary>The guest in focus is glad to join the player.</summary>
    public async Flow StartMemberAnimation()
    {
        if (field.focusGlimble is not { } guest)
            return;
        await CoroutineUtility.RotationSmooth(guest.transform, field.FieldCamera.transform.position, LOOK_TIME);
        await Step.nextFrame;
        await guest.StartGetEffect();
    }

    public void StartWelcomeAnimation()
    {
        foreach (var creature in field.creatures)
            if (creature is { IsMember: true, IsPlayGroupMotion: false } && creature != field.focusGlimble && field.focusGlimble is { } guest)
                creature.Run(creature.StartWelcomeEffect(guest.transform.position));
    }
}
