namespace Kelvo.Save;

using Detail = Result.Detail;

/// <summary>
/// Three files: the save, a mirror that is written before it, and the save before that one. Each is replaced as a whole, and
/// never the last good one, so whenever the game is killed the last complete save can be loaded. Slow work is done beside the
/// game.
/// </summary>
public sealed class SaveControl_Android : ISaveControl
{
    private const float MOST_KEY_SECONDS = 10; // a disk may have to wake up first
    private const int MOST_TRIES = 5;
    private const float SECONDS_BETWEEN_TRIES = 0.2f;

    // Reused, since a save is large enough to burden the garbage collector. Whoever works on the files holds the lock on the first.
    private readonly PlainImage m_plain = new();
    private readonly byte[] m_image = new byte[Constants.FILE_SIZE];

    private CheckData m_checkData = new();
    private int m_encryptedSize;
    private string m_filePath = "";
    private string m_filePathMirror = "";
    private string m_filePathBackup = "";
    private string m_filePathReserve = "";
    private string m_mountName = "";
    private bool m_isFormatFinished = true;
    private bool m_isSaveFinished = true;
    private bool m_isCollected = true; // for the save that is under way
    private bool m_isCommitFinished = true;
    private bool m_isLoadFinished = true;

    public SaveControl_Android() => serializeData.Format();

    public SerializeData serializeData { get; internal set; } = new();

    private string[] paths => [m_filePath, m_filePathMirror, m_filePathBackup];

    public void Mount(SaveResult result, string mountName)
    {
        m_mountName = mountName;
        m_filePath = $"{SaveUtility.internalFilesPath}/{Constants.FILE_NAME}";
        m_filePathMirror = $"{SaveUtility.internalFilesPath}/{Constants.FILE_NAME_MIRROR}";
        m_filePathBackup = $"{SaveUtility.internalFilesPath}/{Constants.FILE_NAME_BACKUP}";
        m_filePathReserve = $"{SaveUtility.internalFilesPath}/{Constants.FILE_NAME_RESERVE}";
        Release(); // a transfer may have been killed
    }

    public void Unmount() => m_mountName = "";

    /// <summary>
    /// True also if only a copy is left: loading then fails, and <see cref="Recovery"/> finds the copy. Files of zeros, as
    /// <see cref="Create"/> makes them, are no save.
    /// </summary>
    public bool IsSaveDataExists() => paths.Any(HoldsData);

    public void Create(SaveResult result) => Try(result, () =>
    {
        if (IsSaveDataExists())
            return;
        var missing = paths.Where(path => !Device.files.Exists(path)).ToArray();
        var free = Device.files.freeBytes;
        Log.Info($"Storage Free Size : {free}");
        // One more file is there while a save is written. Better no first save than none after it.
        if (free < (missing.Length + 1) * Constants.FILE_SIZE)
        {
            result.AddError(Detail.Failed_LackSpace);
            return;
        }
        foreach (var path in missing)
            Write(path, new byte[Constants.FILE_SIZE]);
    });

    public void StartFormat(SaveResult result)
    {
        m_isFormatFinished = false;
        StepRunner.Start(Steps());

        async Flow Steps()
        {
            await Step.nextFrame;
            m_isFormatFinished = true;
            Format(result);
        }
    }

    public bool IsFormatFinished() => m_isFormatFinished;
    public void Format(SaveResult result) => serializeData.Format();

    public void StartSave(SaveResult result)
    {
        m_isSaveFinished = m_isCollected = false;
        StepRunner.Start(Insist(result, Steps));

        async Flow Steps()
        {
            var key = await FetchKey();
            if (!m_isCollected && !Try(result, Collect))
                return;
            m_isSaveFinished = Check(result, await Persist(() => Store(key)));
            if (m_isSaveFinished)
                Log.Info($"Savedata Encrypted Data Size : {m_encryptedSize}");
        }
    }

    public bool IsSaveFinished() => m_isSaveFinished;

    public void Save(SaveResult result)
    {
        lock (m_plain)
            Try(result, () =>
            {
                Collect();
                PersistNow(() => Store(VerifyKey(Detail.Failed_Ecryption)));
            });
        result.AbortUnlessSuccess();
    }

