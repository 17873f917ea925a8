namespace Engine;

/// <summary>
/// A table that comes out of a bundle. Its public fields are filled by name from content files; a row is a plain class,
/// record or struct with public fields of its own.
/// </summary>
public abstract class DataAsset : Asset;
