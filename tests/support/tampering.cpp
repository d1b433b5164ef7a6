/*
 * Lets a test change HTTP replies on their way to the game. Tamper() puts a TamperedNetwork in
 * front of the World's network, which wraps the listener of each matching request so that the
 * change runs before the game hears the reply. Patched() builds such a change from JSON.
 */
#include "tests/support/tampering.h"

#include "engine/record/json.h"
#include "game/server/codec.h"

#include <nlohmann/json.hpp>

using namespace game;

namespace {

struct TamperedNetwork : Network {
    std::unique_ptr<Exchange> Send(HttpRequest request, HttpListener listener) override
    {
        if (times != 0 && request.address.find(part) != part.npos) {
            // Counts requests as they are sent: 2 goes to 1, then 0, and later ones pass
            // unchanged. A negative number stays as it is and never runs out.
            times -= times > 0;
            listener.onReply = [change = change, deliver = listener.onReply](HttpReply reply) {
                change(reply);
                deliver(std::move(reply));
            };
        }
        return honest->Send(std::move(request), std::move(listener));
    }

    std::unique_ptr<Socket> Connect(std::string address, SocketListener listener) override
    {
        return honest->Connect(std::move(address), std::move(listener));
    }

    std::shared_ptr<Network> honest;
    std::string part;
    ReplyChange change;
    int times = 0;
};

} // namespace

void Tamper(World& world, std::string part, ReplyChange change, int times)
{
    const auto tampered = std::make_shared<TamperedNetwork>();
    // A second Tamper() wraps the first, so both apply, the earlier change first.
    tampered->honest = std::exchange(world.platform.network, tampered);
    tampered->part = std::move(part);
    tampered->change = std::move(change);
    tampered->times = times;
}

ReplyChange Patched(std::string_view json)
{
    // `Json` keeps the order of members, and for that copies all of a reply several times over.
    using Unordered = nlohmann::json;
    return [patch = Unordered(ParseJson(json, "the patch"))](HttpReply& reply) {
        Unordered members = Unordered::from_msgpack(Decompress(reply.body));
        // A merge patch replaces the members it names, and null removes one.
        members.merge_patch(patch);
        std::string packed;
        Unordered::to_msgpack(members, packed);
        reply.body = Compress(packed);
    };
}
