/*
 * Keeps a list of connected phones and sends each push message, as JSON, to those whose topic
 * equals its `from`. A phone enters itself in the list when it is made and leaves it when
 * destroyed, so the relay must outlive its sessions.
 */
#include "backend/push_relay.h"

#include "engine/record/json.h"

namespace backend {
namespace {

constexpr size_t MostPhones = 1000;
constexpr size_t MostTestBytes = 4 << 10;

} // namespace

class PushRelay::Phone : public SocketSession {
public:
    Phone(PushRelay& relay, std::string topic, Peer peer) : topic(std::move(topic)), peer(std::move(peer)), relay(relay)
    {
        relay.phones.push_back(this);
    }

    ~Phone() override { std::erase(relay.phones, this); }

    /// A phone has nothing to say.
    void Receive(std::string_view) override { peer.close(); }

    const std::string topic;
    const Peer peer;

private:
    PushRelay& relay;
};

std::unique_ptr<SocketSession> PushRelay::Open(const Request& request, Peer peer)
{
    const Pairs query = request.Query();
    const std::string* topic = FindField(query, PushTopicKey);
    // With 1000 phones listening the next is turned away, until one of them ends.
    if (!topic || phones.size() >= MostPhones)
        return nullptr;
    return std::make_unique<Phone>(*this, *topic, std::move(peer));
}

void PushRelay::Send(const PushMessage& message)
{
    // Written once for all phones. Sending must not destroy a phone on the spot, as that would
    // erase from the vector being walked.
    const std::string json = ToJson(message);
    for (const Phone* phone : phones)
        if (phone->topic == message.from)
            phone->peer.send(json);
}

Response PushRelay::SendTest(const Request& request)
{
    if (request.body.size() > MostTestBytes)
        return Response::Plain(413, "too large");
    const Pairs form = request.PostedForm().value_or(Pairs());
    const std::string* topic = FindField(form, "topic");
    const std::string* title = FindField(form, "title");
    const std::string* body = FindField(form, "body");
    if (!topic || *topic != PushTestTopic || !title || !body)
        return Response::Plain(400, "a title and a body are needed, and the topic for tests");
    // Comes after the checks, so a malformed request does not use up the test that a good one
    // could have had.
    tests.Refill(clock());
    if (!tests.Spend())
        return Response::Plain(429, "one test a second is enough");
    Send({*topic, Notification{*title, *body}});
    return Response::Plain(200, "received");
}

} // namespace backend
