/*
 * Passes requests for sounds on to the engine and keeps what has to be said to it again: the
 * category lists, read once at creation, and the id of the music last asked for. `PlayBGM` sets
 * that id and `StopAll` clears it, so `DeviceReset` knows what to start over.
 */
#include "game/core/audio_manager.h"

#include "game/core/option_keys.h"
#include "game/core/prefs_util.h"
#include "game/core/shipped_settings.h"
#include "game/core/sleep_state.h"

namespace game {

void AudioManager::OnCreated()
{
    groups = ShippedSettings<SoundGroups>("SoundSettings.json");
    sounds.onDeviceChanged.Listen(*this, [this] { DeviceReset(); });
}

void AudioManager::Play(std::string_view id, double delay, double startTime, int maxSfxCount)
{
    // A limit of 0 means the usual one, with which a fourth copy is dropped, not queued.
    if (!Service<SleepState>().sleepMode &&
        sounds.CountPlaying(id) < (maxSfxCount == 0 ? UsualMostCopies : maxSfxCount))
        sounds.Play(id, {.delay = delay, .startTime = startTime});
}

void AudioManager::PlayDontDestroySceneMove(std::string_view id, double delay, double startTime)
{
    sounds.Play(id, {.delay = delay, .startTime = startTime, .survivesSceneLoads = true});
}

void AudioManager::PlayBGM(std::string id, double delay, double startTime)
{
    sounds.PlayMusic(id, {.delay = delay, .startTime = startTime});
    // Moved only after the engine has read it; the other way round it would get a moved-from
    // string.
    currentMusic = std::move(id);
}

void AudioManager::StopAll()
{
    sounds.StopAll();
    currentMusic.clear();
}

void AudioManager::SetMasterVolume()
{
    SetBGMVolume(PrefsUtil::Get(PrefsKey::MusicVolume));
    SetSfxVolume(PrefsUtil::Get(PrefsKey::EffectVolume));
    SetVoiceVolume(PrefsUtil::GetFloat("VOICE_VOLUME", 100) / 100);
    SetIngameVoiceVolume(PrefsUtil::GetFloat("INGAMEVOICE_VOLUME", 100) / 100);
}

void AudioManager::SetVolume(const std::vector<std::string>& categories, float volume)
{
    for (const std::string& category : categories)
        sounds.SetCategoryVolume(category, volume);
}

void AudioManager::DeviceReset()
{
    sounds.ResetDevice();
    // The music starts without the delay and start time it was first given.
    if (!currentMusic.empty())
        sounds.PlayMusic(currentMusic);
}

} // namespace game
