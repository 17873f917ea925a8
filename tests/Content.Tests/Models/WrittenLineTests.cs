namespace Content.Tests.Models;

using Content.Effects;
using Content.Models;

public sealed class WrittenLineTests
{
    /// <summary>Passed over, a misspelt word would show only in how something looks or moves.</summary>
    [Theory]
    [InlineData("creature 1 pip bipet .8", "Biped")]
    [InlineData("toy pip prop 1 fot=.3", "foot=")]
    [InlineData("toy pip prop 1\nface mouth=rund", "Round")]
    [InlineData("toy pip prop 1\ntempo sped=2", "speed=")]
    [InlineData("land pond 50 50 chp", "chip")]
    [InlineData("land pond 50 50\ngrwo reed 4 0 0 9", "grow")]
    [InlineData("land pond 50 50\ngrow reed 0 0 0 9 aflot", "afloat")]
    [InlineData("motion FALL 1 lop", "loop")]
    [InlineData("motion FALL 1\nfor bipet: turn hip 3", "Biped")]
    [InlineData("motion FALL 1\neyes hapy", "Happy")]
    [InlineData("effect E_X 1 lop", "loop")]
    [InlineData("effect E_X 1 sound=Play_SE_SYS_DECIED", "Play_SE_SYS_DECIDE")]
    public void MisspeltWordIsToldWithItsLineAndTheRightOnes(string text, string right)
    {
        var fault = Assert.Throws<LineException>(() =>
        {
            _ = text.Split(' ')[0] switch
            {
                "land" => LandReader.Read(text, "x", static _ => 0),
                "motion" => MotionScript.Read(text, "x"),
                "effect" => EffectScript.Read(text, "x"),
                _ => (object)ToyReader.Read(text, "x"),
            };
        });
        Assert.Equal(text.Split('\n').Length, fault.line);
        Assert.Contains(right, fault.Message);
    }
}
