namespace Pictures;

internal static class Places
{
    public static void Battle()
    {
        var stage = new Stage(new(0, 0, 0), 48, 38);
        int[] numbers = [1, 7, 4, 25, 2, 44, 13, 47, 4, 7, 13, 1];
        for (var i = 0; i < numbers.Length; i++)
            stage.Creature(numbers[i], -14 + i % 4 * 8.5f, -7 + i / 4 * 6.5f, i % 2 == 0 ? 60 : -60, i % 3 == 0 ? "ATTACKLOOP" : i % 3 == 1 ? "IDLE" : "MOVE", i * .13f, i >= 8);
        stage.Thing("tree", -14, 11);
        stage.Thing("tree", 12, 13, 50);
        stage.Thing("rock1", 4, 12);
        stage.Thing("tent", 0, 18);
    }
}
