/*
 * Checks addresses, form encoding, HTTP requests and web sockets against a backend that lives in
 * the test itself. The parameterized tests run twice, once with requests handed over directly and
 * once through real sockets, and expect the same results both times. Faults are injected into the
 * services beforehand, then a request is awaited while the world is stepped, and both the reply
 * and the list of requests that arrived are compared. The last test uses two worlds to show that
 * each one gets its answers in its own frames.
 */
#include "backend/front.h"
#include "engine/net/address.h"
#include "engine/net/http.h"
#include "engine/net/web_socket.h"
#include "tests/support/await.h"
#include "tests/support/test_services.h"

using namespace engine;
using backend::Fault;
using testing::ElementsAre;

namespace {

TEST(Address, IsTakenApartOrRefused)
{
    const auto parts = [](std::string_view text) {
        const auto address = Address::Parse(text);
        return address ? fmt::format("{} {} {} {}", address->isSecure, address->host, address->port, address->target)
                       : "refused";
    };
    EXPECT_EQ(parts("http://a.test"), "false a.test 80 /");
    EXPECT_EQ(parts("https://a.test:8443/x/y.php?t=1#top"), "true a.test 8443 /x/y.php?t=1");
    EXPECT_EQ(parts("wss://[::1]?room=2"), "true ::1 443 /?room=2");
    EXPECT_EQ(parts("ws://[::1]:9/"), "false ::1 9 /");
    // Among these are a port above 65535, an empty port, a user name before the host, and a line
    // break that would otherwise begin a header of its own in the request.
    for (const char* bad : {"", "a.test", "file:///etc/passwd", "http://", "http://a:70000", "http://a:", "http://u@a/",
                            "http://a/x y", "http://a/\r\nHost: b"})
        EXPECT_EQ(parts(bad), "refused") << bad;
}

TEST(Form, KeepsOrderRepeatsAndEveryByte)
{
    // The length of 5 is given because the text holds a zero byte, at which a plain literal would
    // end: three bytes of UTF-8, the zero and the percent sign.
    const Pairs form{{"z", "a+b/= &"}, {"empty", ""}, {"z", std::string("가\0%", 5)}};
    EXPECT_EQ(EncodeForm(form), "z=a%2Bb%2F%3D+%26&empty=&z=%EA%B0%80%00%25");
    EXPECT_EQ(DecodeForm(EncodeForm(form)), form);
    // Empty pieces are skipped, a name without an equals sign gets an empty value, broken escapes
    // stay as they are, and only the first equals sign divides name from value.
    EXPECT_EQ(DecodeForm("&a&b=%&c=%4&d=%-1=%zz&"), (Pairs{{"a", ""}, {"b", "%"}, {"c", "%4"}, {"d", "%-1=%zz"}}));
}

/// Says hello, repeats what it is told to everybody, and hangs up on "bye".
struct Parrot : backend::SocketSession {
    Parrot(std::vector<backend::Peer>& all, backend::Peer peer, std::atomic<int>& ended)
        : all(all), peer(peer), ended(ended)
    {
        all.push_back(peer);
        peer.send("hello");
    }
    ~Parrot() override { ++ended; }

    void Receive(std::string_view message) override
    {
        // The message goes out before the hang-up, so the one who said "bye" still hears it
        // repeated.
        for (const backend::Peer& other : all)
            other.send(std::string(message));
        if (message == "bye")
            peer.close();
    }

    std::vector<backend::Peer>& all;
    backend::Peer peer;
    std::atomic<int>& ended;
};

// As the first base of Net this is built before the services and destroyed after them, so sessions
// that end during teardown can still count themselves.
struct ParrotCage {
    std::vector<backend::Peer> peers;
    std::atomic<int> endedSessions = 0;
};

/// Both networks must behave alike, so each test runs over sockets and without.
struct Net : ParrotCage, OnlineTest, testing::WithParamInterface<Pace> {
    Net()
    {
        services.RouteSockets("/parrot", [this](const backend::Request&, backend::Peer peer) {
            return std::make_unique<Parrot>(peers, peer, endedSessions);
        });
        if (GetParam() == Pace::WallClock) {
            world.platform.network = MakeRealNetwork();
            world.platform.serviceAddress = front.emplace(services).Address();
        }
    }

    std::string At(std::string_view path) { return world.platform.serviceAddress + std::string(path); }
    HttpReply Ask(HttpRequest request, FetchOptions options = {})
    {
        return Await(world, Fetch(std::move(request), std::move(options)), GetParam());
    }

    static SocketListener Noting(std::vector<std::string>& heard)
    {
        // The callbacks keep a reference to the caller's list, which therefore has to outlive the
        // socket.
        return {[&] { heard.push_back("(open)"); }, [&](std::string message) { heard.push_back(message); },
                [&](std::string) { heard.push_back("(closed)"); }};
    }

