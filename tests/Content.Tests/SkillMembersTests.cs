namespace Content.Tests;

/// <summary>A row in the table of skills is all that code needs to know about a new skill.</summary>
public sealed class SkillMembersTests
{
    private const string IDS = """
        enum SkillID
        {
            // What a hand, or a paw, does.
            Pat, Tickle,

            /// <summary>The number of skills.</summary>
            Max,

            /// <summary>The first of all.</summary>
            First = Pat,
        }
        """;

    [Fact]
    public void EnumsFollowTheTable()
    {
        var root = Directory.CreateTempSubdirectory("skills").FullName;
        string PathOf(string file) => Path.Combine(root, file);
        void Write(string file, string text)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(PathOf(file))!);
            File.WriteAllText(PathOf(file), text);
        }
        try
        {
            // One ordinary attack for each element and distance comes before all that have a sound of their own.
            var ordinary = Enumerable.Range(2, 34).Select(id => $"{id},Nudge {id},Leaf\n");
            Write("content/datas_skill/skills.csv", $"id,name,element\n0,Stroke,Leaf\n1,Tickle,Leaf\n{string.Concat(ordinary)}36,Hay Fever,Leaf\n37,Baker's Whole-Oven,Grain\n");
            Write("content/bytes_skills/grain.yaml", "skills:\n  Baker's Whole-Oven:\n    main: { hit: { effectID_Start: E_SP_@, soundEventID: Play_ESP_*_@ } }\n");
            Write("content/fbx_effects/skills.effects", "effect E_SP_Old 1\neffect E_SP_BakersWholeOven 1 dye=Grain\n");
            Write("game/Core/Ids/SkillID.cs", IDS);
            Write("game/Core/Sound/EventID.cs", "enum EventID\n{\n    Play_SP_Leaf_Gone = 5,\n    Play_SP_Leaf_HayFever = 7,\n}\n");
            Write("game/Core/Effects/Types.cs", "enum Types\n{\n    E_SP_Old = 3,\n    E_touch = 9,\n}\n");

            new SkillMembers(PathOf("content"), PathOf("game")).Update();

            var ids = File.ReadAllText(PathOf("game/Core/Ids/SkillID.cs"));
            Assert.Contains("    Stroke, Tickle,\n    Nudge2,\n", ids);
            Assert.Contains("    HayFever,\n    BakersWholeOven,\n\n    /// <summary>The number of skills.</summary>\n    Max,\n\n    /// <summary>The first of all.</summary>\n    First = Stroke,\n", ids);
            Assert.Equal("enum EventID\n{\n    Play_SP_Leaf_HayFever = 7,\n    Play_ESP_Grain_BakersWholeOven = 3464384590,\n}\n", File.ReadAllText(PathOf("game/Core/Sound/EventID.cs")));
            Assert.Equal("enum Types\n{\n    E_SP_Old = 3,\n    E_SP_BakersWholeOven = 10,\n    E_touch = 9,\n}\n", File.ReadAllText(PathOf("game/Core/Effects/Types.cs")));

            // Who has only tried a skill takes its row away again.
            Write("content/datas_skill/skills.csv", $"id,name,element\n0,Stroke,Leaf\n1,Tickle,Leaf\n{string.Concat(ordinary)}36,Hay Fever,Leaf\n");
            new SkillMembers(PathOf("content"), PathOf("game")).Update();
            Assert.Contains("    HayFever,\n\n    /// <summary>The number of skills.</summary>\n    Max,\n", File.ReadAllText(PathOf("game/Core/Ids/SkillID.cs")));
        }
        finally
        {
            Directory.Delete(root, true);
        }
    }
}
