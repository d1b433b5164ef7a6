#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>

namespace engine {

/// All sounds are stereo at this rate; content/tools/sounds.py makes them so.
constexpr int SamplesPerSecond = 32000;

struct StereoSample {
    int16_t left;
    int16_t right;
};

/// Where sounds come out. Each of a fixed number of channels plays one at a time.
class Speakers {
public:
    static constexpr int Channels = 48;
    static constexpr int MusicChannel = 0;

    virtual ~Speakers() = default;

    /// The samples must stay where they are until the channel is stopped.
    virtual void Play(int channel, std::span<const StereoSample> samples, float volume, bool loop) = 0;
    /// Plays an Ogg Vorbis file on the music channel, decoding it as it goes. The file must stay where it is too.
    virtual void Stream(std::string_view file, double startTime, float volume, bool loop) = 0;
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
