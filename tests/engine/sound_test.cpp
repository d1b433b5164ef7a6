/*
 * Plays sounds and music through the game's sound service and checks both what the service reports
 * and which calls reach the speakers. The fixture puts a recorder in place of the platform's
 * speakers and adds small sound files of known length. A test then calls TheSounds(), lets time
 * pass with RunSeconds and looks at the recorder's map of channels. An entry in that map lasts
 * until Stop, so an empty map means that nothing is heard, even where the service still counts a
 * sound.
 */
#include "engine/scene/scene.h"
#include "engine/sound/sound.h"
#include "tests/support/logged_errors.h"
#include "tests/support/test_world.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct RecordingSpeakers : Speakers {
    struct Channel {
        size_t samples;
        float volume;
        bool loop;
        bool paused = false;
        double startTime = 0;
    };

    void Play(int channel, std::span<const StereoSample> samples, float volume, bool loop) override
    {
        // Replaces the whole entry, so a channel that is used again starts unpaused and with a
        // start time of 0.
        playing[channel] = {samples.size(), volume, loop};
    }
    void Stream(std::string_view, double startTime, float volume, bool loop) override
    {
        // A stream hands over no samples, hence the 0. It takes no channel number either, so the
        // recorder files it under MusicChannel, and a new stream overwrites the one before.
        playing[MusicChannel] = {.samples = 0, .volume = volume, .loop = loop, .startTime = startTime};
    }
    void Stop(int channel) override { playing.erase(channel); }
    // The subscript creates an entry if there is none. A volume or pause call for a stopped
    // channel would therefore show up as a playing one and upset the checks for an empty map.
    void SetVolume(int channel, float volume) override { playing[channel].volume = volume; }
    void SetPaused(int channel, bool paused) override { playing[channel].paused = paused; }
    bool TakeDeviceChange() override { return false; }
    void Reset() override {}

    std::map<int, Channel> playing;
};

/// A WAV file that begins as the game's own do.
std::string SecondOfSilence()
{
    const Assets& assets = Service<Assets>();
    // The names come back without their ending, so it is added again. At least one WAV file must
    // be shipped, as front() needs a list that is not empty.
    const std::string_view shipped = *assets.Bytes(assets.NamesEndingIn(".wav").front() + ".wav");
    // The first 44 bytes are the usual length of a WAV header up to the samples. Borrowing them
    // gives the format the game expects, and the zeros after them are one second of stereo
    // silence.
    return std::string(shipped.substr(0, 44)) + std::string(sizeof(StereoSample) * SamplesPerSecond, '\0');
}

struct SoundTest : WorldTest {
    SoundTest()
    {
        // Members are initialised before this body runs, so the recorder exists although it is
        // declared further down. Ownership is shared: the test can still read it while the world
        // uses it.
        world.platform.speakers = speakers;
        Assets& assets = Service<Assets>();
        assets.AddFile("second.wav", SecondOfSilence());
        assets.AddFile("ping.sound.json", R"({"samples": "second.wav", "category": "effect"})");
        // These four bytes mark an Ogg stream but hold no audio, so the one second that a track
        // lasts has to come from "seconds" in its description.
        assets.AddFile("second.ogg", "OggS");
        for (const std::string track : {"one", "two"})
            assets.AddFile(track + ".sound.json",
                           R"({"stream": "second.ogg", "seconds": 1, "category": "music", "loop": true})");
        assets.AddFile("both.sound.json", R"({"playlist": ["one", "two"]})");
        // An object without children, which serves as the scene to load in the test of scene
        // changes.
        assets.AddFile("Empty.json", "{}");
    }

    static Sounds& TheSounds() { return Service<Sounds>(); }

    std::shared_ptr<RecordingSpeakers> speakers = std::make_shared<RecordingSpeakers>();
};

TEST_F(SoundTest, ASoundCountsFromItsCallToItsEnd)
{
    // Starting 0.25 s into a one-second sound leaves 0.75 s, and the delay puts its end at 0.5 +
    // 0.75 = 1.25 s. The checks at 1.2 s and 1.3 s lie on either side of that. During the delay
    // the sound already counts, though no channel is in use.
    TheSounds().Play("ping", {.delay = 0.5, .startTime = 0.25});
    EXPECT_EQ(TheSounds().CountPlaying("ping"), 1);
    EXPECT_TRUE(speakers->playing.empty());
    RunSeconds(1.2);
    // The speakers get just the samples after the start time. Multiplying before dividing keeps
    // the integer division from losing anything.
    EXPECT_EQ(speakers->playing.begin()->second.samples, SamplesPerSecond * 3u / 4);
    EXPECT_EQ(TheSounds().CountPlaying("ping"), 1);
    RunSeconds(0.1);
    EXPECT_EQ(TheSounds().CountPlaying("ping"), 0);
}

