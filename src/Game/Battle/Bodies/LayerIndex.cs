namespace Kelvo;

/// <summary>What lies on which layer of a battle, and which layers meet.</summary>
public static class LayerIndex
{
    public const int Self = 9;
    public const int Enemy = 10;
    public const int BreakableObstacle = 11;
    public const int Eye = 12;

    /// <summary>Hit objects of the player's team.</summary>
    public const int SelfWeapon = 13;

    /// <summary>Hit objects of the enemies.</summary>
    public const int EnemyWeapon = 14;

    public const int Terrain = 15;
    public const int UnBreakableObstacle = 16;
    public const int Drop = 17;
    public const int Bag = 18;
    public const int Ball = 19;
    public const int Wall = 20;
    public const int Hole = 21;

    /// <summary>Hit objects that run under the ground: holes stop them, too.</summary>
    public const int SelfWeaponUnder = 22;
    public const int EnemyWeaponUnder = 23;

    /// <summary>Has these layers report their contacts. Once, before a battle's first object appears.</summary>
    public static void ConnectLayers()
    {
        // Eyes see bodies only: a decoy lies among the hit objects, and its own team would take it for a target.
        Connect(Eye, Self, Enemy);
        // Each side's hit objects meet those of the other side for the sake of its decoys.
        Connect(SelfWeapon, Self, Enemy, BreakableObstacle, Wall, EnemyWeapon, EnemyWeaponUnder);
        Connect(SelfWeaponUnder, Self, Enemy, BreakableObstacle, Wall, Hole, EnemyWeapon, EnemyWeaponUnder);
        Connect(EnemyWeapon, Self, Enemy, BreakableObstacle, Wall);
        Connect(EnemyWeaponUnder, Self, Enemy, BreakableObstacle, Wall, Hole);
        Connect(Ball, Terrain, Wall);

        static void Connect(int layer, params ReadOnlySpan<int> others)
        {
            foreach (var other in others)
                Physics.SetMeets(layer, other);
        }
    }
}
