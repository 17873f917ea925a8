namespace Kelvo;

/// <summary>What the bodies of a battle and the players of a story are: components whose place is asked for in every frame.</summary>
public abstract class KvMonoBehaviour : Component;
