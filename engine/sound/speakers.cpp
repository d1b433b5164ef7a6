/*
 * Plays sounds and music through SDL_mixer, opening the device when the first of them starts.
 * Sounds go to the mixer as samples, one chunk per channel, while music is a stream that it
 * decodes as it plays. The mixer keeps music apart from its numbered channels, so the music
 * channel can mean either, and whether `stream` is set decides which of the two a call reaches.
 * Without a device, Play and Stream return early until Reset allows a new attempt.
 */
#include "engine/sound/speakers.h"

#include "engine/base/log.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <array>
#include <atomic>
#include <cmath>
#include <utility>

namespace engine {
namespace {

// 1024 / 32000 = 0.032, so a buffer holds 32 ms of sound.
constexpr int SamplesPerBuffer = 1024;
/// A loop begins in the middle of its own last echo, which would click if it came in at once.
constexpr int FadeInMilliseconds = 120;

int MixerVolume(float volume)
{
    return static_cast<int>(std::lround(volume * MIX_MAX_VOLUME));
}

class DeviceSpeakers final : public Speakers {
public:
    ~DeviceSpeakers() override { Reset(); }

    void Play(int channel, std::span<const StereoSample> samples, float volume, bool loop) override
    {
        if (!Open())
            return;
        // The mixer may still be reading this channel's chunk, which is overwritten below. On the
        // music channel this also drops a stream, so that the volume set below reaches the channel
        // instead.
        Stop(channel);
        // The mixer only reads them.
        auto* const bytes = reinterpret_cast<Uint8*>(const_cast<StereoSample*>(samples.data()));
        // The mixer keeps a pointer to the chunk while it plays, so the chunk lives in a member.
        // Its own volume stays at the maximum and leaves the loudness to the channel.
        chunks[channel] = {.abuf = bytes, .alen = static_cast<Uint32>(samples.size_bytes()), .volume = MIX_MAX_VOLUME};
        SetVolume(channel, volume);
        Mix_PlayChannel(channel, &chunks[channel], loop ? -1 : 0);
    }

    void Stream(std::string_view file, double startTime, float volume, bool loop) override
    {
        if (!Open())
            return;
        Stop(MusicChannel);
        // Nothing is copied: the mixer reads from the caller's bytes. `true` makes it free the
        // SDL_RWops around them, not the bytes.
        stream.reset(Mix_LoadMUSType_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), MUS_OGG, true));
        music = {.loops = loop};
        SetVolume(MusicChannel, volume);
        if (!stream || Mix_FadeInMusicPos(stream.get(), loop ? -1 : 0, FadeInMilliseconds, startTime) != 0)
            LogWarning("playing without music: {}", SDL_GetError());
        // Needed again after SetVolume, because starting the track undoes a pause made before it.
        PauseOrResumeMusic();
    }

    void Stop(int channel) override
    {
        if (IsStreaming(channel))
            stream.reset();
        else if (state == State::Open)
            Mix_HaltChannel(channel);
    }

    void SetVolume(int channel, float volume) override
    {
        if (IsStreaming(channel)) {
            Mix_VolumeMusic(MixerVolume(volume));
            // Judged after rounding: 0.003 * 128 = 0.384 becomes 0 and is silent, 0.004 * 128 =
            // 0.512 becomes 1 and is not.
            music.isSilent = MixerVolume(volume) == 0;
            PauseOrResumeMusic();
        } else if (state == State::Open) {
            Mix_Volume(channel, MixerVolume(volume));
        }
    }

    void SetPaused(int channel, bool paused) override
    {
        if (IsStreaming(channel)) {
            music.isPaused = paused;
            PauseOrResumeMusic();
        } else if (state == State::Open) {
            paused ? Mix_Pause(channel) : Mix_Resume(channel);
        }
    }

    bool TakeDeviceChange() override { return deviceChanged.exchange(false); }

    void Reset() override
    {
        if (state == State::Closed)
            return;
        // Music has to be freed while the mixer is still open.
        stream.reset();
        SDL_DelEventWatch(WatchDevices, this);
        if (std::exchange(state, State::Closed) == State::Open)
            Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

private:
    enum class State { Closed, Open, NoDevice };

    struct Music {
        bool loops = false;
        bool isPaused = false;
        bool isSilent = false;
    };

    /// Nobody can tell where a silent loop stands, so it need not be decoded.
    void PauseOrResumeMusic() const
    {
        // A silent track that plays only once runs on, so that it still reaches its end.
        music.isPaused || (music.loops && music.isSilent) ? Mix_PauseMusic() : Mix_ResumeMusic();
    }

    bool IsStreaming(int channel) const { return channel == MusicChannel && stream; }

    /// Tries only once. False if there is no device.
    bool Open()
    {
        if (state != State::Closed)
            return state == State::Open;
        const bool opened = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
                            Mix_OpenAudioDevice(SamplesPerSecond, AUDIO_S16SYS, 2, SamplesPerBuffer, nullptr, 0) == 0;
        state = opened ? State::Open : State::NoDevice;
        if (opened)
            Mix_AllocateChannels(Channels);
        else
            LogWarning("playing without sound: {}", SDL_GetError());
        // Watches even after a failure, so that a device that comes later can be noticed.
        SDL_AddEventWatch(WatchDevices, this);
        return opened;
    }

    static int WatchDevices(void* self, SDL_Event* event)
    {
        if ((event->type == SDL_AUDIODEVICEADDED || event->type == SDL_AUDIODEVICEREMOVED) && !event->adevice.iscapture)
            static_cast<DeviceSpeakers*>(self)->deviceChanged = true;
        return 0;
    }

    State state = State::Closed;
    std::array<Mix_Chunk, Channels> chunks{};
    std::unique_ptr<Mix_Music, decltype(&Mix_FreeMusic)> stream{nullptr, Mix_FreeMusic};
    Music music;
    // Atomic because SDL may call the watcher on another thread.
    std::atomic<bool> deviceChanged = false;
};

} // namespace

std::shared_ptr<Speakers> MakeDeviceSpeakers()
{
    return std::make_shared<DeviceSpeakers>();
}

} // namespace engine
