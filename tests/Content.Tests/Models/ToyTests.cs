namespace Content.Tests.Models;

using System.Numerics;
using Content.Models;

public sealed class ToyTests
{
    private const string HEAD = "creature 1 pip biped 1 1\ncol skin F0F0F0\ncol dark 202020\nbone hip 0 .3 0\n";

    [Theory]
    [InlineData("ball tail skin 0 0 0 .3", "'tail'")]
    [InlineData("ball hip gold 0 0 0 .3", "'gold'")]
    [InlineData("blob hip skin 0 0 0 .3", "'blob'")]
    [InlineData("paint dark tartan .1 .02", "'tartan'")]
    [InlineData("ball hip skin 0 0 0 .3 kk=.1", "'kk='")]
    public void FaultIsNamedWithItsLine(string line, string expected)
    {
        var fault = Assert.Throws<LineException>(() => ToyReader.Read(HEAD + line, "pip.toy"));
        Assert.Equal(("pip.toy", 5), (fault.file, fault.line));
        Assert.Contains(expected, fault.Message);
    }

    [Fact]
    public void EyeBesideTheBodyIsAFault()
    {
        var toy = Read("ball hip skin 0 .3 0 .2\neye* .5 .3 .05 .05");
        Assert.Equal(6, Assert.Throws<LineException>(() => Mesher.Build(toy)).line);
    }

    /// <summary>Grown together, they could be neither simplified nor lit.</summary>
    [Fact]
    public void BodiesThatNearlyTouchStayApart()
    {
        var toy = Read("cell .02\nball hip skin 0 .3 0 .25 k=0\ntorus hip dark 0 .3 0 .27 .02 k=0\nball hip skin 0 .81 0 .25 k=0");
        Mesher.Build(toy);
        var corners = toy.skin.indices;
        var edges = Enumerable.Range(0, corners.Length).CountBy(i => (corners[i], corners[i % 3 == 2 ? i - 2 : i + 1])).ToDictionary();
        Assert.All(edges, edge => Assert.Equal((1, 1), (edge.Value, edges.GetValueOrDefault((edge.Key.Item2, edge.Key.Item1)))));
        Assert.InRange(toy.levels[^1].triangles, 60, 200);
    }

    /// <summary>A brim that is sunk into a head: where they meet, one missing triangle lets one see through the forehead.</summary>
    [Fact]
    public void NoLevelHasAHole()
    {
        var toy = Read("cell .013\nball hip skin 0 .555 0 .335 .275 .30\nball hip dark 0 .70 -.03 .31 .21 .28 k=.012\ntorus hip dark 0 .695 -.01 .305 .050 rot=-10,0,0 k=.012");
        Mesher.Build(toy);
        foreach (var level in toy.levels.Prepend(toy.skin))
        {
            var edges = Enumerable.Range(0, level.indices.Length).Select(i => (level.indices[i], level.indices[i % 3 == 2 ? i - 2 : i + 1])).ToHashSet();
            Assert.All(edges, edge => Assert.Contains((edge.Item2, edge.Item1), edges));
        }
    }

    [Theory]
    [InlineData("turn hip 0 0 90*t")]
    [InlineData("turn hip 0 0 90*t\nmove hip 0 -5*t 0")]
    [InlineData("stretch hip 1 1-.5*t 1")]
    public void GroundedMovementEndsOnTheGround(string movement)
    {
        var toy = Read("ball hip skin 0 .30 0 .15\nbone head 0 .8 0 <hip\nball head skin 0 .8 0 .2\nbone leg* .1 .2 0 <hip\ntube leg* skin .1 .2 0 .05 .1 .05 0 .05");
        Mesher.Build(toy);
        var script = MotionScript.Read($"motion FALL 1\n{movement}\nground", "test.motions")[0];
        var pose = new Engine.ModelPose([.. toy.bones.Select(bone => new Engine.ModelBone(bone.name, bone.parent, bone.position))]);
        new MotionBaker(toy).Bake(script).Apply(pose, 1);
        pose.Solve();
        Assert.InRange(toy.skin.vertices.Min(vertex => Place(vertex, pose).Y), -.03f, .03f);
    }

    private static Toy Read(string lines) => ToyReader.Read(HEAD + lines, "pip.toy")[0];

    private static Vector3 Place(in Vertex vertex, Engine.ModelPose pose)
    {
        var sum = Vector3.Zero;
        for (var i = 0; i < 4; i++)
        {
            var (bone, weight) = ((int)(vertex.bones >> i * 8 & 255), (vertex.weights >> i * 8 & 255) / 255f);
            var point = new Vector4(vertex.position, 1);
            sum += weight * new Vector3(Vector4.Dot(pose.rows[bone * 3], point), Vector4.Dot(pose.rows[bone * 3 + 1], point), Vector4.Dot(pose.rows[bone * 3 + 2], point));
        }
        return sum;
    }
}
