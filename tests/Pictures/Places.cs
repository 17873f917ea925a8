namespace Pictures;

internal static class Places
{
    public static void Battle()
    {
        var stage = new Stage(new(0, 0, 0), 48, 38);
        int[] numbers = [1, 7, 4, 25, 2, 44, 13, 47, 4, 7, 13, 1];
        for (var i = 0; i < numbers.Length; i++)
            stage.Creature(numbers[i], -14 + i % 4 * 8.5f, -7 + i / 4 * 6.5f, i % 2 == 0 ? 60 : -60, i % 3 == 0 ? "ATTACKLOOP" : i % 3 == 1 ? "IDLE" : "MOVE", i * .13f, i >= 8);
        for (var chip = 0; chip < 9; chip++)
            stage.Land("meadow-1", (chip % 3 - 1) * 50, (1 - chip / 3) * 50, chip * 90);
    }
}
