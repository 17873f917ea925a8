/*
 * Plays through the talks between game and server: startup, backup, transfer, and the word and
 * country services. Each sequence first gets its keys through Insist, which repeats a failed
 * request, and sends most of the rest through Ask, which only logs a failure. Results don't come
 * back as return values there; callbacks write them into the shared records, and the sequences
 * look at those to decide how to go on. Every call passes through Watch, where a stopped test
 * comes to rest until its owner disposes of it.
 */
namespace Kelvo.Test;

using System.Security.Cryptography;
using System.Text;
using static Kelvo.Network.API.ApiBase;
using static Kelvo.Network.NetworkMigrationData;
using static Kelvo.Test.NetworkTestSaveData;

/// <summary>Asks the server what a game would ask it, in the same order, and tells of each answer.</summary>
internal sealed class NetworkTestCalls(NetworkTestSaveData records, Action<string> log, Action changed)
{
    private const int BIRTH = 198510;

    /// <summary>So often does a test send what it can't do without.</summary>
    private const int MOST_ATTEMPTS = 10;

    private static readonly string[] s_words = ["ほげ", "fuga", "死", "ころす"];

    /// <summary>Nothing more is to be asked. Whoever sets it ends the test once no call is under way.</summary>
    public bool isStopped { get; set; }
    /// <summary>
    /// True only while an answer is awaited, so that NetworkTest doesn't cut off a call halfway.
    /// </summary>
    public bool isCalling { get; private set; }

    /// <summary>
    /// These three are looked up at each use, so the code works with whatever record is held at
    /// that moment.
    /// </summary>
    private NetworkPlayerData player => records.networkPlayerData;
    private NetworkBackupData backup => records.networkBackupData;
    private NetworkMigrationData transfer => records.networkMigrationData;

    // ---- Start of a game

    public async Flow StartupSequenceCoroutine(string country)
    {
        // The temporary key has to come first, because the API key is requested under it in both
        // branches below.
        if (!await RequestTempKeyCoroutine())
            return;
        // An empty player key marks a first start. StartFirst fills it in, so the next run takes
        // the other way.
        var works = player.playerKey == "" ? await StartFirst(country) : await StartAgain();
        if (!works)
            return;
        log("取得した各種データでセーブデータを更新します");
        Save(SaveDataCetegory.PLAYER_DATA);
        Save(SaveDataCetegory.BACKUP_DATA);
    }

    private async Flow<bool> StartFirst(string country)
    {
        log("プレイヤーが存在しない...初回起動シーケンスに進みます");
        // These values stand if a question fails, as Ask goes on regardless: the player is then
        // registered with terms version 0, and no birth month is sent.
        var (terms, isAsked) = (0, false);
        log("最新利用規約問合せ開始");
        await Ask<GetLatestTermsApi.Request, GetLatestTermsApi.Response>(new(), "利用規約取得失敗", reply =>
        {
            terms = reply.m_TermsVersion;
            log($"利用規約取得完了\nlatestTerm Ver:{terms}\nlatestTerm URL:{reply.m_TermsURL}");
        });
        await Ask<CheckCoppaLocationApi.Request, CheckCoppaLocationApi.Response>(new(country), null, reply => isAsked = reply.m_IsCoppaLocation);

        log("プレイヤー新規作成開始");
        // Kept in a local until the registration succeeds, so the record gets the device ID and
        // the player key that belongs to it in one go.
        var device = NetworkUtil.GenerateUUID();
        await Ask<RegisterPlayerApi.Request, RegisterPlayerApi.Response>(new(device, terms), "プレイヤー新規作成失敗", reply =>
        {
            log($"プレイヤー新規作成完了\ndevice UUID:{device}\nagree terms ver:{terms}\nsupportId:{reply.m_SupportId}");
            (player.deviceUUID, player.playerKey, player.supportId) = (device, reply.m_PlayerKey ?? "", reply.m_SupportId ?? "");
        });
        // Needs the player key and device ID that the registration has just stored. Without an API
        // key the sequence ends before anything is saved.
        if (!await RequestApiKeyCoroutine())
            return false;

        log(isAsked
            ? $"COPPA対応地域モード... ここで生年月入力UIを動作させます\n国番号[{country}]\n生年月[{BIRTH}]\nで登録します"
            : $"COPPA非対応地域モード... 生年月入力UIはスキップします\n国番号[{country}]\nで登録します");
        log("COPPA関連設定送信開始");
        await Ask<RegisterCoppaSettingApi.Request, RegisterCoppaSettingApi.Response>(isAsked ? new(country, BIRTH) : new(country), "COPPA関連設定送信失敗", reply =>
        {
            player.coppaLimit = reply.m_NeedCoppaLimit;
            log($"COPPA関連設定送信完了\nCOPPA制限要不要[{reply.m_NeedCoppaLimit}]");
        });
        return true;
    }

