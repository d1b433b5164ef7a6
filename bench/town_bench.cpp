/*
 * Measures frames of a crowded town in which all the other players move, strike and cast. Crowd
 * brings a session into the town, places the copies around the player's own avatar and dresses
 * them. In each measured frame Act hands out the calls and positions that are due, and then the
 * picture is drawn. Both parts are timed, while the setting up is not.
 */
#include "bench/heap.h"
#include "bench/session.h"
#include "engine/scene/template.h"
#include "game/avatar/network_player.h"
#include "game/data/tables/table_manager.h"
#include "game/rooms/room_visit.h"

using namespace game;

namespace {

constexpr int MeasuredFrames = 1800;
constexpr int Columns = 8;
constexpr Vec2 Spacing{1.1f, 0.7f};
constexpr float StrollRadius = 0.6f;
constexpr int FramesPerPosition = 6;
constexpr int FramesPerSwing = 27;

/// A full channel, all of it in sight. The others are copies to which the calls are handed as the room client would.
struct Crowd : Session {
    Crowd()
    {
        Do("go TownScene");
        if (!RunUntil(NetworkPlayer::Own, 30))
            throw std::runtime_error("the town has no avatar");
        RunSeconds(3);
        middle = NetworkPlayer::Own()->Position();
        // Counts from 1 because the player's own avatar takes one of the channel's places.
        for (int member = 1; member < TownChannelPlayerCount; ++member) {
            Object& copy = *copies.emplace_back(&Instantiate(NetworkPlayer::TemplateName));
            // The numbers run from 1 to 28 and then repeat: member 5 wears "d_item6", member 27
            // "d_item28" and member 28 "d_item1" again.
            const auto item = [&](char kind) { return fmt::format("{}_item{}", kind, member % 28 + 1); };
            Tell(copy, "SetOtherPlayer", fmt::format("Member{}", member), item('d'), item('h'), item('w'),
                 std::string("NormalPet"), false, 1.0f, false);
            const TableData::OroraInfo& orora = *TableManager::Instance()->ororaInfoData.GetOrora(item('o'), 1);
            Tell(copy, "SetParentActiveForceSkin", orora.code, orora.ownType);
        }
    }

    // Packs each argument as a MessagePack value of its own, in the order given. The call is named
    // by a string, so the compiler notices neither a wrong name nor wrong arguments.
    static void Tell(Object& copy, std::string_view call, const auto&... arguments)
    {
        RoomCallBase::Deliver(copy, call, 0, true, std::array{ToMessagePack(arguments)...});
    }

    /// Each strolls, swings, and goes through all the skills, one in so many frames.
    void Act(int framesPerCast)
    {
        const auto& skills = TableManager::Instance()->skillInfoData.Rows();
        ++frame;
        for (int member = 0; member < std::ssize(copies); ++member) {
            Object& copy = *copies[member];
            // Each copy runs ahead of the one before, so that the casts spread over the whole
            // interval instead of falling into one frame. With 120 frames a cast and 30 copies,
            // the step would be 4 frames.
            const int own = frame + member * framesPerCast / std::ssize(copies);
            // Columns lie evenly about the middle, from -3.5 to 3.5, and rows start at -1. The
            // division by Columns is one of whole numbers: member 7 is in the first row, member 8
            // in the second.
            const Vec2 cell{member % Columns - (Columns - 1) / 2.0f, member / Columns - 1.0f};
            const Vec2 home = middle + Vec2{cell.x * Spacing.x, cell.y * Spacing.y};
            if (own % FramesPerPosition == 0)
                copy.Get<RoomView>()->receivedPosition = home + Vec2{StrollRadius * std::sin(own / 40.0f), 0};
            // The strikes go through 0, 1 and 2 in turn.
            if (own % FramesPerSwing == 0)
                Tell(copy, "BaseAttack", own / FramesPerSwing % 3, std::optional<Vec2>(), std::vector<int>(), false);
            if (own % framesPerCast == 0) {
                // Neighbours begin with different skills, and each copy takes the next one at its
                // next cast, wrapping at the table's end.
                const std::string& code = skills[(member + own / framesPerCast) % skills.size()].code;
                Tell(copy, "RPC_SkillProcess_Vector2", code, home);
                Tell(copy, "RPC_Skill", code);
                Tell(copy, "RPC_TorrandoDirection", std::optional(Vec2{1, 0}));
            }
        }
    }

    std::vector<Object*> copies;
    Vec2 middle;
    int frame = 0;
};

/// Six skills that are cast whenever they are ready make one cast in two seconds.
void TownOfThirtyCasting(benchmark::State& state)
{
    Crowd crowd;
    for (auto _ : state) {
        crowd.Act(state.range() * Session::FramesPerSecond);
        crowd.Picture();
    }
    // The whole heap after the last frame, not a difference.
    state.counters["heap_MB"] = HeapMegabytes();
}
// The number of frames is fixed, so both rates of casting are measured over the same stretch. Real
// time is used so that waiting for other threads counts as well.
BENCHMARK(TownOfThirtyCasting)
    ->ArgName("seconds_a_cast")
    ->Arg(2)
    ->Arg(6)
    ->Iterations(MeasuredFrames)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

} // namespace
