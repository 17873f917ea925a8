/*
 * Posts sound events, loads sound banks and keeps track of the current and previous music.
 * Initialize has to finish before the object starts following the camera; sounds posted without an
 * object use this one as their source. PlayBGM builds on PostEvent, which also notes when the
 * music is stopped, so that the same piece can be started again. Creature voices are put together
 * as event names and go the same way.
 */
namespace Kelvo.Sound;

using Engine.Sound;

/// <summary>The one way to the game's sounds. Without another object they come from where the camera is.</summary>
public sealed class SoundManager : SingletonMonoBehaviourBase<SoundManager>
{
    /// <summary>The calls of a creature.</summary>
    public enum VoiceType { Normal, Dead, Resurrect, EnemyDead, BossDead }

    /// <summary>
    /// Indexed by the value of VoiceType, so both must keep the same order and length.
    /// </summary>
    private static readonly string[] s_voiceEndings = ["", "_Dead", "_Resurrect", "_EnemyDead", "_BossDead"];

    private EventID m_nowBGMEventID;
    private EventID m_beforeBGMEventID;
    /// <summary>
    /// Set by stop events posted without a delay, cleared by PlayBGM; the delayed overload leaves
    /// it alone.
    /// </summary>
    private bool m_isMusicStopped;
    private bool m_isInitialized;

    /// <summary>Loads the sounds that every scene needs.</summary>
    public async Flow Initialize()
    {
        if (m_isInitialized)
            return;
        await Step.nextFrame;
        Scenes.Keep(sceneObject);
        // The callback also comes when the bank is missing, so initialization completes either
        // way.
        await Step.Callback(static done => LoadBankAsync("common", done));
        m_isInitialized = true;
    }

    /// <summary>Applies what the player has muted.</summary>
    public void Setup(bool bgmMute, bool seMute)
    {
        // One event of each pair is posted in either case, so passing false lifts an earlier mute.
        PostEvent(bgmMute ? EventID.BGM_Mute : EventID.BGM_UnMute);
        PostEvent(seMute ? EventID.SE_Mute : EventID.SE_UnMute);
    }

    protected override void OnUpdate()
    {
        if (m_isInitialized && EngineCamera.main is { } camera)
            transform.position = camera.transform.position;
    }

    public void PostEvent(EventID eventID, SceneObject? gameObject = null)
    {
        if (eventID == EventID.None)
            return;
        // The |= keeps an earlier stop noted while other sounds are posted.
        m_isMusicStopped |= eventID is EventID.Stop_BGM or EventID.Stop_BGM_Fast or EventID.Stop_BGM_SLow;
        Sounds.Post((uint)eventID, gameObject ?? sceneObject);
    }

    /// <summary>Stays silent if the object goes before the delay is over.</summary>
    public void PostEvent(EventID eventID, float delaySecond, SceneObject? gameObject = null)
    {
        if (eventID != EventID.None)
            Sounds.Post((uint)eventID, delaySecond, gameObject ?? sceneObject);
    }

    /// <summary>Changes the music; what plays already goes on.</summary>
    public void PlayBGM(EventID eventID, EventID stopEventID = EventID.Stop_BGM)
    {
        // A scene may have stopped the piece without putting another one in its place.
        if (eventID == m_nowBGMEventID && !m_isMusicStopped)
            return;
        // With a default stop event this post sets m_isMusicStopped, so the flag may be cleared
        // only after it; otherwise the next call for the same piece would restart it.
        PostEvent(stopEventID);
        PostEvent(eventID);
        m_isMusicStopped = false;
        // A piece restarted after a stop is no change of music. If B followed A, then stopping and
        // playing B again leaves A as the previous piece.
        if (eventID == m_nowBGMEventID)
            return;
        m_beforeBGMEventID = m_nowBGMEventID;
        m_nowBGMEventID = eventID;
    }

    public EventID GetBeforeBGMID() => m_beforeBGMEventID;

    public static void LoadBank(string bankName)
    {
        var bundle = ResourceManager.BundleOfSounds(bankName);
        // Without a bank this does nothing and logs nothing, unlike the asynchronous way.
        if (resources.LoadAssetBundle<SoundBank>(bundle, SoundBank.ASSET, AssetBundleLoadType.Static) is { } bank)
            AddBank(bundle, bank);
    }

    /// <summary>Calls back when the bank is there, or when there is none.</summary>
    public static void LoadBankAsync(string bankName, Action callback)
    {
        var bundle = ResourceManager.BundleOfSounds(bankName);
        resources.LoadAssetBundleAsync<SoundBank>(bundle, SoundBank.ASSET, asset =>
        {
            if (asset is SoundBank bank)
                AddBank(bundle, bank);
            else
                Log.Warning($"Sound bank '{bankName}' is missing: the game stays silent.");
            // Runs in both cases because Initialize waits for it.
            callback();
        }, AssetBundleLoadType.Static);
    }

    public static void UnLoadBank(string bankName) => Sounds.RemoveBank(bankName);

    /// <summary>
    /// Clips are looked up by name in the bank's own bundle; the lookup gives null if that bundle
    /// cannot be opened.
    /// </summary>
    private static void AddBank(string bundle, SoundBank bank) =>
        Sounds.AddBank(bank, name => Bundle.Open(bundle)?.Load<SoundClip>(name));

    public void SetSwitch(string switchGroup, string switchState, SceneObject? gameObject = null) => Sounds.SetSwitch(switchGroup, switchState, gameObject ?? sceneObject);
    public static void SetState(string stateGroup, string state) => Sounds.SetState(stateGroup, state);
    public static void SetRTPValue(string rtpName, float value) => Sounds.SetParameter(rtpName, value);

    /// <summary>
    /// The number is padded to three digits: monster 7 with Dead gives "Play_2d_pv007_3D_Dead".
    /// </summary>
    public void PlayGlimbleVoice(SceneObject? gameObject, int monsterNo, int formNo, VoiceType type) =>
        PostEvent(EventName.GetID($"Play_2d_pv{monsterNo:D3}_3D{s_voiceEndings[(int)type]}"), gameObject);

    public void PlayGlimbleVoice2D(int monsterNo, int formNo, float delaySecond, SceneObject? gameObject = null) =>
        PostEvent(EventName.GetID($"Play_Voice_2d_pv{monsterNo:D3}"), delaySecond, gameObject);
}
