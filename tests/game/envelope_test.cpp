/*
 * Parses server replies and applies them to the one DataManager, which keeps state from reply to
 * reply. How much is copied depends on the use: Times, Login and Whole rise in that order, and a
 * field is taken from its own use upwards. The menu locks differ in that a reply replaces them as
 * a whole.
 */
#include "game/server/envelope.h"

#include "engine/record/json.h"
#include "game/data/data_manager.h"
#include "tests/support/test_world.h"

using namespace game;

namespace {

using EnvelopeTest = WorldTest;

TEST_F(EnvelopeTest, EachKeyReachesItsMemberFromItsUseOn)
{
    using enum EnvelopeUse;
    DataManager& data = *DataManager::Instance();
    const struct {
        std::string key;
        const std::string& member;
        EnvelopeUse since;
    } cases[] = {
        {"stime", data.sTime, Times},
        {"lastupdate", data.lastUpdate, Times},
        {"hottime", data.hotTime, Times},
        {"quit_title", data.quitTitle, Times},
        {"raid_season", data.raidSeason, Times},
        {"raidlock", data.raidLock, Login},
        {"goldbuff", data.goldBuff, Login},
        {"attackbuff", data.attackBuff, Login},
        {"majangbuff", data.majangBuff, Login},
        {"equipbuff", data.equipBuff, Login},
        {"goldbuff_date", data.goldBuffDate, Login},
        {"attackbuff_date", data.attackBuffDate, Login},
        {"majangbuff_date", data.majangBuffDate, Login},
        {"equipbuff_date", data.equipBuffDate, Login},
        {"refresh_time", data.refreshTime, Whole},
    };
    int year = 2030;
    for (const auto& [key, member, since] : cases) {
        // The year goes up with each case, from 2031, so a value written to the wrong member can't
        // pass for the expected one.
        const std::string value = fmt::format("{}-01-05 12:00:00", ++year);
        // Refusing unknown keys makes a misspelt key fail while parsing, instead of looking like a
        // field that wasn't copied.
        const auto envelope =
            FromJson<DBData::BaseData>(fmt::format(R"({{"{}": "{}"}})", key, value), key, UnknownKeys::Refuse);
        for (EnvelopeUse use : {Times, Login, Whole}) {
            // Tries the uses up to the first that counts. For "raidlock" Times must leave the
            // member alone and Login must fill it; Whole is not tried.
            if (use <= since) {
                ApplyEnvelope(envelope, use);
                EXPECT_EQ(member == value, use == since) << key;
            }
        }
    }
}

TEST_F(EnvelopeTest, EveryReplyReplacesTheLocks)
{
    const DataManager& data = *DataManager::Instance();
    const auto hear = [](std::string_view reply) {
        ApplyEnvelope(FromJson<DBData::BaseData>(reply, "reply", UnknownKeys::Skip), EnvelopeUse::Times);
    };
    // Spaces around the Y are ignored, but a small "y" and "N" lock nothing. The unknown name
    // "new" with its list must not spoil the rest.
    hear(R"({"rock": {"menu": {"roulette": " Y ", "dun10": "Y", "equip_w": "y", "mail": "N", "new": [1]}}})");
    // Starts below zero, so a number outside the list of features is asked for too and must read
    // as unlocked.
    for (int number = -1; number < 80; ++number) {
        const auto feature = static_cast<MenuLock>(number);
        EXPECT_EQ(data.IsMenuLock(feature), feature == MenuLock::ROULETTE || feature == MenuLock::DUNGEON10) << number;
    }

    // This reply has no menu, so the roulette lock of the reply before it must be gone.
    hear(R"({"rock": {"msg": "Back soon"}})");
    EXPECT_EQ(data.rock->msg, "Back soon");
    EXPECT_FALSE(data.IsMenuLock(MenuLock::ROULETTE));
    hear("{}");
    EXPECT_FALSE(data.rock);
}

} // namespace