    private async Flow<bool> StartAgain()
    {
        log("プレイヤーが存在する... 2回目以降の起動シーケンスに進みます");
        if (!await RequestApiKeyCoroutine())
            return false;
        // Stays null if there are no new terms or the question failed; then no consent is sent.
        int? terms = null;
        log("最新利用規約＆COPPA対応要不要問合せ開始");
        await Ask<CheckStatusUpdateApi.Request, CheckStatusUpdateApi.Response>(new(), "問い合わせ失敗", reply =>
        {
            log("問い合わせ完了");
            if (reply.m_ExistsNewTerms)
            {
                terms = reply.m_TermsVersion;
                log($"利用規約更新ありlatestTerm Ver:{terms}\nlatestTerm URL:{reply.m_TermsURL}");
            }
            player.coppaLimit = reply.m_NeedCoppaLimit;
            log($"COPPA制限要不要[{reply.m_NeedCoppaLimit}]");
        });
        if (terms is { } version)
        {
            log("新しい利用規約を表示し、同意させる\n同意利用規約バージョン更新開始");
            await Ask<UpdateAgreeTermsApi.Request, UpdateAgreeTermsApi.Response>(new(version), "同意利用規約バージョン更新失敗", _ => log("同意利用規約バージョン更新完了"));
        }
        return true;
    }

    // ---- Backup

    public async Flow BackupSequenceCoroutine(string wantedID)
    {
        if (player.playerKey == "")
        {
            log("ERROR : プレイヤーが未作成です");
            return;
        }
        if (!await RequestKeys())
            return;
        // Three steps lead to an ID: the local record, the server's, then a new one. Each is tried
        // only while backupId is still empty, and if the last one fails too, nothing is uploaded.
        // With a known ID both requests are skipped.
        if (backup.backupId == "")
            await FindBackup();
        if (backup.backupId == "")
            await Register(wantedID);
        if (backup.backupId == "")
            return;

        log("セーブデータをアップロードします");
        // The date comes from the server's answer, not from the device clock, and is saved only
        // when the upload has succeeded.
        await Ask<PostBackupDataApi.Request, PostBackupDataApi.Response>(new(Encoding.UTF8.GetBytes(records.CreateBackupData())), "バックアップ処理失敗", reply =>
        {
            backup.backupDate_UnixTime = reply.m_BackupDate;
            log($"バックアップ処理完了...バックアップ日時[{NetworkUtil.UnixTimeToDateTime(reply.m_BackupDate)}]");
            Save(SaveDataCetegory.BACKUP_DATA);
        });
    }

