namespace Kelvo.Network;

/// <summary>What the server calls the machines that it knows.</summary>
public enum EDeviceType { UNKNOWN, IOS, ANDROID }
