namespace Kelvo.Save;

/// <summary>
/// Keeps the save in memory and in files. An operation adds what goes wrong to the result it is given. One that is started
/// goes on over the next frames until it reports that it has finished; only one of each kind may run.
/// </summary>
public interface ISaveControl
{
    /// <summary>Sets aside the room for a first save.</summary>
    void Create(SaveResult result);

    void Mount(SaveResult result, string mountName);
    void Unmount();
    bool IsSaveDataExists();

    void StartFormat(SaveResult result);
    bool IsFormatFinished();
    void Format(SaveResult result);

    /// <summary>Writes the save beside the one that counts. It counts after <see cref="Commit"/>.</summary>
    void StartSave(SaveResult result);

    bool IsSaveFinished();
    void Save(SaveResult result);
    void Commit(SaveResult result);
    void StartCommit(SaveResult result);
    bool IsCommitFinished();

    void StartLoad(SaveResult result);
    bool IsLoadFinished();
    void Load(SaveResult result);

    /// <summary>Loads the newest copy that is whole, and puts it in the place of the damaged save.</summary>
    bool Recovery(SaveResult result);

    SerializeData serializeData { get; }
}