    std::optional<backend::Front> front;
};

INSTANTIATE_TEST_SUITE_P(, Net, testing::Values(Pace::Instant, Pace::WallClock),
                         [](auto& info) { return info.param == Pace::Instant ? "Direct" : "Sockets"; });

TEST_P(Net, APostArrivesAsItWasMadeAndAnErrorStatusIsAFinalReply)
{
    const HttpReply reply =
        Ask(FormPost(At("/nowhere?x=1"), {{"b", "1 2"}, {"a", ""}}, {{"Z", "1"}, {"A", "2"}}), {.retries = 3});

    EXPECT_EQ(reply.status, 404);
    EXPECT_EQ(reply.body, "not found");
    EXPECT_FALSE(reply.failure);
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].origin + requests[0].target, At("/nowhere?x=1"));
    EXPECT_EQ(requests[0].body, "b=1+2&a=");
    // A real connection may add headers of its own, so only the one-letter names set by this test
    // are compared.
    std::erase_if(requests[0].headers, [](auto& header) { return header.first.size() > 1; });
    EXPECT_EQ(requests[0].headers, (Pairs{{"Z", "1"}, {"A", "2"}}));
}

TEST_P(Net, ALostReplyIsAskedForAgainUnlessThatCouldActTwice)
{
    // Three replies get lost. The first Ask uses up one and does not repeat, since the request did
    // arrive. The second loses two more and succeeds on its third try, which makes 4 requests and
    // two pauses of 0.05 seconds.
    services.Inject({Fault::LoseReply, "config", 3});
    FetchOptions options{.retries = 2, .retrySpacingSeconds = 0.05, .retryOn = RetryOn::Refusal};

    EXPECT_EQ(Ask({.address = At("/app-config.json")}, options).failure, NetFailure::Broken);
    EXPECT_EQ(requests.size(), 1u);

    options.retryOn = RetryOn::AnyFailure;
    const double start = world.clock.RealSeconds();
    EXPECT_TRUE(Ask({.address = At("/app-config.json")}, options).IsOk());
    EXPECT_EQ(requests.size(), 4u);
    EXPECT_GE(world.clock.RealSeconds() - start, 0.1);
}

TEST_P(Net, EveryWayOfFailingAnswers)
{
    EXPECT_EQ(Ask({.address = "ftp://a.test/"}).failure, NetFailure::BadAddress);
    EXPECT_EQ(Ask({.address = At("/app-config.json"), .mostReplyBytes = 10}).failure, NetFailure::TooLarge);
    EXPECT_FALSE(Ask({"POST", At("/"), {}, std::string(backend::MostRequestBytes + 1, 'x')}).IsOk());

    services.Inject({.kind = Fault::Delay, .seconds = 500});
    // With the game clock running 100 times as fast, the timeout must still take 0.2 real seconds.
    world.clock.scale = 100;
    const double start = world.clock.RealSeconds();
    EXPECT_EQ(Ask({.address = At("/app-config.json")}, {.timeoutSeconds = 0.2}).failure, NetFailure::TimedOut);
    EXPECT_NEAR(world.clock.RealSeconds() - start, 0.2, 0.02);

    // Over sockets there is now nobody listening, while the direct network needs the injected
    // fault to fail in the same way.
    front.reset();
    services.Inject({Fault::Fail});
    EXPECT_EQ(Ask({.address = At("/app-config.json")}).failure, NetFailure::Refused);
}

TEST_P(Net, SocketsCarryMessagesInOrderUntilEitherSideEnds)
{
    std::vector<std::string> first, second, stray;
    WebSocket talker(At("/parrot"), Noting(first));
    // Sent before the connection is open, so the socket has to hold the message back until it can
    // go out.
    talker.Send("early");
    StepUntil(world, [&] { return first.size() == 3; }, GetParam());
    auto listener = std::make_unique<WebSocket>(At("/parrot"), Noting(second));
    const WebSocket lost(At("/nobody"), Noting(stray));
    StepUntil(world, [&] { return listener->IsOpen() && !stray.empty(); }, GetParam());

    talker.Send("bye");
    StepUntil(world, [&] { return !talker.IsOpen() && second.size() == 3 && endedSessions == 1; }, GetParam());
    // Destroying a socket ends its session on the other side but calls no listener, so second gets
    // no "(closed)".
    listener.reset();
    StepUntil(world, [&] { return endedSessions == 2; }, GetParam());

    EXPECT_THAT(first, ElementsAre("(open)", "hello", "early", "bye", "(closed)"));
    EXPECT_THAT(second, ElementsAre("(open)", "hello", "bye"));
    EXPECT_THAT(stray, ElementsAre("(closed)"));
}

TEST_F(OnlineTest, WorldsAreAnsweredInTheirOwnNextFrameAndWaitOnTheirOwnClocks)
{
    const auto ask = [](int* status) -> Routine {
        *status = (co_await Fetch({.address = "http://any.test/app-config.json"})).status;
    };
    int slow = 0, quick = 0;
    // The delay falls on the first request, the slow one. It counts on the clock of the first
    // world, which stands at 1.9 seconds while the other world runs on for 5 and reaches 2 only in
    // the last run.
    services.Inject({.kind = Fault::Delay, .seconds = 2});
    StartRoutine(ask(&slow));
    TestWorld other;
    Connect(other.world);
    StartRoutine(ask(&quick));

    RunSeconds(1.9);
    EXPECT_EQ(quick, 0);
    other.RunFrames(1);
    EXPECT_EQ(quick, 200);
    other.RunSeconds(5);
    EXPECT_EQ(slow, 0);
    RunSeconds(0.2);
    EXPECT_EQ(slow, 200);
}

} // namespace
