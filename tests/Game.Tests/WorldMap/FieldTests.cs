namespace Kelvo.Stage;

using System.Numerics;
using Engine;
using Kelvo.Battle.Field;
using Xunit;

/// <summary>The battle fields that are really played on.</summary>
public class FieldTests
{
    [Theory]
    [InlineData("grass1")]
    [InlineData("forest1")]
    [InlineData("water1")]
    [InlineData("mountain1")]
    [InlineData("cave1")]
    [InlineData("grass2")]
    [InlineData("forest2")]
    [InlineData("water2")]
    [InlineData("mountain2")]
    [InlineData("cave2")]
    [InlineData("special1")]
    [InlineData("tutorial1")]
    public void EveryEnemyCanBeReached(string dungeon)
    {
        GameLoop.Reset();
        var map = Bundle.Open($"mapdata_{dungeon}")!.Load<MapData>($"MapData_{dungeon}_000")!;
        map.CreateMapChips();
        var path = new NavigationPath();
        foreach (var chip in map.createdMapChips)
            for (var type = EnemySpawnPoint.Type.Primary; type <= EnemySpawnPoint.Type.Quarternary; type++)
            {
                var place = chip.enemySpawnObjectList!.GetSpawnPoint(0, type).transform.position;
                Navigation.FindPath(map.createdMapChips[4].transform.position, place, path);
                Assert.True(path.status == NavigationPathStatus.Complete,
                    $"Nobody gets to the {type} group of {chip.name} at {place:0}.");
            }
    }
}
