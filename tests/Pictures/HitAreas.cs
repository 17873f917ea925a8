namespace Pictures;

/// <summary>Compares how far each hit reaches with how far it is seen.</summary>
internal sealed class HitAreas
{
    /// <summary>Crumbs fly farther than anything hits.</summary>
    private const float LEAST_PIECE = 0.7f;

    private readonly Dictionary<(string skill, int link), Reach> m_reaches = [];
    private readonly Dictionary<string, (float now, float longest)> m_hidden = [];

    private sealed class Reach
    {
        public Types type;
        public Vector3 begin;
        public Vector2 hit, seen;
    }

    /// <summary>To be called in every frame of a skill whose user looks along x.</summary>
    public void Look(string skill)
    {
        foreach (var hit in SkillObjectManager.instance.running)
        {
            var about = hit.description;
            if (!hit.isUse || about.damage.value <= 0 && about.additionalEffects.Count == 0)
                continue;
            var place = hit.transform.position;
            if (!m_reaches.TryGetValue((skill, about.linkID), out var reach))
                m_reaches.Add((skill, about.linkID), reach = new() { begin = place, type = about.effectID_Loop != Types.Unknown ? about.effectID_Loop : about.effectID_Start });
            foreach (var volume in hit.sceneObject.FindAll<Collider>().Where(static volume => volume.isEnabled))
                reach.hit = Vector2.Max(reach.hit, Far(volume.bounds.min - place, volume.bounds.max - place));
            foreach (var effect in hit.controlEffects)
                See(reach, effect, place);
        }
        // What shows a blow is seen for longer than it hits.
        foreach (var effect in Scenes.AllRoots().SelectMany(static root => root.sceneObject.FindAll<EffectBase>()))
            foreach (var (key, reach) in m_reaches)
                if (key.skill == skill && effect.isUse && effect.effectType == reach.type && Vector3.Distance(effect.transform.position, reach.begin) < 0.1f)
                    See(reach, effect, reach.begin);
    }

    /// <summary>Counts how long a target is mostly hidden by what flies in front of it. To be called in every frame.</summary>
    public void Watch(string skill, Engine.Transform target)
    {
        const float RADIUS = 1.2f, MOSTLY = 0.6f;
        var middle = target.position + new Vector3(0, 1.5f, 0);
        var (hidden, all) = (0, 0);
        List<(Vector3 place, float radius)> pieces = [.. Scenes.AllRoots().SelectMany(static root => root.sceneObject.FindAll<EffectBase>()).Where(static effect => effect.isUse)
            .SelectMany(static effect => effect.sceneObject.FindAll<ModelRenderer>()).SelectMany(PiecesOf)];
        for (var x = -1f; x <= 1; x += 0.25f)
            for (var y = -1f; y <= 1; y += 0.25f)
                if (x * x + y * y <= 1)
                {
                    all++;
                    var spot = ToScreen(middle + new Vector3(x, y, 0) * RADIUS);
                    if (pieces.Exists(piece => piece.place.Z < spot.Z && Vector2.Distance(new(piece.place.X, piece.place.Y), new(spot.X, spot.Y)) < piece.radius))
                        hidden++;
                }
        var seconds = hidden > all * MOSTLY ? m_hidden.GetValueOrDefault(skill).now + Time.delta : 0;
        m_hidden[skill] = (seconds, MathF.Max(seconds, m_hidden.GetValueOrDefault(skill).longest));
    }

    /// <summary>Toys fill about so much of the circle around them.</summary>
    private static IEnumerable<(Vector3 place, float radius)> PiecesOf(ModelRenderer model)
    {
        const float FILLED = 0.7f;
        if (model.Pose() is not { } pose)
            yield break;
        for (var bone = 1; bone < pose.bones.Length; bone++)
        {
            var piece = pose.PlaceOf(bone) * model.place;
            var half = new Vector3(piece.M12, piece.M22, piece.M32).Length() / 2;
            var place = ToScreen(piece.Translation);
            yield return (place, MathF.Abs(ToScreen(piece.Translation + new Vector3(half, 0, 0)).X - place.X) * FILLED);
        }
    }

    private static Vector3 ToScreen(Vector3 place) => EngineCamera.main!.WorldToScreen(place);

    public IEnumerable<string> TellHidden() => m_hidden.Where(static pair => pair.Value.longest > 0.3f).OrderByDescending(static pair => pair.Value.longest)
        .Select(static pair => $"{pair.Key} hides its target for {pair.Value.longest:0.00} s");

    private static void See(Reach reach, EffectBase effect, Vector3 middle)
    {
        foreach (var model in effect.sceneObject.FindAll<ModelRenderer>())
            if (model.Pose() is { } pose)
                for (var bone = 1; bone < pose.bones.Length; bone++)
                {
                    var piece = pose.PlaceOf(bone) * model.place;
                    var half = new Vector3(new Vector3(piece.M11, piece.M21, piece.M31).Length(), 0, new Vector3(piece.M13, piece.M23, piece.M33).Length()) / 2;
                    if (half.X + half.Z > LEAST_PIECE)
                        reach.seen = Vector2.Max(reach.seen, Far(piece.Translation - half - middle, piece.Translation + half - middle));
                }
    }

    private static Vector2 Far(Vector3 from, Vector3 to) => new(MathF.Max(-from.X, to.X), MathF.Max(-from.Z, to.Z));

    /// <summary>The worst first.</summary>
    public IEnumerable<string> Tell() => m_reaches.OrderByDescending(static pair => Misfit(pair.Value)).Select(static pair =>
        $"{Misfit(pair.Value):0.0} {pair.Key.skill} {pair.Value.type}: hits {pair.Value.hit.X:0.0} ahead, {pair.Value.hit.Y:0.0} aside; seen {pair.Value.seen.X:0.0}, {pair.Value.seen.Y:0.0}");

    private static float Misfit(Reach reach) => MathF.Max(Misfit(reach.hit.X, reach.seen.X), Misfit(reach.hit.Y, reach.seen.Y));
    private static float Misfit(float hit, float seen) => MathF.Max(hit, 0.1f) / MathF.Max(seen, 0.1f) is var ratio && ratio < 1 ? 1 / ratio : ratio;
}
