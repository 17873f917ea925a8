namespace Server;

/// <summary>What a game needs to know to speak with a server, and to know it again.</summary>
/// <param name="address">Stands before the paths of all calls.</param>
/// <param name="modulus">Of the RSA key that signs the server's first reply.</param>
/// <param name="certificate">SHA-256 of a certificate that the server made itself, in hexadecimal digits; "" for the usual check.</param>
public sealed record ServerCard(string address, byte[] modulus, byte[] exponent, byte[] hashKey, string certificate);
