namespace Kelvo.Battle.AI;

/// <summary>What enemies keep in mind on the blackboard, as numbers.</summary>
public static class EnemyAIConstants
{
    public const float True = 1;
    public const float False = -1;

    /// <summary>The groups that came with its own still stand.</summary>
    public const string UserDataKey_IsFriendAlive = "IsFriendAlive";

    /// <summary>It has made up its mind to use its ordinary attack.</summary>
    public const string UserDataKey_IsNormalAttack = "IsNormalAttack";

    /// <summary>It has shown its first threat.</summary>
    public const string UserDataKey_IsIkaku = "IsIkaku";

    /// <summary>It has strayed and has to go back.</summary>
    public const string UserDataKey_IsLeave = "IsLeave";

    /// <summary>Squared.</summary>
    public const string UserDataKey_LeaveDistance = "LeaveDistance";

    public const string UserDataKey_SpawnPointX = "SpawnPointX";
    public const string UserDataKey_SpawnPointZ = "SpawnPointZ";

    /// <summary>It may walk up to its target.</summary>
    public const string UserDataKey_IsMove = "IsMove";
}
