#pragma once

#include "engine/sound/sound.h"
#include "game/core/constants.h"
#include "game/core/singletons.h"

namespace game {

/// The categories of sounds that follow each of the player's volumes.
struct SoundGroups {
    std::vector<std::string> bgmCategoryList{"music"};
    std::vector<std::string> effectCategoryList{"effect"};
    std::vector<std::string> voiceCategoryList{"voice"};
    std::vector<std::string> ingameVoiceCategoryList{"ingameVoice"};
    FIELDS(bgmCategoryList, effectCategoryList, voiceCategoryList, ingameVoiceCategoryList)
};

/// The game's way to its sounds: it limits the copies of an effect, and remembers the music and the volumes.
class AudioManager : public Singletons<AudioManager> {
public:
    static constexpr int UsualMostCopies = 3;

    /// Nothing while the sleep screen is up, or while so many copies play already.
    void Play(std::string_view id, double delay = 0, double startTime = 0, int maxSfxCount = UsualMostCopies);
    /// Knows no limits, and plays on through a change of scene.
    void PlayDontDestroySceneMove(std::string_view id, double delay = 0, double startTime = 0);

    void PlayBGM(std::string id, double delay = 0, double startTime = 0);
    void PlayPlayList(std::string id) { PlayBGM(std::move(id)); }
    /// The id of the track that plays; empty if none does.
    std::string GetCurrentMusic() const { return sounds.CurrentTrack(); }

    bool IsPlaying(std::string_view id) const { return sounds.CountPlaying(id) > 0; }
    void Stop(std::string_view id) { sounds.Stop(id); }
    void StopCategory(std::string_view category) { sounds.StopCategory(category); }
    /// Also what starts later waits, until the category goes on.
    void PauseCategory(std::string_view category, bool isPaused = true)
    {
        sounds.SetCategoryPaused(category, isPaused);
    }
    /// The music too, which a change of the device then does not bring back.
    void StopAll();

    /// Applies the stored volumes.
    void SetMasterVolume();
    void SetBGMVolume(float volume) { SetVolume(groups.bgmCategoryList, volume); }
    void SetSfxVolume(float volume) { SetVolume(groups.effectCategoryList, volume); }
    void SetVoiceVolume(float volume) { SetVolume(groups.voiceCategoryList, volume); }
    void SetIngameVoiceVolume(float volume) { SetVolume(groups.ingameVoiceCategoryList, volume); }

    /// Opens the output device anew and starts the music over.
    void DeviceReset();

private:
    void OnCreated() override;
    void SetVolume(const std::vector<std::string>& categories, float volume);

    Sounds& sounds = Service<Sounds>();
    SoundGroups groups;
    std::string currentMusic; ///< A track or a playlist.
};

/// An effect under the usual limits.
inline void PlaySound(std::string_view id)
{
    if (AudioManager* audio = AudioManager::Instance())
        audio->Play(id);
}

} // namespace game
