namespace Content.Tests;

public sealed class SpeciesTests
{
    private const string ROW = "1,Tassleep,,biped,red,Clover Coast,helper,common";

    [Theory] // Each line names all that nothing else knows.
    [InlineData(ROW + "\n2,Newling,,biped,red,Clover Coast,helper,common", "species.csv(3,1): error Species: The code knows no species 2 called Newling.")]
    [InlineData(ROW + "\n3,Almoink,,biped,red,Clover Coast,helper,common", "species.csv(3,1): error Species: Almoink is number 3 in the place of 2.")]
    [InlineData("1,Tassleep,Duvorm,biped,red,Clover Coast,helper,common", "Tassleep grows into 'Duvorm'")]
    [InlineData("1,Tassleep,,bipet,rid,Clover Cost,helpr,comon", "'bipet' is no body_plan", "'rid' is no colour_group", "'Clover Cost' is no home", "'helpr' is no role", "'comon' is no rarity")]
    public void UnknownNamesAreToldAtTheirLine(string rows, params string[] expected)
    {
        using var content = new ContentFolder(
            ("datas_glimble/creatures.yaml", "creatures: species.csv\nhomes: [{ names: [Clover Coast] }]\nroles: [{ name: helper }]\nrarities: [{ name: common }]"),
            ("datas_glimble/species.csv", "number,name,evolves_into,body_plan,colour_group,home,role,rarity\n" + rows),
            ("sounds_common/voices.csv", "build\nbiped"));
        var errors = content.Compile().Order().ToList();
        Assert.Equal(expected.Length, errors.Count);
        Assert.All(expected, one => Assert.Contains(errors, error => error.Contains(one)));
    }
}
