namespace Pictures;

/// <summary>A place put together in code, with a camera as the game has it.</summary>
internal sealed class Stage
{
    private readonly Bundle m_creatures = Bundle.Open("fbx_monsters")!, m_things = Bundle.Open("models")!;

    public readonly EngineCamera camera;

    public Stage(Vector3 target, float distance, float pitch, float angle = 28)
    {
        var eye = new SceneObject("MainCamera") { tag = "MainCamera" };
        camera = eye.Add<EngineCamera>();
        camera.fieldOfView = angle;
        eye.transform.rotation = Rotations.Euler(pitch, 0, 0);
        Look(target, distance);
    }

    public void Look(Vector3 target, float distance) => camera.transform.position = target - camera.transform.forward * distance;

    public SceneObject Creature(int number, float x, float z, float turn, string state = "IDLE", float part = 0, bool isRare = false)
    {
        var creature = Copy(m_creatures, $"GX{number}{(isRare ? "_R" : "")}", x, z, turn);
        var shadow = new SceneObject("shadow", creature.transform).Add<ModelRenderer>();
        shadow.surface = ModelSurface.Shadow;
        shadow.transform.localScale = new(2.6f);
        creature.Get<Animator>().Play(Crc32.Of(state), 0, part);
        return creature;
    }

    public SceneObject Thing(string name, float x, float z, float turn = 0, float scale = 1)
    {
        var thing = Copy(m_things, name, x, z, turn);
        thing.transform.localScale = new(scale);
        thing.Get<ModelRenderer>().isStatic = true;
        return thing;
    }

    /// <summary>A battle field of a dungeon, as the game puts it together.</summary>
    public static void Field(string dungeon)
    {
        var map = Bundle.Open($"mapdata_{dungeon}")!.Load<MapData>($"MapData_{dungeon}_000")!;
        _ = new SceneObject("Blackboard").Add<Kelvo.Battle.AI.Blackboard>(); // knows what can be hit
        map.CreateMapChips();
        map.CreateMapOuts();
        foreach (var chip in map.createdMapChips)
            chip.breakableObjectList?.Create();
        var look = Bundle.Open("datas_battle")!.Load<BattleRenderSettingSet>("BattleRenderSettingSet")!.GetSettingData(Enum.Parse<DungeonID>(dungeon), -1, -1);
        look.Shade(Scenery.current);
        look.CreateScreenEffect();
    }

    private static SceneObject Copy(Bundle bundle, string name, float x, float z, float turn) =>
        SceneObject.Copy(bundle.Load<Template>(name)?.prototype ?? throw new InvalidOperationException($"{bundle.name} has no '{name}'."), new Vector3(x, 0, z), Rotations.Euler(0, turn, 0));
}
