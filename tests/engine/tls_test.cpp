/*
 * Makes real connections over loopback to a TLS server inside the test itself. The fixture creates
 * a key and a certificate, writes the certificate to a file and listens. Ask runs the server on a
 * thread for one connection while the world waits for the client's reply. Whether the certificate
 * is trusted depends on SSL_CERT_FILE, which the tests point at that file when they want it to be.
 */
#include "engine/net/http.h"
#include "engine/net/web_socket.h"
#include "tests/support/await.h"
#include "tests/support/test_world.h"

#include <csignal>
#include <openssl/pem.h>
#include <openssl/ssl.h>

using namespace engine;

namespace {

// The function that frees is part of the type, so the pointer carries no extra data and works with
// OpenSSL's plain functions.
template <class T, auto Free>
using Owned = std::unique_ptr<T, decltype([](T* owned) { Free(owned); })>;

// A TLS record holds at most 16,384 bytes, so this body needs at least 19 of them and arrives in
// several pieces, as the check of the progress reports requires.
constexpr size_t BodyBytes = 300'000;

/// A World with real sockets, and a server whose certificate is signed by itself for the name "localhost".
struct Tls : WorldTest {
    Tls()
    {
        // A client that turns the server away closes the connection. Without this, writing to it
        // would end the whole test process.
        std::signal(SIGPIPE, SIG_IGN);
        const Owned<EVP_PKEY, EVP_PKEY_free> key(EVP_EC_gen("P-256"));
        const Owned<X509, X509_free> certificate(X509_new());
        X509_NAME* name = X509_get_subject_name(certificate.get());
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const uint8_t*>("localhost"), -1, -1, 0);
        // The issuer is the subject itself, which makes the certificate self-signed.
        X509_set_issuer_name(certificate.get(), name);
        X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -3600);
        X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
        X509_set_pubkey(certificate.get(), key.get());
        // The signature covers the fields set above, so it has to come after them.
        X509_sign(certificate.get(), key.get(), EVP_sha256());

        PEM_write_bio_X509(Owned<BIO, BIO_free>(BIO_new_file(certificateFile.c_str(), "w")).get(), certificate.get());
        SSL_CTX_use_certificate(context.get(), certificate.get());
        SSL_CTX_use_PrivateKey(context.get(), key.get());
        // The first call only binds the port and listens. Later calls wait for a client.
        BIO_do_accept(listener.get());
    }
    // The environment belongs to the whole process, so the trust must not reach the tests that
    // follow.
    ~Tls() override { unsetenv("SSL_CERT_FILE"); }

    void ServeOnce()
    {
        BIO_do_accept(listener.get());
        // Takes the accepted connection off the listener, which can then accept another.
        BIO* connection = BIO_pop(listener.get());
        const Owned<SSL, SSL_free> tls(SSL_new(context.get()));
        // The connection now belongs to tls and is freed with it, so it gets no owner of its own.
        SSL_set_bio(tls.get(), connection, connection);
        char request[1000];
        // The body is an empty text padded with spaces to BodyBytes, and Content-Length uses the
        // same number.
        const auto reply = fmt::format("HTTP/1.1 200 OK\r\nContent-Length: {0}\r\n\r\n{1:{0}}", BodyBytes, "");
        // If the client refuses the certificate, the handshake fails and no reply is written.
        if (SSL_accept(tls.get()) == 1 && SSL_read(tls.get(), request, sizeof request) > 0)
            SSL_write(tls.get(), reply.data(), reply.size());
    }

    HttpReply Ask(std::string_view host, FetchOptions options = {})
    {
        world.platform.network = MakeRealNetwork();
        const std::string address = fmt::format("https://{}:{}/", host, BIO_get_accept_port(listener.get()));
        // Joined when Ask returns. The server waits for one client, so the request must get as far
        // as connecting or the join would never end.
        const std::jthread server([this] { ServeOnce(); });
        return Await(world, Fetch({.address = address}, std::move(options)), Pace::WallClock);
    }

    const std::filesystem::path certificateFile = folder.path / "certificate.pem";
    const Owned<SSL_CTX, SSL_CTX_free> context{SSL_CTX_new(TLS_server_method())};
    // Port 0 lets the system choose a free one, which BIO_get_accept_port tells afterwards.
    const Owned<BIO, BIO_free> listener{BIO_new_accept("127.0.0.1:0")};
};

TEST_F(Tls, AServerMustBeTrustedAndBearTheNameThatWasAskedFor)
{
    EXPECT_EQ(Ask("localhost").failure, NetFailure::Untrusted);

    setenv("SSL_CERT_FILE", certificateFile.c_str(), true);
    // The certificate is trusted by now, but it is made out to "localhost", so the address alone
    // does not match.
    EXPECT_EQ(Ask("127.0.0.1").failure, NetFailure::Untrusted);

    std::vector<size_t> progress;
    EXPECT_EQ(Ask("localhost", {.onProgress = [&](size_t bytes) { progress.push_back(bytes); }}).body.size(),
              BodyBytes);
    EXPECT_GT(progress.size(), 1u);
}

TEST_F(Tls, ASocketToAMuteServerIsClosedAlsoIfItWasDropped)
{
    world.platform.network = MakeRealNetwork();
    const std::string address = fmt::format("wss://127.0.0.1:{}/", BIO_get_accept_port(listener.get()));
    char bytes[1000];

    auto dropped = std::make_unique<WebSocket>(address, SocketListener());
    // Blocks until the client has connected, with no step of the world in between. The socket
    // therefore has to connect without being stepped.
    BIO_do_accept(listener.get());
    const Owned<BIO, BIO_free> itsOtherEnd(BIO_pop(listener.get()));
    // The client has sent its first bytes and now waits for an answer that never comes, so it is
    // dropped in the middle of the handshake.
    EXPECT_GT(BIO_read(itsOtherEnd.get(), bytes, sizeof bytes), 0);
    dropped.reset();

    bool isClosed = false;
    const WebSocket kept(address, {{}, {}, [&](auto) { isClosed = true; }});
    StepUntil(world, [&] { return isClosed; }, Pace::WallClock);
    // Reads what is left until the other side has closed. If the dropped socket stayed open, this
    // loop would hang.
    while (BIO_read(itsOtherEnd.get(), bytes, sizeof bytes) > 0)
        ;
}

} // namespace