    /// <summary>Brings the save that is under way to its end, at once.</summary>
    public void FinishSave(SaveResult result)
    {
        result.Clear();
        lock (m_plain)
            Try(result, () =>
            {
                if (!m_isCollected)
                    Collect();
                PersistNow(() => Store(VerifyKey(Detail.Failed_Ecryption)));
            });
        if (result.IsSuccess())
            Commit(result);
    }

    public void Commit(SaveResult result)
    {
        Try(result, () => PersistNow(Rotate));
        result.AbortUnlessSuccess();
    }

    public void StartCommit(SaveResult result)
    {
        m_isCommitFinished = false;
        StepRunner.Start(Insist(result, Steps));

        async Flow Steps()
        {
            m_isCommitFinished = Check(result, await Persist(Rotate));
        }
    }

    public bool IsCommitFinished() => m_isCommitFinished;

    public void StartLoad(SaveResult result)
    {
        m_isLoadFinished = false;
        StepRunner.Start(Steps());

        async Flow Steps()
        {
            var key = await FetchKey();
            (CheckData, SerializeData) save = default;
            var outcome = await Persist(() =>
            {
                save = Open(Read(m_filePath), key);
                Try(new(), () => EncryptionUtil.ConfirmKey(key)); // the save is open also where the copy can't be put right now
            });
            if (Check(result, (Exception?)outcome))
                Use(save);
            m_isLoadFinished = true;
        }
    }

    public bool IsLoadFinished() => m_isLoadFinished;
    public void Load(SaveResult result) => Try(result, () => Use(Open(Read(m_filePath), VerifyKey(Detail.Failed_Decryption))));

    public bool Recovery(SaveResult result)
    {
        var isOpen = false;
        var key = "";
        if (Try(result, () => PersistNow(() => key = VerifyKey(Detail.Failed_Decryption))))
            isOpen = UseNewest(result, key);
        if (!isOpen && !result.IsErrorIncludes(Detail.Failed_NewerVersion))
            Try(new(), () => EncryptionUtil.MendKey(copy => isOpen = UseNewest(result, copy)));
        return isOpen;
    }

    private bool UseNewest(SaveResult result, string key)
    {
        // The mirror is at least as new as the save, the backup is older.
        foreach (var path in new[] { m_filePathMirror, m_filePath, m_filePathBackup })
        {
            result.Clear();
            var file = Array.Empty<byte>();
            // One that another program holds may be whole: nothing older takes its place.
            if (!Try(result, () => PersistNow(() => file = Read(path))))
                break;
            if (Try(result, () => Use(Open(file, key))))
            {
                // What can't be put right now, as on a full disk, the next save replaces.
                Try(new(), () =>
                {
                    if (path != m_filePathMirror)
                        Write(m_filePathMirror, file);
                    Write(m_filePath, file);
                });
                return true;
            }
            if (result.IsErrorIncludes(Detail.Failed_NewerVersion))
                break;
        }
        return false;
    }

    /// <summary>Otherwise the system keeps the game from its files or their key, and what they hold may be whole.</summary>
    public bool CanRead()
    {
        try
        {
            foreach (var path in paths.Where(Device.files.Exists))
                _ = Device.files.Read(path);
            _ = EncryptionUtil.VerifyKey(Constants.SAVEDATA_ENCRYPT_KEY);
            return true;
        }
        catch (Exception error) when (IsFromStorage(error))
        {
            return false;
        }
    }

    public void SetAside(SaveResult result) => Try(result, () =>
    {
        foreach (var path in paths)
            Device.files.SetAside(path);
        EncryptionUtil.RemoveVerifiedKey();
    });

    /// <summary>The save as the server keeps it: signed, not encrypted. Null if it failed.</summary>
    public byte[]? BackupData(SaveResult result) => Serialize(result, encrypt: false, "");

    public bool CheckBackup(byte[] backup) => Try(new(), () => PlainImage.Open(this, backup));

    public void MigrationBackup(SaveResult result, byte[] backup) => Deserialize(result, backup, decrypt: false, "");

