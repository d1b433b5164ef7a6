#pragma once

#include "engine/record/json.h"
#include "engine/record/msgpack.h"
#include "game/chat/chat_wire.h"
#include "tests/support/wire_client.h"

/// Lets hostile messages be written as JSON; any other bytes stay as they are.
template <class Record>
std::string PackedIfJson(std::string_view bytes)
{
    if (!bytes.starts_with('{') || !bytes.ends_with('}'))
        return std::string(bytes);
    try {
        return engine::ToMessagePack(engine::FromJson<Record>(bytes, "a hostile message"));
    } catch (const engine::DataError&) {
        return std::string(bytes);
    }
}

/// Speaks to the chat service as the game does, without being a game.
class ChatCaller {
public:
    static constexpr const char* ProjectId = "b84d07f3-92ac-4e61-8c25-71fa0d39e5b7";

    /// Shows the token at the door, but does not greet.
    ChatCaller(backend::Services& services, const std::string& token)
    {
        const auto hear = [this](std::string bytes) {
            if (!bytes.empty())
                heard.push_back(engine::FromMessagePack<game::ChatNews>(bytes));
        };
        session = services.OpenSocket({"GET", std::string(game::ChatPath)}, {hear, [this] { isClosed = true; }});
        session->Receive(token);
    }

    /// The last thing that the service has said in return.
    game::ChatNews Ask(const game::ChatRequest& request)
    {
        heard.clear();
        session->Receive(engine::ToMessagePack(request));
        return heard.empty() ? game::ChatNews{.error = game::ChatError::Invalid} : heard.back();
    }

    void Join(const std::string& channel)
    {
        Ask({game::ChatVerb::Hello, "", ProjectId});
        Ask({game::ChatVerb::Subscribe, channel});
    }

    game::ChatError Say(const std::string& channel, const std::string& line)
    {
        return Ask({game::ChatVerb::Line, channel, line}).error;
    }

    std::vector<game::ChatNews> heard;
    bool isClosed = false;
    std::unique_ptr<backend::SocketSession> session;
};
