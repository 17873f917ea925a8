namespace Kelvo.Tests.Play;

/// <summary>So that any game can go on from what another has kept.</summary>
internal sealed class SharedKey : IKeyStore
{
    /// <summary>The file that holds the game.</summary>
    public const string SAVE = "user";

    public string GetKey(string alias) => "one-key-for-all-";
    public void RemoveKey(string alias) { }
}