TEST_F(SoundTest, APlaylistGoesRoundUntilATrackTakesItsPlace)
{
    std::vector<std::string> heard;
    TheSounds().PlayMusic("both");
    for (int second = 0; second < 5; ++second) {
        // The playlist would reach "two" at this second anyway. The difference shows one second
        // later: the playlist would be back at "one", while the single track loops and stays
        // "two".
        if (second == 3)
            TheSounds().PlayMusic("two");
        heard.push_back(TheSounds().CurrentTrack());
        RunSeconds(1);
    }
    EXPECT_THAT(heard, ElementsAre("one", "two", "one", "two", "two"));
    EXPECT_EQ(speakers->playing.size(), 1u);
}

// The expected volumes are products. "one" plays at 0.5 for its category times 0.5 of its own, so
// 0.25, and "two" at 0.5 times 1. CurrentTrack names the new track at once, while the speakers
// still carry the old one.
TEST_F(SoundTest, ATrackFadesOutBeforeTheNextBegins)
{
    TheSounds().SetCategoryVolume("music", 0.5f);
    TheSounds().SetVolume("one", 0.5f);
    TheSounds().PlayMusic("one");
    TheSounds().PlayMusic("two", {.startTime = 0.25});
    EXPECT_EQ(TheSounds().CurrentTrack(), "two");

    RunSeconds(0.2);
    EXPECT_EQ(speakers->playing.at(Speakers::MusicChannel).startTime, 0) << "the first is still heard";
    // Pausing and resuming in the middle of the fade must not bring back the full volume. After
    // 0.2 s about half of 0.25 is left, which is 0.125, and the tolerance allows for the length of
    // a step.
    world.SetPaused(true);
    world.SetPaused(false);
    EXPECT_NEAR(speakers->playing.at(Speakers::MusicChannel).volume, 0.125, 0.015);
    RunSeconds(0.3);
    // The start time tells the two tracks apart: "one" began at 0 and "two" was asked for at 0.25.
    EXPECT_EQ(speakers->playing.at(Speakers::MusicChannel).startTime, 0.25);
    EXPECT_EQ(speakers->playing.at(Speakers::MusicChannel).volume, 0.5f);

    TheSounds().PlayMusic("one");
    TheSounds().Stop("one");
    EXPECT_TRUE(speakers->playing.empty()) << "the fading track ends with the one that waits";
}

TEST_F(SoundTest, ATrackBegunInItsMiddleLoopsFromItsStartAndIsNeverAnEffect)
{
    // A quarter of a second is left of the track, so after 0.3 s it has passed its end. A start
    // time of 0 then shows that it was streamed anew from the beginning and not from 0.75 again.
    TheSounds().PlayMusic("one", {.startTime = 0.75});
    EXPECT_EQ(speakers->playing.at(Speakers::MusicChannel).startTime, 0.75);
    RunSeconds(0.3);
    EXPECT_EQ(speakers->playing.at(Speakers::MusicChannel).startTime, 0);
    EXPECT_TRUE(speakers->playing.at(Speakers::MusicChannel).loop);

    const LoggedErrors errors;
    TheSounds().Play("two");
    EXPECT_EQ(TheSounds().CountPlaying("two"), 0);
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("only be played as music")));
}

TEST_F(SoundTest, VolumeAndPauseReachWhatAlreadyPlays)
{
    TheSounds().Play("ping", {.volume = 0.5f});
    // A map does not move its entries, so this reference holds until the channel is erased. The
    // sound must not be stopped before the last check below.
    const auto& channel = speakers->playing.begin()->second;
    TheSounds().SetCategoryVolume("effect", 0.5f);
    EXPECT_EQ(channel.volume, 0.25f);
    TheSounds().SetVolume("ping", 0.5f);
    // Silencing another sound must leave this one at 0.5 × 0.5 × 0.5 = 0.125. Powers of two are
    // exact in floating point, so the values can be compared without a tolerance.
    TheSounds().SetVolume("one", 0);
    EXPECT_EQ(channel.volume, 0.125f);
    TheSounds().PlayMusic("both");
    TheSounds().SetVolume("one", 0.5f);
    // The playlist's volume multiplies that of the track: 0.5 × 0.5 = 0.25. The earlier 0 for
    // "one" was replaced by the later call and no longer counts.
    TheSounds().SetVolume("both", 0.5f);
    EXPECT_EQ(speakers->playing.at(Speakers::MusicChannel).volume, 0.25f) << "a playlist turns its tracks down";

    TheSounds().SetCategoryPaused("effect", true);
    // Twice the length of the sound. It is still counted afterwards because a paused category does
    // not use up its time.
    RunSeconds(2);
    TheSounds().SetCategoryPaused("effect", false);
    EXPECT_EQ(TheSounds().CountPlaying("ping"), 1);
    world.SetPaused(true);
    EXPECT_TRUE(channel.paused);
}

