/*
 * Turns arbitrary bytes into requests, chat messages and raw input for the decoders, and throws if
 * a reply would be of no use to a client. The first line names the path, and the rest become form
 * fields or, for the chat path, one message per line. Services and client live on between calls,
 * so an input meets the state that earlier ones left.
 */
#include "tests/backend/hostile_bytes.h"

#include "engine/app/temporary_folder.h"
#include "engine/asset/manifest.h"
#include "tests/support/chat_caller.h"

#include <sstream>

using namespace game;

namespace {

// Some readers get the bytes as they are, others get them properly compressed or encrypted first,
// so that they pass the outer layer and reach the parser behind it. Any exception but DataError
// escapes to the caller.
void TryReaders(const WireClient& client, std::string_view bytes)
{
    const std::function<void()> readers[] = {
        [&] { DecodeReply<DBData::UserInfo>(bytes); },
        [&] { DecodeReply<DBData::UserInfo>(Compress(bytes)); },
        [&] { client.cipher.DecryptPacked(bytes); },
        [&] { client.cipher.DecryptPacked(client.cipher.Encrypt(bytes)); },
        [&] { client.cipher.DecryptGoods(ToBase64(Compress(bytes))); },
        [&] { client.cipher.IsSigned(DecodeForm(bytes)); },
        [&] { Manifest::Read(bytes, "manifest"); },
        [&] { Address::Parse(bytes); },
    };
    for (const auto& read : readers) {
        try {
            read();
        } catch (const DataError&) {
            // Their proper answer.
        }
    }
}

Form FormOf(const WireClient& client, std::istream& lines)
{
    Form form;
    // A key runs up to the next '=', even across line ends, so a line without one becomes part of
    // the following key.
    for (std::string key, value; std::getline(lines, key, '=') && std::getline(lines, value);) {
        // The key's first character picks the encoding: "~postidx=7" becomes the secret field
        // postidx, and '*' a packed one. Purses are built from the number, where text that is none
        // gives 0.
        if (key == "money" || key == "data")
            form.push_back(
                {key, client.cipher.EncryptGoods({.diamond = atof(value.c_str()), .roulette = atoll(value.c_str())})});
        else if (key.starts_with('~'))
            form.push_back(client.Secret(key.substr(1), value));
        else if (key.starts_with('*'))
            form.push_back({key.substr(1), client.cipher.EncryptPacked(value)});
        else
            form.push_back({key, value});
    }
    return form;
}

void ExpectAnswer(backend::Services& services, const backend::Request& request)
{
    const backend::Response response = services.Handle(request).response.value();
    // A refusal is fine. What counts as a failure is status 500 or a binary reply that decodes to
    // no version.
    if (response.status == 500 || (response.contentType == "application/octet-stream" &&
                                   DecodeReply<DBData::BaseData>(response.body).version.empty()))
        throw std::logic_error("a reply that no client can use");
}

/// Each line is a message to the chat service.
void TryChat(backend::Services& services, const WireClient& client, std::istream& lines)
{
    ChatCaller caller(services, client.token);
    // Joining first lets the lines get past the checks for a connection that has not said hello or
    // is in no channel.
    caller.Join("world");
    for (std::string line; std::getline(lines, line);)
        caller.session->Receive(PackedIfJson<ChatRequest>(line));
}

} // namespace

void TryHostileBytes(std::string_view bytes, bool isThorough)
{
    // Declared before the services that keep their data in it, so it is destroyed after them.
    static const TemporaryFolder folder;
    static backend::Services services({.dataFolder = folder.path});
    static WireClient client(services);
    static int players = 0;
    // Now and then a new player begins, as one who never settles what he is owed grows large and slow.
    if (client.token.empty() || (isThorough && (client.Load().status != "SUCESS" || bytes.size() % 4 == 0)))
        client.LogIn(fmt::format("guest-{}", ++players));

    std::istringstream lines{std::string(bytes)};
    std::string name;
    std::getline(lines, name);
    if (name == ChatPath)
        return TryChat(services, client, lines);
    ExpectAnswer(services, client.Make(name, FormOf(client, lines)));
    if (!isThorough)
        return;

    TryReaders(client, bytes);
    backend::Request raw = client.Make(name);
    raw.body = bytes;
    // The same name is tried with the raw bytes in place of the client's form, as a GET without
    // them, and as a POST that carries nothing else of the client's.
    for (const backend::Request& request : {raw, {"GET", name}, {"POST", name, "", {}, raw.body}})
        ExpectAnswer(services, request);
}
