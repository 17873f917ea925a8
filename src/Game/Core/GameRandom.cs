namespace Kelvo;

/// <summary>
/// Brackets draws that must come out the same each time: they start from a stored seed, and the generator goes on afterwards as
/// if they had not happened. Brackets cannot be nested.
/// </summary>
public static class GameRandom
{
    private sealed class Kept
    {
        public Rng.State state;
    }

    public static void InitSeed(int seed)
    {
        Session.Get<Kept>().state = Rng.state;
        Rng.Seed(seed);
    }

    public static void ReturnState() => Rng.state = Session.Get<Kept>().state;

    /// <summary>Without max itself.</summary>
    public static int Range(int min, int max) => Rng.Range(min, max);

    /// <summary>Both ends included.</summary>
    public static float Range(float min, float max) => Rng.Range(min, max);
}
