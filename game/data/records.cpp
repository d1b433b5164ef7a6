/*
 * Turns the account and the ability cores from the form in which they travel into the one the game
 * works with, parsing numbers that arrive as text.
 */
#include "game/data/records.h"

#include "engine/record/lenient.h"
#include "game/core/parse_number.h"

namespace game::GameData {
namespace {

// `what` names the value in the error's message.
int WholeNumber(std::string_view text, std::string_view what)
{
    if (const std::optional<int> number = ParseNumber<int>(text))
        return *number;
    throw DataError("The account's {} is no whole number: \"{}\"", what, text);
}

} // namespace

Account Account::From(const DBData::Account& wire)
{
    // A level that cannot be read leaves this 1 in place, since `IsReadable` keeps the error from
    // ending the load.
    int level = 1;
    IsReadable([&] { level = WholeNumber(wire.level, "level"); });
    return {
        .nick = wire.nick,
        .level = level,
        .stage = wire.stage,
        .maxStage = wire.maxStage,
        .maxRaid = wire.maxRaid,
        .draw = wire.draw,
        .drawOrora = wire.drawOrora,
        .adBlock = wire.adBlock,
        .chatBlock = wire.chatBlock,
        .petOpen = wire.petOpen,
        .isTester = wire.isTest,
        .jobPage = WholeNumber(wire.jobPage, "job page"),
        .maxDefense = WholeNumber(wire.maxDefense, "best defense"),
        .defenseTime = wire.defenseDate,
    };
}

void AbilityStatusData::Load(const DBData::AbilityStatusData& wire)
{
    step = wire.step;
    exp = wire.exp;
    data.Load(wire.data);
}

} // namespace game::GameData
