#pragma once

#include <cstdint>
#include <memory>
#include <span>

namespace engine {

/// All sounds are mono, 16 bits, at this rate; content/tools/sounds.py makes them so.
constexpr int SamplesPerSecond = 32000;

/// Where sounds come out. Each of a fixed number of channels plays one at a time.
class Speakers {
public:
    static constexpr int Channels = 48;

    virtual ~Speakers() = default;

    /// The samples must stay where they are until the channel is stopped.
    virtual void Play(int channel, std::span<const int16_t> samples, float volume, bool loop) = 0;
    virtual void Stop(int channel) = 0;
    virtual void SetVolume(int channel, float volume) = 0;
    virtual void SetPaused(int channel, bool paused) = 0;

    /// True once after an output device came or went.
    virtual bool TakeDeviceChange() = 0;
    /// Lets go of the device, with all channels stopped; the next sound opens whichever is the default then.
    virtual void Reset() = 0;
};

/// The machine's own. They open the device with the first sound, and stay silent if there is none.
std::shared_ptr<Speakers> MakeDeviceSpeakers();

} // namespace engine
