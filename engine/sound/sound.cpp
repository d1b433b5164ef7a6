/*
 * Plays effects and one track of music at a time, each on a channel of the speakers. Play and
 * PlayMusic make a voice, Start puts it in its channel, and Sing hands it to the speakers once its
 * delay is over. In the sound phase Advance counts down each voice and then ends it, repeats it or
 * goes on to the playlist's next track. The voices keep their own time, so all this also runs
 * without speakers. Changes of volume or pause reach the channels through ApplyCategories.
 */
#include "engine/sound/sound.h"

#include "engine/asset/assets.h"
#include "engine/base/numbers.h"
#include "engine/record/json.h"
#include "engine/scene/scene.h"

#include <cstring>

namespace engine {
namespace {

constexpr int MusicChannel = Speakers::MusicChannel;
/// A track that gives way to another fades out for so long, while the other one waits.
constexpr double FadeOutSeconds = 0.4;
/// An effect that joins so many others is played at half its power, so that a crowd isn't much louder than a few.
constexpr float Crowd = 4;

/// The start of a WAV file, as it must be for our speakers. The lengths are not looked at.
struct WaveHeader {
    // The fields leave no gaps and come to 44 bytes, so the start of a file can be copied straight
    // onto them.
    std::array<char, 4> riff{'R', 'I', 'F', 'F'};
    uint32_t fileLength = 0;
    std::array<char, 8> kind{'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
    uint32_t formatLength = 16;
    uint16_t encoding = 1;
    uint16_t channels = 2;
    uint32_t samplesPerSecond = SamplesPerSecond;
    uint32_t bytesPerSecond = sizeof(StereoSample) * SamplesPerSecond;
    uint16_t bytesPerSample = sizeof(StereoSample);
    uint16_t bitsPerSample = 16;
    std::array<char, 4> data{'d', 'a', 't', 'a'};
    uint32_t dataLength = 0;

    bool operator==(const WaveHeader&) const = default;
};

/// Empty if the file is of another kind.
std::span<const StereoSample> SamplesOf(std::string_view wave)
{
    WaveHeader header;
    if (wave.size() < sizeof header)
        return {};
    std::memcpy(&header, wave.data(), sizeof header);
    wave.remove_prefix(sizeof header);
    // The file's own lengths are put into the expected header, so that only the other fields can
    // differ.
    if (header != WaveHeader{.fileLength = header.fileLength, .dataLength = header.dataLength})
        return {};
    // The samples aren't copied: they stay in the bytes of the file, which must outlive them.
    return {reinterpret_cast<const StereoSample*>(wave.data()), wave.size() / sizeof(StereoSample)};
}

/// The first that can be played, from `track` on and going round; `track` is moved to it.
std::shared_ptr<const Sound> PlayableTrack(const Sound& playlist, size_t& track)
{
    const std::vector<std::string>& ids = playlist.file.playlist;
    // `track` counts on and is brought into range only for the lookup. From 2 in a list of three,
    // the order is 2, 0, 1; each is tried once at most.
    for (size_t tried = 0; tried < ids.size(); ++tried, ++track)
        if (auto sound = Load<Sound>(ids[track % ids.size()]))
            return sound;
    return nullptr;
}

} // namespace

Sound::Sound(std::string_view id, std::string_view text)
    : id(id), file(FromJson<File>(text, fmt::format("{}{}", id, Suffix)))
{
    if (!file.playlist.empty())
        return;
    if (!file.stream.empty()) {
        stream = Service<Assets>().Bytes(file.stream).value_or("");
        length = Saturate<size_t>(file.seconds * SamplesPerSecond);
        if (!stream.starts_with("OggS") || length == 0)
            throw DataError("{}{}/stream: \"{}\" is missing, no Ogg file, or has no seconds", id, Suffix, file.stream);
        return;
    }
    samples = SamplesOf(Service<Assets>().Bytes(file.samples).value_or(""));
    length = samples.size();
    if (samples.empty())
        throw DataError("{}{}/samples: \"{}\" is missing, or no stereo WAV file of 16 bits at {} Hz", id, Suffix,
                        file.samples, SamplesPerSecond);
}

void Sounds::StopThose(auto isMeant)
{
    for (int channel = 0; channel < Speakers::Channels; ++channel) {
        if (!voices[channel] || !isMeant(*voices[channel]))
            continue;
        voices[channel].reset();
        if (speakers)
            speakers->Stop(channel);
    }
}

Sounds::Sounds()
{
    // The packs hold the samples, so they have to outlive us.
    Service<Assets>();

    World::Current().onPaused.Listen(*this, [this](bool) { ApplyCategories(); });
    Service<Scene>().onUnloading.Listen(*this, [this] {
        StopThose([](const Voice& voice) { return !voice.isMusic && !voice.options.survivesSceneLoads; });
    });
    World::Current().RunAt(Phase::Sound, [this] {
        for (int channel = 0; channel < Speakers::Channels; ++channel)
            Advance(channel);
        if (speakers && speakers->TakeDeviceChange())
            onDeviceChanged();
    });
}

Sounds::~Sounds()
{
    StopAll();
}

void Sounds::Play(std::string_view id, const PlayOptions& options)
{
    // Effects leave the music's channel alone. If no other is free, the effect is dropped without
    // a word.
    const auto free = std::find(voices.begin() + MusicChannel + 1, voices.end(), std::nullopt);
    auto sound = Load<Sound>(id);
    if (sound && sound->samples.empty())
        LogError("\"{}\" can only be played as music", id);
    else if (sound && free != voices.end()) {
        const auto others = std::ranges::count_if(voices, [](const auto& one) { return one && !one->isMusic; });
        Voice voice{.sound = std::move(sound), .options = options};
        // Twelve others give a divisor of 2. Those already playing keep their volume.
        voice.options.volume /= std::sqrt(1 + others / Crowd);
        Start(static_cast<int>(free - voices.begin()), std::move(voice));
    }
}

void Sounds::PlayMusic(std::string_view id, const PlayOptions& options)
{
    Voice voice{.sound = Load<Sound>(id), .options = options, .isMusic = true};
    if (voice.sound && !voice.sound->file.playlist.empty()) {
        voice.playlist = voice.sound;
        voice.sound = PlayableTrack(*voice.playlist, voice.track);
    }
    // If a track is being heard, its voice is replaced but its channel isn't stopped: it fades
    // while the new one waits at least FadeOutSeconds. A track that is itself still waiting is cut
    // off, together with the one fading before it.
    if (const auto& old = voices[MusicChannel]; voice.sound && old && old->delayLeft <= 0) {
        voice.options.delay = std::max(options.delay, FadeOutSeconds);
        voice.volumeBefore = OwnVolume(*old);
    } else {
        StopThose([](const Voice& voice) { return voice.isMusic; });
    }
    Start(MusicChannel, std::move(voice));
}

void Sounds::Start(int channel, Voice voice)
{
    // A voice without a sound leaves the channel empty, which is how Advance ends one.
    voices[channel].reset();
    if (!voice.sound)
        return;
    voice.delayLeft = ToTicks(voice.options.delay);
    voices[channel] = std::move(voice);
    if (voices[channel]->delayLeft <= 0)
        Sing(channel);
}

void Sounds::Sing(int channel)
{
    Voice& voice = *voices[channel];
    const Sound& sound = *voice.sound;
    // A start beyond the end is taken back to it: nothing is played, and the next Advance finds
    // the time run out.
    const auto skipped = std::min(Saturate<size_t>(voice.options.startTime * SamplesPerSecond), sound.length);
    // A loop that starts in its middle is played to its end first.
    const bool endless = sound.file.loop && !voice.playlist && skipped == 0;
    // A track of a playlist is never endless, even if its file loops, or the next would not get
    // its turn. A sound of 3 seconds that starts at 1 and isn't endless has 2 seconds' worth of
    // ticks left.
    voice.timeLeft =
        endless ? std::numeric_limits<Ticks>::max() : (sound.length - skipped) * TicksPerSecond / SamplesPerSecond;

    if (speakers && skipped < sound.length) {
        const Category category = CategoryOf(voice);
        const float volume = OwnVolume(voice) * category.volume;
        if (sound.stream.empty())
            speakers->Play(channel, sound.samples.subspan(skipped), volume, endless);
        else
            speakers->Stream(sound.stream, static_cast<double>(skipped) / SamplesPerSecond, volume, endless);
        speakers->SetPaused(channel, category.paused);
    }
}

void Sounds::Advance(int channel)
{
    // While paused, neither the delay nor the time left runs on.
    if (!voices[channel] || CategoryOf(*voices[channel]).paused)
        return;
    Voice& voice = *voices[channel];
    if (voice.delayLeft > 0) {
        if ((voice.delayLeft -= FrameTicks) <= 0)
            Sing(channel);
        else if (voice.isMusic && speakers)
            speakers->SetVolume(channel, OwnVolume(voice) * CategoryOf(voice).volume);
        return;
    }
    if ((voice.timeLeft -= FrameTicks) > 0)
        return;

    // A copy is needed because Start clears the voice that `voice` refers to.
    Voice next = voice;
    // Delay and start time hold for the first round only. A loop that started in its middle can
    // thus become endless in the next.
    next.options.delay = next.options.startTime = 0;
    if (next.playlist)
        next.sound = PlayableTrack(*next.playlist, ++next.track);
    else if (!next.sound->file.loop)
        next.sound = nullptr;
    Start(channel, std::move(next));
}

int Sounds::CountPlaying(std::string_view id) const
{
    return std::ranges::count_if(voices, [&](const auto& voice) { return voice && voice->sound->id == id; });
}

std::string Sounds::CurrentTrack() const
{
    // During a change of tracks this is already the new one.
    return voices[MusicChannel] ? voices[MusicChannel]->sound->id : "";
}

void Sounds::Stop(std::string_view id)
{
    StopThose(
        [&](const Voice& voice) { return voice.sound->id == id || (voice.playlist && voice.playlist->id == id); });
}

void Sounds::StopCategory(std::string_view category)
{
    StopThose([&](const Voice& voice) { return voice.sound->file.category == category; });
}

void Sounds::StopAll()
{
    voices = {};
    for (int channel = 0; speakers && channel < Speakers::Channels; ++channel)
        speakers->Stop(channel);
}

void Sounds::SetCategoryVolume(std::string_view category, float volume)
{
    // Kept from 0 to 1; NaN fails the comparison and becomes 0.
    categories[std::string(category)].volume = volume > 0 ? std::min(volume, 1.0f) : 0;
    ApplyCategories();
}

float Sounds::CategoryVolume(std::string_view category) const
{
    const auto found = categories.find(category);
    return found == categories.end() ? 1 : found->second.volume;
}

void Sounds::SetVolume(std::string_view id, float volume)
{
    volumes[std::string(id)] = volume > 0 ? std::min(volume, 1.0f) : 0;
    ApplyCategories();
}

float Sounds::Volume(std::string_view id) const
{
    const auto found = volumes.find(id);
    return found == volumes.end() ? 1 : found->second;
}

void Sounds::SetCategoryPaused(std::string_view category, bool paused)
{
    categories[std::string(category)].paused = paused;
    ApplyCategories();
}

void Sounds::ResetDevice()
{
    // Nothing is taken up again after the reset: music has to be started anew.
    StopAll();
    if (speakers)
        speakers->Reset();
}

void Sounds::ApplyCategories()
{
    for (int channel = 0; speakers && channel < Speakers::Channels; ++channel) {
        if (const auto& voice = voices[channel]) {
            speakers->SetVolume(channel, OwnVolume(*voice) * CategoryOf(*voice).volume);
            speakers->SetPaused(channel, CategoryOf(*voice).paused);
        }
    }
}

float Sounds::OwnVolume(const Voice& voice) const
{
    if (voice.isMusic && voice.delayLeft > 0) {
        // What the channel plays meanwhile is the track before.
        const double faded = (voice.options.delay - ToSeconds(voice.delayLeft)) / FadeOutSeconds;
        // With a delay of 0.4 seconds and 0.1 left, `faded` is 0.75 and a quarter of the old
        // volume remains. In a longer delay the difference falls below zero, which the max turns
        // into silence.
        return voice.volumeBefore * static_cast<float>(std::max(1 - faded, 0.0));
    }
    // The factors multiply: a track at 0.5 in a playlist at 0.5 is heard at a quarter of its
    // option's volume.
    return voice.options.volume * Volume(voice.sound->id) * (voice.playlist ? Volume(voice.playlist->id) : 1);
}

Sounds::Category Sounds::CategoryOf(const Voice& voice) const
{
    const auto found = categories.find(voice.sound->file.category);
    Category category = found == categories.end() ? Category{} : found->second;
    // Changes only the copy, so a category's own pause outlasts the world's.
    category.paused |= World::Current().IsPaused();
    return category;
}

} // namespace engine
