namespace Content.Tests;

using Content.Skills;
using Engine;
using Kelvo.Battle.Skill;
using Kelvo.Battle.Skill.Command;
using Kelvo.Save;

public sealed class SkillTests
{
    private const string PATTERNS = """
        patterns:
          throw:
            attackAnimeType: Loop
            main:
              ball: !Onetime { at: 0.2, for: 0.5, size: 1, effectID_Loop: E_BR_*, damagePercent: 2, causes: { push: !Knockback { distance: 3 } } }
              fly: !Move { of: ball, at: 0.2, for: 0.5, distance: 9 }
          gentle_throw:
            like: throw
            main: { ball: { damagePercent: 0.5, causes: ~ } }
        """;

    [Fact]
    public void SkillSaysOnlyWhatItChanges()
    {
        using var content = Write("gentle_throw", """
            main:
                  ball: { size: [1, 2, 3] }
                  second: { like: ball, at: 0.3, damagePercent: 1 }
            """);
        var bytes = content.Load<TextAsset>("bytes_skills", "Skill_SoftSwat")!.bytes;
        var offset = 0;
        SkillDataParser.ParseSkillDataHeader(out var header, bytes, ref offset);
        Assert.Equal(AttackAnimeType.Loop, header.attackAnimeType);

        SkillDataParser.ParseCommandNum(out _, out _, bytes, ref offset); // nothing in the start
        SkillDataParser.ParseCommandNum(out var commandNum, out var effectNum, bytes, ref offset);
        Assert.Equal((3, 0), (commandNum, effectNum));
        var (ballHeader, ball) = ReadHit(bytes, ref offset);
        Assert.Equal((0.2f, 0.5f, Kelvo.Effect.Types.E_BR_Wool), (ballHeader.startSecond, ball.damagePercent, ball.effectID_Loop));
        Assert.Equal(3, Assert.IsType<BoxColliderVolume>(ball.colliderVolume).sizeZ);

        SkillDataParser.ParseSkillCommandDataHeader(out var fly, bytes, ref offset);
        Assert.Equal(ballHeader.linkID, fly.linkID);
        offset += 4 + BitConverter.ToInt32(bytes, offset);

        var (secondHeader, second) = ReadHit(bytes, ref offset);
        Assert.Equal((0.3f, 1f, Kelvo.Effect.Types.E_BR_Wool), (secondHeader.startSecond, second.damagePercent, second.effectID_Loop));
        Assert.NotEqual(ballHeader.linkID, secondHeader.linkID);
    }

    [Theory]
    [InlineData("main: { fly: { of: bal } }", "error UnknownLink")]
    [InlineData("main: { fly: { at: 0.1 } }", "error TooEarly")]
    [InlineData("main: { ball: { speed: 3 } }", "error UnknownField")]
    [InlineData("main: { hop: !Jump { } }", "error UnknownCommand")]
    [InlineData("main: { fly: { distance: 1 } }", "error OutOfReach")]
    [InlineData("main: { ball: { createOffsetDistance: 6 } }", "error TooFar")]
    [InlineData("main: { cheer: !ConditionSelf { } }", "error NoState")]
    [InlineData("main: { duck: !Decoy { size: [1, 1, 1] } }", "error SecondDecoy")]
    [InlineData("main: { ball: { sizeExtendType: Depth, size: 1 } }", "")] // a ball always grows as balls do
    public void WhatCannotWorkIsNamed(string text, string error)
    {
        using var content = Write("throw", text);
        var errors = content.Compile();
        if (error == "")
            Assert.Empty(errors);
        else
            Assert.Contains(error, Assert.Single(errors));
    }

    [Fact]
    public void TextWithoutALineIsNamed()
    {
        using var content = Write("throw", "~");
        content.Write("bytes_skills/more.yaml", "skills: { Soft Swap: { main: ~ } }");
        Assert.StartsWith("bytes_skills/more.yaml(1,11): error UnknownSkill", Assert.Single(content.Compile()));
    }

    [Theory]
    [InlineData(SkillID.SoftSwat, false)] // an ordinary attack
    [InlineData(SkillID.FullBloom, true)]
    [InlineData(SkillID.SlideBack, false)] // everybody's
    [InlineData(SkillID.Max, true)] // the next new one
    public void SkillsThatCreaturesLearnTakeStonesForLessRest(SkillID skill, bool expected) =>
        Assert.Equal(expected, new SkillSummary(new() { id = (int)skill }, new(), []).CreateResource().isEnablePotential_Charge);

    private static ContentFolder Write(string pattern, string text) => new(
        ("datas_skill/skills.csv", $"id,name,element,like,reach,power,rest,icon\n0,Soft Swat,Wool,{pattern},8,1,1,cat"),
        ("bytes_skills/patterns.yaml", PATTERNS),
        ("bytes_skills/wool.yaml", $"skills:\n  Soft Swat:\n    {text}"))
    {
        derived = [new SkillTables()],
    };

    private static (SkillCommandDataHeader header, SkillCommandData_CreateSkillObject_Onetime data) ReadHit(byte[] bytes, ref int offset)
    {
        SkillDataParser.ParseSkillCommandDataHeader(out var header, bytes, ref offset);
        var data = Serializer.Deserialize<SkillCommandData_CreateSkillObject_Onetime>(bytes, offset + 4)!;
        offset += 4 + BitConverter.ToInt32(bytes, offset);
        return (header, data);
    }
}
