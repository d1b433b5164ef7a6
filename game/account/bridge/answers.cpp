/*
 * Parses the platform's text messages and hands each payload to a listener. OnEvent takes whole
 * messages, while OnEvent2 collects parts in splitMsgsMap until a payload is complete; both end in
 * Dispatch. That looks for a handler registered under the id, and falls back to the standing
 * listeners and slots for messages nobody asked for. Register must therefore run before a request
 * goes out, as its id is how the answer finds its way back.
 */
#include "game/account/bridge/answers.h"

#include "game/account/bridge/diagnostics.h"
#include "game/core/parse_number.h"
#include "game/core/system_util.h"

namespace game::KelvoPlus {
namespace {

// These limits bound what unfinished messages can hold in memory: at most 32 at a time, each of up
// to 1,048,576 payload bytes.
constexpr int MostParts = 1024;
constexpr size_t MostPayloadBytes = 1 << 20;
constexpr size_t MostSplitMessages = 32;

constexpr size_t PlainBars = 2;
constexpr size_t PartBars = 4;
constexpr std::string_view FailMark = "Fail";

constexpr std::pair<std::string_view, KPAnswers::Listeners KPAnswers::*> StandingListeners[] = {
    {"onViewClose", &KPAnswers::onViewClose},
    {"onViewError", &KPAnswers::onViewError},
    {"onReceiveNotification", &KPAnswers::onReceiveNotification},
    {"onForceClose", &KPAnswers::onForceClose},
    {"onInspection", &KPAnswers::onInspection},
    {"onCredentialStatus", &KPAnswers::onCredentialStatus},
};

/// A message cut at its first bars.
struct Message {
    // With two bars, "7|onLogin|a|b" gives the fields "7" and "onLogin" and the body "a|b", so a
    // payload may contain bars itself. Too few bars leave `fields` short, which the callers check.
    Message(std::string_view text, size_t mostBars)
    {
        for (size_t bar; fields.size() < mostBars && (bar = text.find('|')) != text.npos; text.remove_prefix(bar + 1))
            fields.emplace_back(text.substr(0, bar));
        body = text;
    }

    /// The body may hold an access token, or a piece of one.
    std::string ForLog() const
    {
        std::string text;
        for (const std::string& field : fields)
            text += field + '|';
        return text + KPUtils::Masked;
    }

    std::vector<std::string> fields;
    std::string body;
};

/// The handler is a copy, because its listener may put another in its place.
void Tell(KPEventHandler handler, std::string_view name, const std::string& payload)
{
    if (const auto& listener = name.find(FailMark) == name.npos ? handler.success : handler.fail)
        listener(payload);
}

} // namespace

std::string KPAnswers::Register(KPEventHandler handler, std::optional<Slot> slot)
{
    // The slot takes its copy before the handler is moved into the map. A handler without
    // listeners is stored as well, which silences the one before it.
    if (slot)
        slots[*slot] = handler;
    if (!handler.success && !handler.fail)
        return "";
    return handlerMap.emplace(SystemUtil::NewGuid(), std::move(handler)).first->first;
}

void KPAnswers::OnEvent(std::string_view msg)
{
    const Message message(msg, PlainBars);
    if (message.fields.size() < PlainBars)
        return LogError("OnEvent1 KPListener parse error. source:{},e:too few fields", message.ForLog());
    Dispatch(message.fields[0], message.fields[1], message.body);
}

void KPAnswers::OnEvent2(std::string_view msg)
{
    const Message part(msg, PartBars);
    KPUtils::Log("OnEvent2 Msg : " + part.ForLog());
    std::optional<std::string> payload;
    // The try covers only the assembling, so a DataError thrown by a listener in Dispatch is not
    // taken for a parse error.
    try {
        if (part.fields.size() < PartBars)
            throw DataError("too few fields");
        // A number that cannot be read becomes 0, which Assemble refuses.
        payload = Assemble(part.fields[0] + part.fields[1], ParseNumber<int>(part.fields[2]).value_or(0),
                           ParseNumber<int>(part.fields[3]).value_or(0), part.body);
    } catch (const DataError& error) {
        LogError("OnEveent2 KPListener parse error. source:{},e:{}", part.ForLog(), error.what());
    }
    if (payload)
        Dispatch(part.fields[0], part.fields[1], *payload);
}

std::optional<std::string> KPAnswers::Assemble(const std::string& key, int number, int count, std::string chunk)
{
    if (number < 1 || number > count || count > MostParts)
        throw DataError("there can be no such part");
    // When the table is full, parts of messages already begun are still taken; only a new message
    // is refused.
    if (!splitMsgsMap.contains(key) && splitMsgsMap.size() == MostSplitMessages)
        throw DataError("too many messages are unfinished");

    SplitMessage& message = splitMsgsMap.try_emplace(key, SplitMessage{count}).first->second;
    // A repeated part or a different count is refused, but the parts gathered so far stay.
    if (message.count != count || message.chunks.contains(number))
        throw DataError("it does not fit the parts before it");
    // The size is added up before the chunk is stored, and going over the limit discards the whole
    // message.
    if ((message.bytes += chunk.size()) > MostPayloadBytes) {
        splitMsgsMap.erase(key);
        throw DataError("the payload is too long");
    }
    message.chunks[number] = std::move(chunk);
    // Part numbers are distinct and lie between 1 and the count, so having as many chunks as the
    // count means none is missing. Parts 2, 3 and 1 of 3 complete on the third call.
    if (std::ssize(message.chunks) < count)
        return std::nullopt;

    std::string payload;
    // The map is ordered by part number, so the pieces join correctly whatever order they came in.
    for (const auto& [_, piece] : message.chunks)
        payload += piece;
    splitMsgsMap.erase(key);
    return payload;
}

void KPAnswers::Dispatch(const std::string& id, const std::string& name, const std::string& payload)
{
    // Extracting removes the handler before it is called, so it answers once, and its listener may
    // register another request.
    if (auto awaited = handlerMap.extract(id))
        return Tell(std::move(awaited.mapped()), name, payload);
    KPUtils::LogWarning("Unregistered callback handler: " + name);
    // Any other unknown id, such as that of a request already answered, goes no further than the
    // log.
    if (id == "main")
        DispatchUnasked(name, payload);
}

void KPAnswers::DispatchUnasked(const std::string& name, const std::string& payload)
{
    for (const auto& [callback, listeners] : StandingListeners)
        if (name == callback)
            return (this->*listeners)(payload);
    // "onLoginFail" is trimmed to "onLogin" to find the slot, but Tell gets the full name and so
    // picks the fail listener.
    if (const auto slot =
            FromName<Slot>(name.substr(0, name.size() - (name.ends_with(FailMark) ? FailMark.size() : 0))))
        return Tell(slots[*slot], name, payload);
    KPUtils::Log("Callback handler method : " + name);
}

} // namespace game::KelvoPlus
