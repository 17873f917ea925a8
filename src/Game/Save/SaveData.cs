namespace Kelvo.Save;

/// <summary>
/// Through this the rest of the game reaches the save. Fetch a record anew each time: loading replaces them all. Records are
/// stored only when somebody asks for it, and any number of requests makes as few saves as possible.
/// A screen asks with <see cref="StartSave"/> and goes on; who must know that it is on the disk awaits <see cref="SaveCoroutine"/>.
/// <see cref="Save"/> stops the game meanwhile: only its end does that.
/// </summary>
public sealed class SaveData
{
    private readonly SaveResult m_result = new();
    private readonly SaveControl_Android m_control = new();
    private bool m_isSaveRequest;
    private bool m_isSaveRunning; // until it is committed
    private bool m_isCommitting;
    private bool m_isLock;
    private int m_holds;
    private byte[]? m_before; // the records when the hold began
    private bool m_isSaveActive = true;

    /// <param name="owner">Carries out the requests, a step each frame, for as long as it lives.</param>
    public SaveData(Component? owner = null)
    {
        if (owner != null)
            Observable.EveryUpdate().Subscribe(this, static (_, save) => save.Update()).AddTo(owner);
    }

    public CharacterStorage characterStorage => serializeData.characterStorage;
    public BattleData battleData => serializeData.battleData;
    public PotentialStorage potentialStorage => serializeData.potentialStorage;
    public ConfigData configData => serializeData.configData;
    public FlagWork flagWork => serializeData.flagWork;
    public ItemStorage itemStorage => serializeData.itemStorage;
    public VisitCharacter visitCharacter => serializeData.visitCharacter;
    public GlimbleMemory glimbleMemory => serializeData.glimbleMemory;
    public SavedMisc misc => serializeData.misc;
    public PlayerData playerData => serializeData.playerData;
    public SavedTime time => serializeData.time;
    public SavedGoods goods => serializeData.goods;
    public SavedCook cook => serializeData.cook;

    /// <summary>What went wrong in the operation that was started last.</summary>
    public SaveResult result => m_result;

    public bool IsExistSaveRequest() => m_isSaveRequest;
    public bool IsSaveFinished() => m_control.IsSaveFinished() && !m_isSaveRunning;
    public bool IsLoadFinished() => m_control.IsLoadFinished();
    public bool IsFormatFinished() => m_control.IsFormatFinished();

    internal SerializeData serializeData
    {
        get => m_control.serializeData;
        set => m_control.serializeData = value;
    }

    public void Mount()
    {
        Log.Info("Mount Savedata");
        m_result.Clear();
        m_control.Mount(m_result, Constants.MOUNT_NAME);
    }

    public void Unmount()
    {
        Log.Info("Unmount Savedata");
        m_control.Unmount();
    }

    public bool IsSaveDataExists() => m_control.IsSaveDataExists();

    public void Create()
    {
        m_result.Clear();
        m_control.Create(m_result);
    }

    /// <summary>Asks for a save; it happens as soon as it can. Unless forced, not while saves are stopped.</summary>
    public void StartSave(bool isForce)
    {
        if (!m_isSaveActive && !isForce)
            return;
        m_isSaveRequest = true;
        if (!m_isLock && !isHeld && IsSaveFinished())
            KickSave();
    }

    /// <summary>Saves all that has changed up to now, and ends when it is on the disk.</summary>
    public async Flow SaveCoroutine(bool isForce)
    {
        if (!m_isSaveActive && !isForce)
            return;
        Lock();
        try
        {
            // Asked for already, in case this never gets to its own save: the game may end before.
            m_isSaveRequest = true;
            await Step.Until(IsSaveFinished);
            UnLock();
            StartSave(isForce);
            Lock();
            await Step.Until(IsSaveFinished);
        }
        finally
        {
            UnLock();
        }
    }

    /// <summary>Saves at once and stops the game meanwhile.</summary>
    public void Save(bool isForce)
    {
        if (!m_isSaveActive && !isForce || m_isLock || isHeld)
            return;
        Log.Info("Savedata Save");
        m_result.Clear();
        m_control.Save(m_result);
        if (m_result.IsSuccess())
            m_control.Commit(m_result);
    }

    /// <summary>
    /// For the end of the program: stores at once what the next frames would have stored, but nothing that is held. A save that is under
    /// way keeps what it has collected, unless another one has been asked for since.
    /// </summary>
    public void Finish()
    {
        UnLock();
        if (isHeld && TakeBack())
            m_holds = 0;
        if (m_isSaveRequest && !isHeld)
            Save(isForce: true);
        else if (m_isSaveRunning)
            m_control.FinishSave(m_result);
        ClearSaveRequest();
    }

