#pragma once

#include "engine/app/world.h"
#include "engine/sound/speakers.h"

namespace engine {

/// What an id stands for: samples, a compressed track, or a playlist of other ids.
struct Sound {
    static constexpr std::string_view Suffix = ".sound.json";

    struct File {
        std::string samples; ///< The name of a WAV file.
        std::string stream;  ///< Or that of an Ogg Vorbis file, which only plays as music,
        double seconds = 0;  ///< and how long that is.
        std::string category;
        bool loop = false;
        std::vector<std::string> playlist;
        FIELDS(samples, stream, seconds, category, loop, playlist)
    };

    Sound(std::string_view id, std::string_view text);

    std::string id;
    File file;
    std::span<const StereoSample> samples;
    std::string_view stream;
    size_t length = 0; ///< In samples.
};

struct PlayOptions {
    float volume = 1;
    double delay = 0;
    double startTime = 0; ///< Seconds into the sound.
    bool survivesSceneLoads = false;
};

/// Plays a World's sounds and music. It counts their time itself, so it knows what plays even without speakers.
class Sounds : public Mortal {
public:
    Sounds();
    ~Sounds();

    /// An id that does not exist is an error. With all channels busy the sound is dropped.
    void Play(std::string_view id, const PlayOptions& options = {});
    /// A track, which loops, or a playlist, which goes round; either takes the place of the music that plays.
    void PlayMusic(std::string_view id, const PlayOptions& options = {});

    /// Those that wait for their delay count too.
    int CountPlaying(std::string_view id) const;
    /// The id of the track that plays; empty if none does.
    std::string CurrentTrack() const;

    void Stop(std::string_view id);
    void StopCategory(std::string_view category);
    void StopAll();

    void SetCategoryVolume(std::string_view category, float volume);
    float CategoryVolume(std::string_view category) const;
    /// Of all its copies, also those that come later.
    void SetVolume(std::string_view id, float volume);
    float Volume(std::string_view id) const;
    void SetCategoryPaused(std::string_view category, bool paused);

    /// Stops everything and opens the output device anew.
    void ResetDevice();
    Event<> onDeviceChanged;

private:
    struct Category {
        float volume = 1;
        bool paused = false;
    };

    struct Voice {
        std::shared_ptr<const Sound> sound;
        std::shared_ptr<const Sound> playlist;
        size_t track = 0;
        PlayOptions options;
        bool isMusic = false;
        float volumeBefore = 1; ///< That of the track which fades out during the delay.
        Ticks delayLeft = 0;
        Ticks timeLeft = 0;
    };

    void Start(int channel, Voice voice);
    void Sing(int channel);
    void Advance(int channel);
    void StopThose(auto isMeant);
    void ApplyCategories();
    /// Of what its channel plays at the moment, without its category's.
    float OwnVolume(const Voice& voice) const;
    Category CategoryOf(const Voice& voice) const;

    std::shared_ptr<Speakers> speakers = World::Current().platform.speakers;
    std::array<std::optional<Voice>, Speakers::Channels> voices;
    std::map<std::string, Category, std::less<>> categories;
    std::map<std::string, float, std::less<>> volumes; ///< By id, of those that were set.
};

} // namespace engine
