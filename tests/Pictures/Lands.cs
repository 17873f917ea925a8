namespace Pictures;

using System.Globalization;

/// <summary>Places of the game as players first see them.</summary>
internal static class Lands
{
    public static bool TryShow(string name)
    {
        switch (name)
        {
            case "camp": Camp(distance: 70); return true;
            case "camp-near": Camp(distance: 50, 24, -2); return true;
            case "camp-all": Camp(distance: 125); return true;
            case "map": Map(118, 2, 0); return true;
            case "map-near": Map(70, -12, -6); return true;
            case var _ when name.EndsWith("-field"): Field(name[..^6], new(0, 0, -4), 205, 52); return true;
            case var _ when name.EndsWith("-east"): Field(name[..^5], new(70, 0, 4), 60, 42); return true;
            case var _ when name.EndsWith("-rim"): Field(name[..^4], new(20, 0, 62), 60, 38); return true;
            case var _ when name.Split('@', ',') is [var dungeon, var x, var z, var distance]:      // cave2@15,-8,30
                Field(dungeon, new(float.Parse(x, CultureInfo.InvariantCulture), 0, float.Parse(z, CultureInfo.InvariantCulture)), float.Parse(distance, CultureInfo.InvariantCulture), 36);
                return true;
            default: return false;
        }
    }

    /// <summary>A battle field without fighters: all of it from above, or its rim as one sees it from inside.</summary>
    private static void Field(string dungeon, Vector3 target, float distance, float pitch)
    {
        Rng.Seed(5);
        _ = new Stage(target, distance, pitch);
        Stage.Field(dungeon);
        Scenery.current.hazeBegins = distance;
    }

    private static void Map(float distance, float x, float z)
    {
        _ = new Stage(new(x, 0, z), distance, 52.5f, 33);
        SceneObject.Copy(Bundle.Open("models")!.Load<Template>("isle")!);
        var light = new SceneObject("Light").Add<Scenery>();
        (light.sunDirection, light.sun, light.sky) = (new(-.55f, .80f, -.35f), new(1.18f, 1, .78f), new(.50f, .58f, .82f));
        (light.haze, light.hazeBegins, light.hazeGrows) = (new(.62f, .80f, .90f), 130, .003f);
        (light.shallowWater, light.deepWater) = (new(.20f, .66f, .66f), new(.06f, .32f, .52f));
    }

    /// <summary>A camp with everything that can stand there.</summary>
    private static void Camp(float distance, float x = 0, float z = 0)
    {
        var stage = new Stage(new(x, 0, z), distance, 38, 30);
        SceneObject.Copy(Bundle.Open("models")!.Load<Template>("camp")!);
        Evening();

        var goods = Bundle.Open("fbx_goods")!;
        var places = SceneObject.Copy(Bundle.Open("prefabs_basecamp")!.Load<Template>("GoodsPlacementData")!);
        var left = Bundle.Open("datas_goods")!.Load<GoodsDataSet>("GoodsDataSet")!.datas.ToList();
        foreach (var place in places.FindAll<BaseCampGoods>())
            if (left.Find(one => one.category == place.Category) is { } found)
            {
                left.Remove(found);
                SceneObject.Copy(goods.Load<Template>(found.modelPath)!, place.transform);
            }

        var marks = SceneObject.Copy(Bundle.Open("prefabs_basecamp")!.Load<Template>("Places")!).transform;
        foreach (var pot in marks.FindChild("Pots")!.children)
            stage.Thing("pot", pot.position.X, pot.position.Z, 200, 1.3f);

        var guests = Bundle.Open("resident")!.Load<MiscData>("MiscData")!.m_visitGlimblePosition;
        int[] numbers = [1, 4, 7, 25, 2, 44, 13, 47, 15, 11, 133, 28];
        var next = 0;
        foreach (var point in guests.cooking.cookingGroups.SelectMany(group => group.points).Concat(guests.time.points).Concat(guests.dlc.points))
            Guest(point.position, Angle(point.rotation));
        foreach (var area in marks.FindChild("GroupActions")!.children)
            foreach (var place in area.children)
                Guest(place.position, 150 + next * 47 % 60);

        void Guest(Vector3 position, float turn) => stage.Creature(numbers[next++ % numbers.Length], position.X, position.Z, turn, "IDLE", next * .13f, next % 3 == 2);
        static float Angle(Quaternion turn) => Vector3.Transform(Vector3.UnitZ, turn) is var front ? MathF.Atan2(front.X, front.Z) * 180 / MathF.PI : 0;
    }

    private static void Evening()
    {
        var light = new SceneObject("Light").Add<Scenery>();
        (light.sunDirection, light.sun, light.sky, light.ground) = (new(-.75f, .62f, -.35f), new(1.38f, .96f, .64f), new(.50f, .52f, .80f), new(.44f, .34f, .38f));
        (light.haze, light.hazeBegins, light.hazeGrows) = (new(.52f, .66f, .80f), 100, .003f);
        var fire = new SceneObject("Fire").Add<Lamp>();
        fire.transform.position = new(0, 3, -1);
        (fire.color, fire.reach) = (new(1.5f, .72f, .26f), 14);
    }
}
