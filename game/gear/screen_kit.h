#pragma once

#include "engine/scene/template.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/core/event_bus.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/equipment/gear_popup.h"
#include "game/ui/popup_openers.h"

/// What all the screens of this folder say often.
namespace game::ScreenKit {

inline PlayerData& Holdings()
{
    return *DataManager::Instance();
}

inline const Tables& Catalogue()
{
    return *TableManager::Instance();
}

inline void Tell(Text news)
{
    UIManager::Instance()->ShowToast(std::move(news));
}

/// "+3", and nothing for a level that was never raised.
inline Text LevelText(int64_t level)
{
    return level > 0 ? Raw(fmt::format("+{}", level)) : Text();
}

/// "x12".
inline Text TimesText(double count)
{
    return Raw(fmt::format("x{:.0f}", count));
}

inline Text Lines(std::span<const Text> lines)
{
    Text all;
    for (const Text& line : lines)
        all += &line == lines.data() ? line : Raw("\n") + line;
    return all;
}

} // namespace game::ScreenKit