    /// <summary>
    /// Writes a backup beside the save, encrypted like it, so that there is room for it when it takes the save's place. Tells whether it is
    /// there: otherwise the player has given up, and the game ends.
    /// </summary>
    public async Flow<bool> Reserve(SaveResult result, byte[] backup)
    {
        await Insist(result, async () =>
        {
            var key = await FetchKey();
            Check(result, await Persist(() =>
            {
                var image = new byte[Constants.FILE_SIZE];
                SaveFailure.Name(() => SaveImage.Encrypt(backup, key, EncryptionUtil.GetInitialVector(), image), "Serialize", Detail.Failed_Ecryption);
                Write(m_filePathReserve, image);
            }));
        });
        return result.IsSuccess();
    }

    /// <summary>Gives the room back.</summary>
    public void Release() => Try(new(), () => Device.files.Delete(m_filePathReserve));

    /// <summary>Without a key it is fetched.</summary>
    public byte[]? Serialize(SaveResult result, bool encrypt, string verifiedKey)
    {
        var plain = new PlainImage();
        var image = Array.Empty<byte>();
        return Try(result, () =>
        {
            plain.Collect(m_checkData, serializeData);
            plain.Sign(this);
            image = encrypt ? new byte[Constants.FILE_SIZE] : plain.bytes.ToArray();
            if (encrypt)
                Encrypt(plain, verifiedKey == "" ? VerifyKey(Detail.Failed_Ecryption) : verifiedKey, image);
        }) ? image : null;
    }

    /// <summary>Makes what the image holds the current save. If it is damaged, the current one stays.</summary>
    public void Deserialize(SaveResult result, byte[] bytes, bool decrypt, string verifiedKey) => Try(result, () => Use(
        decrypt ? Open(bytes, verifiedKey == "" ? VerifyKey(Detail.Failed_Decryption) : verifiedKey) : PlainImage.Open(this, bytes)));

    private static bool HoldsData(string path)
    {
        try
        {
            return Device.files.Exists(path) && Device.files.Read(path).AsSpan().ContainsAnyExcept((byte)0);
        }
        catch (Exception error) when (IsFromStorage(error))
        {
            return true; // Loading will tell the player. To take them for a new one would cost them their save.
        }
    }

    private static async Flow<string> FetchKey()
    {
        // Without a key the save or the load fails with its code, which is better than to wait for ever.
        var (key, end) = ("", Engine.Time.unscaledNow + MOST_KEY_SECONDS);
        for (var tries = 1; key == "" && tries <= MOST_TRIES && Engine.Time.unscaledNow < end; tries++)
        {
            if (tries > 1)
                await Step.RealSeconds(SECONDS_BETWEEN_TRIES);
            EncryptionUtil.RequestVerifyKey(Constants.SAVEDATA_ENCRYPT_KEY);
            await Step.UntilNextFrame(() => !EncryptionUtil.isKeyAwaited || Engine.Time.unscaledNow >= end);
            key = EncryptionUtil.GetVerifiedKey(Constants.SAVEDATA_ENCRYPT_KEY);
        }
        return key;
    }

    /// <summary>
    /// Until it works or the player gives up, which ends the game. Then it never counts as finished: nobody may rely on it in the
    /// frames that are left.
    /// </summary>
    private static async Flow Insist(SaveResult result, Func<Flow> steps)
    {
        await steps();
        while (result.IsFailed() && await TriesAgain(result))
        {
            result.Clear();
            await steps();
        }
        result.AbortUnlessSuccess();
    }

    private static async Flow<bool> TriesAgain(SaveResult result)
    {
        try
        {
            return await Surroundings.tellFailure(result);
        }
        catch (Exception error) when (error is not FlowEndedException)
        {
            Log.Error(error, "Telling that the save has failed");
            return false;
        }
    }

    /// <summary>
    /// Works on the files beside the game and hands over the error, if there is one. Another program, such as a virus scanner,
    /// may hold a file for a moment: that is no reason to end the game.
    /// </summary>
    private static async Flow<Exception?> Persist(Action work)
    {
        Exception? error = null;
        for (var tries = 1; tries <= MOST_TRIES; tries++)
        {
            if (tries > 1)
                await Step.RealSeconds(SECONDS_BETWEEN_TRIES);
            var job = Background.Run(() =>
            {
                work();
                return true;
            });
            await Step.UntilNextFrame(() => job.isDone);
            error = job.error;
            if (!IsFromStorage((error as SaveFailure)?.InnerException))
                break;
        }
        return error;
    }

