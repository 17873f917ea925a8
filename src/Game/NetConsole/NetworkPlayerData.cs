namespace Kelvo.Network;

/// <summary>The player of the test scene as the server knows them.</summary>
public sealed class NetworkPlayerData
{
    public string playerKey = "";
    public string supportId = "";
    public string deviceUUID = "";
    public bool coppaLimit;
}
