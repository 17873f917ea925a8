/*
 * Checks which pieces sound after the events that SoundManager is given, read by name from
 * Sounds.playing. The constructor opens the session, then the resources, then the sound manager,
 * and loads the common bank last. The tests cover a repeated and a stopped piece, the music of
 * each dungeon, and the change from a place to its boss.
 */
namespace Kelvo.Sound;

using Engine.Sound;
using Xunit;

public sealed class MusicTests
{
    private readonly SoundManager m_sound;

    public MusicTests()
    {
        Session.Begin();
        new SceneObject("ResourceManager").Add<ResourceManager>();
        m_sound = new SceneObject("SoundManager").Add<SoundManager>();
        SoundManager.LoadBank("common");
    }

    [Fact] // As before a second boss, whose music is that of the first.
    public void APieceThatWasStoppedCanBePlayedAgain()
    {
        m_sound.PlayBGM(EventID.Play_BGM_Boss_Stage);
        // Asking for the piece that already plays must not start it a second time.
        m_sound.PlayBGM(EventID.Play_BGM_Boss_Stage);
        Assert.Equal(["boss-clover-coast"], Sounds.playing);

        m_sound.PostEvent(EventID.Stop_BGM);
        Assert.Empty(Sounds.playing);
        m_sound.PlayBGM(EventID.Play_BGM_Boss_Stage);
        Assert.Equal(["boss-clover-coast"], Sounds.playing);
        Assert.Equal(EventID.None, m_sound.GetBeforeBGMID());
    }

    [Fact] // What one hears of a place beside its music leaves with it.
    public void EveryPlaceAndEveryBossHasMusicOfItsOwn()
    {
        var stages = ResourceManager.instance.LoadAssetBundle<StageSettingDataSet>("datas_stage", "StageSettingDataSet")!.m_datas;
        var heard = new HashSet<string>();
        foreach (var stage in stages.DistinctBy(static stage => stage.dungeonID).Where(static stage => stage.dungeonID != DungeonID.tutorial1))
        {
            // The state has to be set before the music starts, as one event may sound different
            // from place to place.
            SoundManager.SetState("Place", stage.dungeonID.ToString());
            foreach (var music in new[] { stage.m_stageBgmEventID, stage.m_bossBgmEventID })
            {
                m_sound.PlayBGM(music);
                // Add gives false for a name that was heard before, so two places with the same
                // first sound fail here.
                Assert.True(heard.Add(Sounds.playing.FirstOrDefault() ?? "silence"), $"{music} of {stage.dungeonID} sounds like another place: {string.Join(", ", Sounds.playing)}.");
                Assert.True(Sounds.playing.Count() is 1 or 2, $"{music} of {stage.dungeonID}: {string.Join(", ", Sounds.playing)}");
                for (var frame = 0; frame < 5; frame++) // the last piece fades
                    GameLoop.Step(.3f);
            }
        }
        // Each dungeon adds two names, its own and its boss's, so 24 stands for twelve dungeons.
        Assert.Equal(24, heard.Count);
    }

    [Fact]
    public void ThePlaceIsHeardWhileItsBossFights()
    {
        m_sound.PlayBGM(EventID.Play_BGM_Forest_1);
        m_sound.PlayBGM(EventID.Play_BGM_Boss_Stage, EventID.Stop_BGM_Fast);
        // The forest music is gone without a frame having passed, while the air of the place
        // stays.
        Assert.Equal(["air-wood", "boss-clover-coast"], Sounds.playing.Order());
    }
}