    private Flow FindBackup()
    {
        log("バックアップIDが存在しない...サーバーに問合せします");
        return Ask<GetBackupSummaryApi.Request, GetBackupSummaryApi.Response>(new(), "バックアップデータ情報取得失敗", reply =>
        {
            // An ID can exist before anything was uploaded under it, so the ID and the data are
            // looked at separately.
            if (reply.m_ExistsBackupId)
            {
                (backup.backupId, backup.backupKey) = (reply.m_BackupId ?? "", reply.m_BackupKey ?? "");
                log($"バックアップIDが存在した...ローカルに書き戻します\nBackupId:{backup.backupId}\nBackupKey:{backup.backupKey}");
                Save(SaveDataCetegory.BACKUP_DATA);
            }
            if (reply.m_ExistsBackupData)
            {
                backup.backupDate_UnixTime = reply.m_BackupDate;
                log($"バックアップデータが存在した...ローカルに書き戻します\nBackupDate:{NetworkUtil.UnixTimeToDateTime(reply.m_BackupDate)}");
            }
        });
    }

    private async Flow Register(string wantedID)
    {
        log("サーバー問合せしても存在しなかった...バックアップIDを登録します");
        if (wantedID == "")
        {
            log("ERROR : バックアップIDを入力してください");
            return;
        }
        await Ask<RegisterBackupIdApi.Request, RegisterBackupIdApi.Response>(new(wantedID), "バックアップID登録失敗", reply =>
        {
            // A request can succeed and still be refused. The ID then stays empty, which makes
            // BackupSequenceCoroutine end without an upload.
            if (!reply.m_Registered)
            {
                log("バックアップID登録失敗...別の文字列を指定してください");
                return;
            }
            (backup.backupId, backup.backupKey) = (wantedID, reply.m_BackupKey ?? "");
            log($"バックアップID登録成功、セーブデータに書き戻します\nBackupId:{backup.backupId}\nBackupKey:{backup.backupKey}");
            Save(SaveDataCetegory.BACKUP_DATA);
        });
    }

    // ---- Transfer

    public async Flow MigrationSequenceCoroutine(string id, string key)
    {
        if (player.playerKey == "" || id == "" || key == "")
        {
            log(player.playerKey == "" ? "ERROR : プレイヤーが未作成です" : "ERROR : バックアップID、バックアップKeyを入力してください");
            return;
        }
        // If a transfer was interrupted, its stored ID and key count and not the ones typed in,
        // though those must not be empty either. A new one is saved as BEGAN before the first
        // call, so that it can be found again after an interruption.
        if (records.Load(SaveDataCetegory.MIGRATION_WORK))
            log("中断した引継ぎ処理がありました...引継ぎ処理を再開します");
        else
        {
            (transfer.backupId, transfer.backupKey, transfer.status) = (id, key, MigrationStatus.BEGAN);
            records.Save(SaveDataCetegory.MIGRATION_WORK);
            log("引継ぎ処理を実行します");
        }
        if (!await RequestKeys())
            return;

        var isComplete = false;
        // Each round does what the status asks for. If Complete times out in round 0, the status
        // falls back to BEGAN, so round 1 fetches again before it completes. After another failure
        // it stays SAVED, and only Complete is repeated. A failed Fetch leaves BEGAN and ends the
        // loop at once.
        for (var attempt = 0; attempt < MOST_ATTEMPTS && !isComplete; attempt++)
        {
            if (transfer.status == MigrationStatus.BEGAN)
                await Fetch();
            if (transfer.status != MigrationStatus.SAVED)
                break;
            isComplete = await Complete();
        }
        // The player's data is replaced only after the server has confirmed the transfer. This has
        // to come before the reset below, since the backup lies in the transfer record.
        if (isComplete && records.StoreBackupData(transfer.backupData, player.deviceUUID))
        {
            records.Save(SaveDataCetegory.PLAYER_DATA);
            records.Save(SaveDataCetegory.BACKUP_DATA);
        }
        // Reached after success and failure alike, so the next run starts afresh. Only a test that
        // was cut off earlier leaves a record to resume.
        records.ResetCache(SaveDataCetegory.MIGRATION_WORK);
        Delete(SaveDataCetegory.MIGRATION_WORK);
        changed();
    }