TEST_F(SoundTest, ACategoryIsStoppedAlone)
{
    TheSounds().Play("ping");
    TheSounds().PlayMusic("both");
    TheSounds().StopCategory("effect");
    EXPECT_EQ(TheSounds().CountPlaying("ping"), 0);
    EXPECT_EQ(TheSounds().CurrentTrack(), "one");
    TheSounds().StopCategory("music");
    EXPECT_TRUE(speakers->playing.empty());
}

TEST_F(SoundTest, ACrowdOfEffectsIsHardlyLouderThanAFewButTheMusicStays)
{
    // Adds the squares of the volumes, a measure of loudness for sounds that are unrelated to each
    // other. The music channel counts as 0, so the limit can be checked for effects alone.
    const auto power = [this] {
        float sum = 0;
        for (const auto& [number, channel] : speakers->playing)
            sum += number == Speakers::MusicChannel ? 0 : channel.volume * channel.volume;
        return sum;
    };
    TheSounds().Play("ping");
    EXPECT_EQ(power(), 1);
    for (int other = 0; other < 20; ++other)
        TheSounds().Play("ping");
    // At full volume 21 effects would add up to 21. The service has to turn them down until the
    // sum lies between 4 and 8.
    EXPECT_THAT(power(), testing::AllOf(testing::Gt(4), testing::Lt(8)));
    TheSounds().PlayMusic("one");
    EXPECT_EQ(speakers->playing.at(Speakers::MusicChannel).volume, 1);
}

TEST_F(SoundTest, OnlyMusicAndMarkedSoundsOutlastTheScene)
{
    TheSounds().PlayMusic("one");
    TheSounds().Play("ping");
    // Both calls play the same id, so a count of 1 after the load means that the mark belongs to
    // the single call and not to the sound.
    TheSounds().Play("ping", {.survivesSceneLoads = true});
    Service<Scene>().Load("Empty");
    EXPECT_EQ(TheSounds().CountPlaying("ping"), 1);
    EXPECT_EQ(TheSounds().CurrentTrack(), "one");
}

TEST_F(SoundTest, APlaylistPassesOverTracksThatAreMissingOrWouldBeNoise)
{
    // The place of the channel count in a WAV header. Overwriting its low byte with 1 turns the
    // stereo file into a mono one, which the service refuses.
    constexpr size_t ChannelCountAt = 22;
    Assets& assets = Service<Assets>();
    assets.AddFile("mono.wav", SecondOfSilence().replace(ChannelCountAt, 1, "\1"));
    assets.AddFile("narrow.sound.json", R"({"samples": "mono.wav"})");
    assets.AddFile("raw.sound.json", R"({"stream": "second.wav", "seconds": 1})");
    assets.AddFile("holes.sound.json", R"({"playlist": ["gone", "one", "narrow", "raw", "two"]})");

    const LoggedErrors errors;
    TheSounds().PlayMusic("holes");
    // Three seconds take the playlist past its end, so the bad entries come up more than once.
    // Still there is one error for each, in the order in which they were first met.
    for (const std::string track : {"one", "two", "one"}) {
        EXPECT_EQ(TheSounds().CurrentTrack(), track);
        RunSeconds(1);
    }
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("gone.sound.json"), HasSubstr("narrow.sound.json/samples"),
                                          HasSubstr("raw.sound.json/stream")));
}

TEST_F(SoundTest, AnUnknownIdIsOneErrorAndEveryShippedOneLoads)
{
    // A playlist names its tracks by id, so a track that is missing would not be noticed by
    // loading the playlist alone.
    for (const std::string& id : Service<Assets>().NamesEndingIn(Sound::Suffix))
        for (const std::string& track : Load<Sound>(id)->file.playlist)
            EXPECT_TRUE(Load<Sound>(track));

    const LoggedErrors errors;
    TheSounds().Play("pong");
    // The second request for the same unknown id, now as music, must add no second line to the
    // log.
    TheSounds().PlayMusic("pong");
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("pong.sound.json")));
}

} // namespace
