/*
 * Turns the lines of the skill table into one binary file per skill and two tables about them. For
 * each line, Build checks id, name and labels, lets SkillText find the text, SkillBuilder make the
 * file and SkillReview judge it, and then takes both table entries from one SkillSummary. Texts
 * that no line asked for are reported after the loop, and the tables are added last, when they are
 * full.
 */
namespace Content.Skills;

using Content.Text;
using Engine;
using Kelvo.Battle.Skill;

/// <summary>
/// The files of all skills, and the tables that say what is in them. Since both come out of the same text, they agree.
/// </summary>
public sealed class SkillTables : DerivedContent
{
    private const string ROWS = "datas_skill/skills.csv";

    /// <summary>What players read about a skill, and how its label begins.</summary>
    private static readonly (string file, string label)[] s_words = [("messages/skillname.csv", "SkillName_"), ("messages/skillinfo.csv", "SkillInfo_")];

    public override void Build(ContentBuild build)
    {
        // A file of words that does not exist is passed over. If no labels are found at all, the
        // check for missing texts below is skipped.
        var labels = s_words.Where(one => build.Exists(one.file)).SelectMany(one => CsvText.Read(build.Text(one.file), one.file).items)
            .Select(line => ((line as FieldsNode)?.Find("label") as TextNode)?.text).ToHashSet();
        var texts = new SkillText(build);
        var resources = new SkillDataResourceSet();
        var depends = new SkillDependDataSet();
        var names = new HashSet<string>();
        foreach (var line in CsvText.Read(build.Text(ROWS), ROWS).items)
        {
            var row = (SkillRow)build.Read(line, typeof(SkillRow));
            // While names are unique, names.Count is the number of lines already read, so the
            // first line must have id 0.
            if (row.id != names.Count)
                build.Error(line.place, "WrongOrder", $"Skill {row.id} stands in the place of {names.Count}. The lines are in the order of their ids, without gaps.");
            if (!names.Add(row.name))
                build.Error(line.place, "Twice", $"There are two skills called '{row.name}'. Rename one of them.");

            if (!Enum.TryParse<SkillID>(row.path, out var id) || (int)id != row.id)
                build.Error(line.place, "WrongName", $"The code knows no skill {row.id} called {row.path}. The build writes it into SkillID.cs, once the ids are in order.");
            // Ids are padded to three digits: skill 7 needs SkillName_007 and SkillInfo_007.
            foreach (var words in s_words.Where(one => labels.Count > 0 && !labels.Contains($"{one.label}{row.id:D3}")))
                build.Error(line.place, "NoText", $"{row.name} needs a text {words.label}{row.id:D3} in {words.file}.");
            // Find has already reported why there is no text; the skill gets neither file nor
            // entries.
            if (texts.Find(row.name, row.like, line.place) is not { } text)
                continue;
            var skill = new SkillBuilder(build, row, text);
            var file = skill.Build();
            // Only a soundly built file is reviewed, but summary and file are made either way.
            if (skill.isSound)
                new SkillReview(build, row, file, line.place).Run();
            var summary = new SkillSummary(row, file, skill.refusedStones);
            resources.datas.Add(summary.CreateResource());
            depends.datas.Add(summary.CreateDepend());
            build.Add<TextAsset>("bytes_skills", resources.datas[^1].skillPath, file.Write(), line.place);
        }
        // Has to wait until names holds every line.
        foreach (var name in texts.skillNames.Except(names))
            build.Error(texts.PlaceOf(name), "UnknownSkill", $"{ROWS} has no skill '{name}'. Correct the name or add the line.");

        build.AddTable("datas_skill", "SkillDataResourcesSet", resources);
        build.AddTable("datas_skill", "SkillDependDataSet", depends);
    }
}
