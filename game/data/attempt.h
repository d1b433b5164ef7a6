#pragma once

#include "game/game.h"

#include <variant>

namespace game {

/// How an attempt to buy something has ended. One that was refused has changed nothing.
template <class Result = std::monostate>
struct Attempt {
    std::string_view refusal; ///< The source text that tells the player why; empty on success.
    Result result{};

    explicit operator bool() const { return refusal.empty(); }
};

constexpr std::string_view TooFewSoulstones = "소울스톤이 부족합니다.";
constexpr std::string_view TooFewMoonstones = "달의원석이 부족합니다.";
constexpr std::string_view LastLevelReached = "최대 레벨에 도달했습니다.";
/// For what is still locked, or lacks its price or its values in the tables.
constexpr std::string_view NotOffered = "지금은 이용할 수 없습니다.";
constexpr std::string_view AlreadyOpened = "이미 개방된 스킬입니다.";
constexpr std::string_view MaterialsMismatch = "재료 정보가 일치하지 않습니다.";
constexpr std::string_view SkillWithoutRecord = "구현되지 않은 스킬입니다.";

} // namespace game