    public void ClearSaveRequest() => m_isSaveRequest = false;

    /// <summary>Holds requests back until <see cref="UnLock"/>.</summary>
    public void Lock() => m_isLock = true;

    public void UnLock() => m_isLock = false;

    internal bool isHeld => m_holds > 0;

    /// <summary>What changes from now on belongs together: until this is disposed none of it is stored, not even at the end of the program.</summary>
    public IDisposable Hold()
    {
        if (!isHeld)
        {
            // What was asked for before has a right to be stored, however long this lasts.
            if (m_isSaveRequest && !m_isLock && IsSaveFinished())
                KickSave();
            m_before = GetBuckupData();
        }
        m_holds++;
        m_control.CollectNow();
        return Disposable.Create(this, static save => save.m_holds--);
    }

    /// <summary>The records are again as they were when the hold began.</summary>
    internal bool TakeBack() => MigrationBackup(0, m_before);

    /// <summary>Lets saves through again that nobody forces.</summary>
    public void SaveRun() => m_isSaveActive = true;

    public void SaveStop() => m_isSaveActive = false;

    public void StartLoad()
    {
        Log.Info("Start Savedata Load");
        m_result.Clear();
        m_control.StartLoad(m_result);
    }

    public async Flow LoadCoroutine()
    {
        StartLoad();
        await Step.Until(IsLoadFinished);
    }

    public void Load()
    {
        Log.Info("Savedata Load");
        m_result.Clear();
        m_control.Load(m_result);
    }

    public void StartFormat()
    {
        Log.Info("Start Savedata Format");
        m_result.Clear();
        m_control.StartFormat(m_result);
    }

    /// <summary>Puts a new game in the place of the records. The files stay as they are until the next save.</summary>
    public async Flow FormatCoroutine()
    {
        StartFormat();
        await Step.Until(IsFormatFinished);
    }

    public void Format()
    {
        Log.Info("Savedata Format");
        m_result.Clear();
        m_control.Format(m_result);
    }

    /// <summary>Loads a copy if the save itself is damaged. Nothing older takes the place of one from a newer version of the game.</summary>
    public bool Recovery()
    {
        if (m_result.IsErrorIncludes(SaveResult.Detail.Failed_NewerVersion))
            return false;
        m_result.Clear();
        return m_control.Recovery(m_result);
    }

    /// <summary>Otherwise the save may be whole, but the system does not let the game read it.</summary>
    public bool CanRead() => m_control.CanRead();

    /// <summary>Makes room for a new game. The files and their key are kept for somebody who may still be able to open them.</summary>
    public void SetAside()
    {
        m_result.Clear();
        m_control.SetAside(m_result);
    }

    /// <summary>The save as the server keeps it; null if it failed.</summary>
    public byte[]? GetBuckupData() => m_control.BackupData(new());

    /// <summary>Whether a backup could become the current save. Nothing changes.</summary>
    public bool CheckBackup(byte[] backup) => m_control.CheckBackup(backup);

    /// <summary>
    /// Makes sure of the room for a backup before it becomes the current save, and asks the player for it if the disk is full. False if the
    /// player gives up, which ends the game.
    /// </summary>
    public Flow<bool> ReserveForBackup(byte[] backup) => m_control.Reserve(new(), backup);

    public void ReleaseReserve() => m_control.Release();

    /// <summary>Makes a backup the current save. A damaged one changes nothing.</summary>
    public bool MigrationBackup(int backupver, byte[]? backup)
    {
        if (backup == null)
            return false;
        var result = new SaveResult();
        m_control.MigrationBackup(result, backup);
        return result.IsSuccess();
    }

    private void Update()
    {
        if (m_isSaveRunning && !m_isCommitting && m_control.IsSaveFinished())
            Commit();
        if (m_isCommitting && m_control.IsCommitFinished())
            m_isSaveRunning = m_isCommitting = false;
        if (!m_isLock && !isHeld && m_isSaveRequest && IsSaveFinished())
            KickSave();
    }

    private void KickSave()
    {
        Log.Info("Start Savedata Save");
        m_result.Clear();
        m_control.StartSave(m_result);
        m_isSaveRequest = false;
        m_isSaveRunning = true;
    }

    private void Commit()
    {
        Log.Info("Savedata Commit");
        m_result.Clear();
        m_control.StartCommit(m_result);
        m_isCommitting = true;
    }
}
