/*
 * Builds form requests to the game's API, hands them to a transport function and decodes the body
 * that comes back into a typed reply. Logging in stores the token and the cipher that later
 * requests and encrypted form values draw on, so it comes before calls that need a player.
 * Building and sending are separate steps, so a test can change a request or send it twice.
 */
#pragma once

#include "backend/services.h"
#include "engine/asset/pack.h"
#include "engine/net/address.h"
#include "game/data/wire/player_replies.h"
#include "game/server/codec.h"

/// Speaks to the game server as the game does, without being a game: one call, one reply.
class WireClient {
public:
    /// Gives the body of the reply.
    using Transport = std::function<std::string(const backend::Request&)>;

    explicit WireClient(Transport transport) : transport(std::move(transport)) {}
    // Holds the services by reference, so they must outlive the client. Only the body is passed
    // on, not the HTTP status.
    explicit WireClient(backend::Services& services)
        : WireClient([&services](auto& request) { return services.Handle(request).response.value().body; })
    {}

    game::DBData::Login LogIn(std::string userId = "guest-1", std::string type = "guest", std::string accessToken = "")
    {
        const auto login = Post<game::DBData::Login>(
            "login", {{"userid", userId}, {"type", type}, {"accesstoken", accessToken}, {"nation", "KR"}});
        token = login.token;
        // The nonce is not reset, so it goes on rising through a second login.
        cipher = {Settings(), login.token, login.userIdx};
        return login;
    }

    /// Signed, if its path asks for that. `name` is the path without its folder and ending.
    backend::Request Make(std::string_view name, game::Form form = {})
    {
        const std::string path = fmt::format("/game/api/{}.php", name);
        // Signing works on the form itself, so it must come before the encoding. Only signed
        // requests use up a nonce: with an unsigned one between them, two signed ones get
        // FirstNonce and FirstNonce + 1. It is fixed here, so sending the same request again
        // repeats it.
        if (game::IsSignedPath(path))
            cipher.Sign(form, nonce++);
        return {"POST", path, "http://services.test", {{"Authorization", token}}, engine::EncodeForm(GetParam(form))};
    }

    template <class Reply = game::DBData::BaseData>
    Reply Send(const backend::Request& request)
    {
        return game::DecodeReply<Reply>(transport(request));
    }

    template <class Reply = game::DBData::BaseData>
    Reply Post(std::string_view name, game::Form form = {})
    {
        return Send<Reply>(Make(name, std::move(form)));
    }

    game::DBData::UserInfo Load() { return Post<game::DBData::UserInfo>("user_info"); }
    game::DBData::PostInfo Save(game::Form form)
    {
        return Post<game::DBData::PostInfo>("item_proc_v2", std::move(form));
    }

    // Encrypts with the cipher of the moment, so make these values after the login they are meant
    // for.
    game::FormValue Money(const game::DBData::Goods& goods) const { return {"money", cipher.EncryptGoods(goods)}; }
    game::FormValue Secret(std::string key, std::string_view text) const { return {key, cipher.Encrypt(text)}; }
    template <class Row>
    game::FormValue List(std::string key, const std::vector<Row>& rows) const
    {
        return {key, cipher.EncryptData(rows)};
    }

    static const game::WireSettings& Settings()
    {
        // The pack is read on the first call only; all clients share the result.
        static const auto settings = game::WireSettings::Read(
            engine::Pack(engine::PacksBesideProgram() / "builtin.tar").files.at(game::WireSettings::File));
        return settings;
    }

    Transport transport;
    std::string token;
    game::Cipher cipher{Settings(), "", ""};

private:
    int nonce = game::Cipher::FirstNonce;
};
