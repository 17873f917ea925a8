namespace Pictures;

internal static class Places
{
    public static void Show(string name)
    {
        if (!Lands.TryShow(name))
            Battle(name);
    }

    private static void Battle(string dungeon)
    {
        var stage = new Stage(new(0, 0, 0), 48, 38);
        int[] numbers = [1, 7, 4, 25, 2, 44, 13, 47, 4, 7, 13, 1];
        for (var i = 0; i < numbers.Length; i++)
            stage.Creature(numbers[i], -14 + i % 4 * 8.5f, -7 + i / 4 * 6.5f, i % 2 == 0 ? 60 : -60, i % 3 == 0 ? "ATTACKLOOP" : i % 3 == 1 ? "IDLE" : "MOVE", i * .13f, i >= 8);
        var isBusy = dungeon.EndsWith("-busy");
        Stage.Field(isBusy ? dungeon[..^5] : dungeon);
        if (isBusy)
            Effects.ShowAtOnce();
    }

    public static RenderTexture[] Menu()
    {
        int[] numbers = [1, 133, 44];
        var bodies = Bundle.Open("datas_glimble")!.Load<GlimbleInFrameDataSet>("GlimbleInFrameDataSet")!;
        return [.. numbers.Select((number, i) =>
        {
            var creature = SceneObject.Copy(Bundle.Open("fbx_monsters")!.Load<Template>($"GX{number}")!);
            foreach (var part in creature.FindAll<ModelRenderer>())
                part.sceneObject.layer = 24 + i;
            var eye = new SceneObject("Camera").Add<EngineCamera>();
            eye.cullingMask = 1 << 24 + i;
            eye.targetTexture = new RenderTexture(420, 420);
            eye.transform.SetPose(bodies.m_datas[number].m_cameraPosition, bodies.m_datas[number].m_cameraRotation);
            return eye.targetTexture;
        })];
    }
}
