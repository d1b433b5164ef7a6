#include "engine/sound/speakers.h"

#include "engine/app/log.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <array>
#include <atomic>
#include <cmath>
#include <utility>

namespace engine {
namespace {

constexpr int SamplesPerBuffer = 512;

class DeviceSpeakers final : public Speakers {
public:
    ~DeviceSpeakers() override { Reset(); }

    void Play(int channel, std::span<const int16_t> samples, float volume, bool loop) override
    {
        if (state == State::Closed)
            Open();
        if (state != State::Open)
            return;
        Stop(channel);
        // The mixer only reads them.
        auto* const bytes = reinterpret_cast<Uint8*>(const_cast<int16_t*>(samples.data()));
        chunks[channel] = {.abuf = bytes, .alen = static_cast<Uint32>(samples.size_bytes()), .volume = MIX_MAX_VOLUME};
        SetVolume(channel, volume);
        Mix_PlayChannel(channel, &chunks[channel], loop ? -1 : 0);
    }

    void Stop(int channel) override
    {
        if (state == State::Open)
            Mix_HaltChannel(channel);
    }

    void SetVolume(int channel, float volume) override
    {
        if (state == State::Open)
            Mix_Volume(channel, static_cast<int>(std::lround(volume * MIX_MAX_VOLUME)));
    }

    void SetPaused(int channel, bool paused) override
    {
        if (state == State::Open)
            paused ? Mix_Pause(channel) : Mix_Resume(channel);
    }

    bool TakeDeviceChange() override { return deviceChanged.exchange(false); }

    void Reset() override
    {
        if (state == State::Closed)
            return;
        SDL_DelEventWatch(WatchDevices, this);
        if (std::exchange(state, State::Closed) == State::Open)
            Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

private:
    enum class State { Closed, Open, NoDevice };

    void Open()
    {
        const bool opened = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
                            Mix_OpenAudioDevice(SamplesPerSecond, AUDIO_S16SYS, 1, SamplesPerBuffer, nullptr, 0) == 0;
        state = opened ? State::Open : State::NoDevice;
        if (opened)
            Mix_AllocateChannels(Channels);
        else
            LogWarning("playing without sound: {}", SDL_GetError());
        SDL_AddEventWatch(WatchDevices, this);
    }

    static int WatchDevices(void* self, SDL_Event* event)
    {
        if ((event->type == SDL_AUDIODEVICEADDED || event->type == SDL_AUDIODEVICEREMOVED) && !event->adevice.iscapture)
            static_cast<DeviceSpeakers*>(self)->deviceChanged = true;
        return 0;
    }

    State state = State::Closed;
    std::array<Mix_Chunk, Channels> chunks{};
    std::atomic<bool> deviceChanged = false;
};

} // namespace

std::shared_ptr<Speakers> MakeDeviceSpeakers()
{
    return std::make_shared<DeviceSpeakers>();
}

} // namespace engine
