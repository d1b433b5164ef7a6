#pragma once

#include "engine/widget/text.h"
#include "game/game.h"

// A chat line is one text with colour tags. Its sender composes it, and it travels unchanged.

namespace game {

/// Where a player stands against the mutation boss. A rank below 1 is none.
struct ChatRanks {
    int week = 0;
    int day = 0;
    int myRank = 0; ///< The day's rank that the label shows.
    bool hasScore = false;
    int chatRankView = 0; ///< Up to this rank, it is shown also without a rank of the week.
};

std::string_view GetRankColorCode(int64_t rank);

// These remove the tags from what they are given.
std::string PlayerLine(const ChatRanks& ranks, std::string_view nickName, std::string_view text);
/// The same with the rank as a bare number.
std::string RaidLine(const ChatRanks& ranks, std::string_view nickName, std::string_view text);
std::string ItemLine(std::string_view nickName, std::string_view itemName);
std::string SystemLine(std::string_view text);

/// The whole text in the colour of the system.
std::string SystemColored(std::string_view text);
std::string NoticeLine(std::string_view content);

/// What a stranger has sent, made one line of a bearable length.
std::string Tamed(std::string_view content);
/// For a label: pairs of colour tags take effect, and all else is shown letter by letter.
Text ChatText(std::string_view line);
/// Shortened for the chat button.
std::string PreviewOf(std::string_view line);
/// The words of a player's line, without rank and name.
std::string SpokenPartOf(std::string_view line);

} // namespace game
