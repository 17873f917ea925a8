namespace Kelvo.Save;

/// <summary>
/// Keeps the save in memory and in files. An operation adds what goes wrong to the result it is given. One that is started
/// goes on over the next frames until it reports that it has finished; only one of each kind may run.
/// </summary>
public interface ISaveControl
{
    /// <summary>Sets aside the room for a first save.</summary>
    void Create(Result result);

    void Mount(Result result, string mountName);
    void Unmount();
    bool IsSaveDataExists();

    void StartFormat(Result result);
    bool IsFormatFinished();
    void Format(Result result);

    /// <summary>Writes the save beside the one that counts. It counts after <see cref="Commit"/>.</summary>
    void StartSave(Result result);

    bool IsSaveFinished();
    void Save(Result result);
    void Commit(Result result);
    void StartCommit(Result result);
    bool IsCommitFinished();

    void StartLoad(Result result);
    bool IsLoadFinished();
    void Load(Result result);

    /// <summary>Loads the newest copy that is whole, and puts it in the place of the damaged save.</summary>
    bool Recovery(Result result);

    SerializeData serializeData { get; }
}