    /// <summary>The same where the game waits for it, since no more frames come.</summary>
    private static void PersistNow(Action work)
    {
        for (var tries = 1; tries < MOST_TRIES; tries++)
            try
            {
                work();
                return;
            }
            catch (SaveFailure failure) when (IsFromStorage(failure.InnerException))
            {
                SpinWait.SpinUntil(static () => false, TimeSpan.FromSeconds(SECONDS_BETWEEN_TRIES));
            }
        work();
    }

    private static bool IsFromStorage(Exception? error) => error is IOException or UnauthorizedAccessException;

    private static string VerifyKey(Detail failure) =>
        SaveFailure.Name(() => EncryptionUtil.VerifyKey(Constants.SAVEDATA_ENCRYPT_KEY), "VerifyKey", failure);

    private void Collect()
    {
        m_plain.Collect(m_checkData, serializeData);
        m_isCollected = true;
    }

    /// <summary>Whatever changes after this call is no longer part of the save that is under way.</summary>
    public void CollectNow()
    {
        if (!m_isCollected)
            Try(new(), Collect); // what goes wrong shows when it is tried again
    }

    private void Use((CheckData check, SerializeData root) save) => (m_checkData, serializeData) = save;

    // From here on everything may run beside the game.

    private void Store(string key)
    {
        lock (m_plain)
        {
            m_plain.Sign(this);
            m_encryptedSize = Encrypt(m_plain, key, m_image);
            Write(m_filePathMirror, m_image);
        }
    }

    private void Rotate() => SaveFailure.Name(() =>
    {
        lock (m_plain)
        {
            var before = Device.files.Exists(m_filePath) ? Device.files.Read(m_filePath) : null;
            Device.files.Copy(m_filePathMirror, m_filePath);
            // Last, since a loss of power may undo it: not every system puts the name of a file on the disk before the next one.
            if (before != null)
                Device.files.Write(m_filePathBackup, before);
        }
    }, "Commit", Detail.Failed_Unknown);

    private (CheckData, SerializeData) Open(byte[] file, string key) => PlainImage.Open(this,
        SaveFailure.Name(() => SaveImage.Decrypt(file, key, EncryptionUtil.GetInitialVector()), "Deserialize", Detail.Failed_Decryption));

    private static int Encrypt(PlainImage plain, string key, byte[] file) => SaveFailure.Name(
        () => SaveImage.Encrypt(plain.bytes, key, EncryptionUtil.GetInitialVector(), file), "Serialize", Detail.Failed_Ecryption);

    private static void Write(string path, byte[] file) => SaveFailure.Name(() => Device.files.Write(path, file), "Write", Detail.Failed_Unknown);

    // A file that cannot be read cannot be decrypted either. One that is missing is as good as an empty one: nobody has to wait for it.
    private static byte[] Read(string path) => SaveFailure.Name(() =>
    {
        var file = Device.files.Exists(path) ? Device.files.Read(path) : [];
        Array.Resize(ref file, Constants.FILE_SIZE);
        return file;
    }, "Read", Detail.Failed_Unknown, Detail.Failed_Decryption);

    private static bool Try(SaveResult result, Action work)
    {
        try
        {
            work();
            return true;
        }
        catch (Exception error)
        {
            return Check(result, error);
        }
    }

    private static bool Check(SaveResult result, Exception? error)
    {
        if (error == null)
            return true;
        var failure = error as SaveFailure ?? new SaveFailure("Save", error, Detail.Failed_Unknown);
        foreach (var detail in failure.details)
            result.AddError(detail);
        result.isForbidden = failure.InnerException is UnauthorizedAccessException || FolderHold.IsWriteProtected(failure.InnerException!);
        if (failure.details.Contains(Detail.Failed_NotEqualHash))
            Log.Error("Invalid data");
        Log.Error($"Exception : {failure.operation} : {failure.Message}\n{failure.InnerException!.StackTrace}");
        return false;
    }
}