    /// <summary>
    /// Moves the transfer from BEGAN to SAVED, or leaves it untouched if anything goes wrong; the
    /// caller tells the outcome by the status alone.
    /// </summary>
    private Flow Fetch() => Ask<StartMigrationApi.Request, StartMigrationApi.Response>(new(transfer.backupId, transfer.backupKey, player.deviceUUID), "他端末で引継ぎ処理が動作中です", reply =>
    {
        // Refusals come as flags in an answer whose code is SUCCESS, so Ask doesn't catch them. If
        // several are set, the first in this order is told.
        var fault = reply switch
        {
            { m_NotFoundError: true } => "バックアップIDか、バックアップKeyが不正です",
            { m_BackupVerError: true } => "バックアップ処理のバージョンがサーバー上のデータより古いです",
            { m_MigrationLimitError: true } => "引継ぎ禁止期間中です",
            { m_OtherProcessError: true } => "他端末で引継ぎ処理が動作中です",
            _ => null,
        };
        if (fault != null)
        {
            log(fault);
            return;
        }
        log($"[{NetworkUtil.UnixTimeToDateTime(reply.m_BackupDate)}]のバックアップデータで引き継ぎます");
        // An answer without data becomes an empty text, and the check below decides about it like
        // any other.
        var data = Encoding.UTF8.GetString(reply.GetAdditionalBinary() ?? []);
        if (!ValidateBackupData(data))
        {
            log("取得したバイナリデータが不正です");
            return;
        }
        (transfer.status, transfer.backupDataVer, transfer.backupData) = (MigrationStatus.SAVED, reply.m_BackupVer, data);
        // Status and data are stored together, so a transfer that is interrupted from here on
        // resumes with Complete and needs no second download.
        records.Save(SaveDataCetegory.MIGRATION_WORK);
        log("引継ぎ実行情報更新完了");
    });

    private async Flow<bool> Complete()
    {
        var code = ResponseCode.SUCCESS;
        // Uses Call instead of Ask, because a timeout has to be told from other failures and Ask
        // doesn't pass the code on.
        await Call<PostMigrationCompleteApi.Request, PostMigrationCompleteApi.Response>(new(transfer.backupId, transfer.backupKey, player.deviceUUID), reply =>
        {
            code = reply.GetResponseCode();
            return ApiCallbackRet.FINISH;
        });
        log(code switch
        {
            ResponseCode.SUCCESS => "引継ぎが完了しました",
            ResponseCode.MIGRATION_TIMEOUT => "引継ぎが時間切れで失敗しました...引継ぎシーケンスを最初からリトライします",
            _ => "引継ぎがに失敗しました...引継ぎシーケンスを最初からリトライします",
        });
        // Only a timeout makes the fetched data void. The step back is saved at once, so a resumed
        // transfer fetches again too.
        if (code == ResponseCode.MIGRATION_TIMEOUT)
        {
            transfer.status = MigrationStatus.BEGAN;
            records.Save(SaveDataCetegory.MIGRATION_WORK);
        }
        return code == ResponseCode.SUCCESS;
    }

    // ---- Words and countries

    public async Flow GlimbleAPITestCoroutine()
    {
        log("Glimble Web API 呼び出しテストを実行します");
        // These services have calls of their own outside ApiBase, so they go to Watch directly;
        // that way the stop button works for them as well.
        await Watch(GlimbleLocationApi.CallCoroutine(reply =>
        {
            log($"glimble location succeeded ... country:{reply.country}");
            return ApiCallbackRet.FINISH;
        }));
        await Watch(GlimbleBadwordApi.CallCoroutine(s_words, GlimbleBadwordApi.ECheckType.G1C1, reply =>
        {
            // A missing list counts as empty. A word is fine if nothing is named as having
            // rejected it.
            foreach (var result in reply.results ?? [])
                log($"text:{result.text}" + (string.IsNullOrEmpty(result.rejectedBy) ? " OK" : $" rejectedBy[{result.rejectedBy}]"));
            return ApiCallbackRet.FINISH;
        }));
        log("Glimble Web API 呼び出し完了");
    }

