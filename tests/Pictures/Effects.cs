namespace Pictures;

/// <summary>Every effect at three moments: families side by side, the others one by one, each beside a creature.</summary>
internal sealed class Effects
{
    private static readonly float[] s_moments = [.15f, .4f, .7f];

    private readonly Stage m_stage = new(new(0, 0, -1), 50, 38);
    private readonly Bundle m_effects = Bundle.Open("fbx_effects")!;
    private readonly EffectDataSet m_table = Bundle.Open("datas_effect")!.Load<EffectDataSet>("EffectDataSet")!;

    /// <summary>A name for each frame that is worth a picture.</summary>
    public IEnumerable<string> Play(string[] wanted)
    {
        Stage.Field("grass1");
        foreach (var family in m_table.m_datas.GroupBy(row => FamilyOf(row.effectType.ToString())))
        {
            if (wanted.Length > 0 && !wanted.Contains(family.Key))
                continue;
            var shown = new List<SceneObject>();
            var isGreat = family.Key.StartsWith("E_SP_") || family.Key.Contains("boss") || family.Key.Contains("evolve");
            m_stage.Look(new(0, 1.5f, family.Count() > 1 ? -2.5f : 0), family.Count() > 1 ? 50 : isGreat ? 40 : 20);
            var rows = family.ToList();
            var columns = Math.Min(rows.Count, 6);
            foreach (var (index, row) in rows.Index())
            {
                var place = new Vector3((columns == 1 ? 0 : index % columns - 2.5f) * 7.6f, 0, (1 - index / columns) * 9f);
                if (columns == 1)
                    place = isGreat ? new(-5, 0, 0) : default;
                // What flies has left its sender behind.
                var isFlying = family.Key is "E_BR_" or "E_BB_";
                if (!isFlying)
                    shown.Add(m_stage.Creature(4, place.X, place.Z, 90));
                var name = row.actionType == ActionType.Loop ? row.exPath1 : row.effectPath;
                var isHigh = family.Key is not ("E_BG_" or "E_BGB_") && columns > 1;
                shown.Add(SceneObject.Copy(m_effects.Load<Template>(name)!.prototype, place + (family.Key == "E_SC_bikkuri" ? new Vector3(0, 4, 0) : isHigh ? new Vector3(family.Key is "E_BS_" or "E_BM_" ? 1.5f : 0, 1.5f, 0) : default), Rotations.Euler(0, 90, 0)));
            }
            foreach (var (number, moment) in s_moments.Index())
            {
                foreach (var effect in shown.Where(one => one.FindInChildren<ModelRenderer>()?.geometry?.faces.Length == 0))
                {
                    effect.Get<Animator>().speed = 0;
                    effect.Get<Animator>().Play(Crc32.Of("Start"), 0, moment);
                }
                yield return "";
                yield return $"{family.Key}-{number}";
            }
            shown.ForEach(EngineObject.Destroy);
            yield return "";
        }
    }

    /// <summary>As many as a fight ever shows, all over it.</summary>
    public static void ShowAtOnce()
    {
        var bundle = Bundle.Open("fbx_effects")!;
        string[] names = ["E_BD_Ember", "E_BR_Rain", "E_BD_Leaf", "E_BS_Wool", "E_BCB_Spice", "E_BR_Dusk", "E_BD_S_Tide", "E_BG_Petal", "E_BD_Brass", "E_BC_Frost", "E_EF_damage00", "E_BM_Zest"];
        for (var i = 0; i < 36; i++)
        {
            var effect = SceneObject.Copy(bundle.Load<Template>(names[i % names.Length])!.prototype, new Vector3(-17 + i % 7 * 5.6f, 1.5f, -9 + i / 7 * 4.2f), Rotations.Euler(0, i * 50, 0));
            effect.Get<Animator>().speed = 0;
            effect.Get<Animator>().Play(Crc32.Of("Start"), 0, .35f + i % 3 * .1f);
        }
    }

    private static string FamilyOf(string type) => type.StartsWith("E_B") && type != "E_BD_Critical" ? type[..(type.LastIndexOf('_') + 1)] : type;
}
