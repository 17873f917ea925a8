namespace Kelvo.Save;

/// <summary>One of the records that the save root holds.</summary>
public interface ISaveDataCore
{
    /// <summary>The state of a new game.</summary>
    void Format();

    /// <summary>Adapts a record that an older format version has written.</summary>
    void ChangeVersion(int version);
}