    // ---- Keys

    private async Flow<bool> RequestKeys() => await RequestTempKeyCoroutine() && await RequestApiKeyCoroutine();

    private Flow<bool> RequestTempKeyCoroutine()
    {
        // The encryption is set up anew in a fixed order: first request, temporary key, API key.
        // Each success switches to the next stage, so the requests that follow use the keys just
        // received.
        EncryptionUtil.SetupAsFirstRequest(RandomNumberGenerator.GetBytes(16));
        log("一時キーリクエスト開始");
        return Insist<RequestTempKeyApi.Request, RequestTempKeyApi.Response>(new(), reply =>
        {
            log("一時キー取得完了");
            EncryptionUtil.SetupAsTempKeyRequest(reply.m_TempAccessKey, reply.m_TempEncryptKey);
        });
    }

    private Flow<bool> RequestApiKeyCoroutine()
    {
        log("APIキーリクエスト開始");
        // Sent under the temporary key; the callback then switches the following calls to the API
        // key.
        return Insist<RequestApiKeyApi.Request, RequestApiKeyApi.Response>(new(player.playerKey, player.deviceUUID), reply =>
        {
            log("APIキー取得完了");
            EncryptionUtil.SetupAsApiKeyRequest(reply.m_ApiAccessKey, reply.m_ApiEncryptKey);
        });
    }

    // ---- Calls

    /// <summary>Whether it worked in the end.</summary>
    private async Flow<bool> Insist<TReq, TResp>(TReq request, Action<TResp> succeeded) where TReq : ApiRequestBase where TResp : ApiResponseBase, new()
    {
        // Both are changed inside the callback, which runs once per answer. Failures 1 to 9 ask
        // for another try and the tenth gives up, so the request goes out 10 times at most. A stop
        // ends the retries after the current answer.
        var (attempts, isDone) = (0, false);
        await Call<TReq, TResp>(request, reply =>
        {
            if (reply.GetResponseCode() != ResponseCode.SUCCESS)
                return ++attempts < MOST_ATTEMPTS && !isStopped ? ApiCallbackRet.RETRY : ApiCallbackRet.FINISH;
            succeeded(reply);
            isDone = true;
            return ApiCallbackRet.FINISH;
        });
        return isDone;
    }

    /// <summary>
    /// Sends once and returns no result: after a failure the callback hasn't run, and callers have
    /// to check what it would have filled in. Without a text for the failure, nothing is logged.
    /// </summary>
    private Flow Ask<TReq, TResp>(TReq request, string? failed, Action<TResp> succeeded) where TReq : ApiRequestBase where TResp : ApiResponseBase, new() =>
        Call<TReq, TResp>(request, reply =>
        {
            if (reply.GetResponseCode() == ResponseCode.SUCCESS)
                succeeded(reply);
            else if (failed != null)
                log(failed);
            return ApiCallbackRet.FINISH;
        });

    private Flow Call<TReq, TResp>(TReq request, Func<TResp, ApiCallbackRet> answered) where TReq : ApiRequestBase where TResp : ApiResponseBase, new() =>
        Watch(ApiBase<TReq, TResp>.CallCoroutine(WebRequestManager.instance, request, answered));

    /// <summary>
    /// The single gate for all calls. isCalling has to be false before the wait begins, as
    /// NetworkTest waits for just that to dispose of the test. Without the wait, a stopped sequence
    /// could send its next request first.
    /// </summary>
    private async Flow Watch(Flow call)
    {
        isCalling = true;
        await call;
        isCalling = false;
        if (isStopped)
            await Step.While(() => isStopped); // the test ends here
    }

    /// <summary>
    /// For the records that the summary shows, hence the call to changed. The transfer record isn't
    /// shown there, so its steps are saved through records directly.
    /// </summary>
    private void Save(SaveDataCetegory category)
    {
        records.Save(category);
        changed();
        log("セーブデータ更新完了");
    }
}
