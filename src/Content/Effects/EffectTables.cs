namespace Content.Effects;

using Engine;
using Kelvo.Effect;
using Kelvo.Sound;

/// <summary>The table of all effects, and the colours that they wear.</summary>
public sealed class EffectTables : DerivedContent
{
    private const string BUNDLE = "fbx_effects";

    public override void Build(ContentBuild build)
    {
        var files = build.Files(BUNDLE, "*.effects");
        if (files.Count == 0)
            return;
        build.DependOn(typeof(Types));
        build.DependOn(typeof(EventID));
        var dyes = build.Rows<EffectDye>(EffectDye.FILE);
        foreach (var dye in dyes)
            build.AddTable(BUNDLE, $"dye.{dye.name}", dye.ToLook());
        var rows = from file in files
                   from script in EffectScript.Read(build.Text(file), file)
                   where !script.isWeather
                   from member in script.MembersAmong(dyes)
                   select build.Mark(Row(script, member.name), new(file, script.line));
        build.AddTable("datas_effect", "EffectDataSet", new EffectDataSet { m_datas = [.. rows.OrderBy(row => row.effectType)] });
    }

    private static EffectData Row(EffectScript script, string name)
    {
        var row = new EffectData { m_effectType = Enum.Parse<Types>(name), m_effectPath = name, m_soundEventID = script.sound };
        if (script.hasPhases)
            (row.m_actionType, row.m_effectPath, row.m_exPath1, row.m_exPath2) = (ActionType.Loop, name + ".begin", name, name + ".end");
        return row;
    }
}
