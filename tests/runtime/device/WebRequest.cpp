#include "runtime/device/WebRequest.h"

#include "runtime/core/Time.h"
#include "runtime/stage/Eventually.h"
#include "tests/support/ScopedVariable.h"
#include "tests/support/StageTest.h"

#include <httplib.h>

#include <semaphore>

namespace Quarrow::Runtime {
namespace {

using httplib::DataSink;
using httplib::Request;
using httplib::Response;
using Testing::Eventually;

/// A server on a free port of this machine.
class Site {
public:
    explicit Site(std::unique_ptr<httplib::Server> made = std::make_unique<httplib::Server>())
        : server(std::move(made)), port(server->bind_to_any_port("127.0.0.1")) {
        AddPlainPages();
        AddEndlessPages();
        server->set_keep_alive_max_count(1);
        thread = std::jthread([this] { server->listen_after_bind(); });
        Eventually([this] { return server->is_running(); });
    }

    ~Site() {
        chunks.release(100);
        server->stop();
    }

    std::string Url(const std::string& path, const std::string& scheme = "http") const {
        return scheme + "://127.0.0.1:" + std::to_string(port) + path;
    }

    std::counting_semaphore<> chunks{0}; // that "/drip" may send
    std::atomic<int> posts = 0, hangUps = 0;

private:
    void AddPlainPages() {
        server->Post("/echo", [this](const Request& request, Response& response) {
            ++posts;
            response.set_header("X-Got", request.get_header_value("X-Sent"));
            response.set_header("Twice", "a");
            response.set_header("Twice", "a");
            response.set_content(request.body, request.get_header_value("Content-Type"));
        });
        server->Get("/teapot", [](const Request&, Response& response) {
            response.status = 418;
            response.set_content("Back soon", "text/plain");
        });
        server->Get("/secrets", [](const Request& request, Response& response) {
            response.set_content(request.get_header_value("Authorization") + request.get_header_value("Cookie"),
                                 "text/plain");
        });
        server->Get("/go", [](const Request& request, Response& response) {
            response.set_redirect(request.has_param("to") ? request.get_param_value("to") : "/go");
        });
    }

    void AddEndlessPages() {
        server->Get("/drip", [this](const Request&, Response& response) {
            response.set_chunked_content_provider("text/plain", [this](std::size_t sent, DataSink& sink) {
                chunks.acquire();
                sent < 3 ? void(sink.write("x", 1)) : sink.done();
                return true;
            });
        });
        server->Get("/flood", [](const Request&, Response& response) {
            const std::string block(4096, 'x');
            response.set_chunked_content_provider(
                "text/plain", [block](std::size_t, DataSink& sink) { return sink.write(block.data(), block.size()); });
        });
        server->Get("/cut", [](const Request&, Response& response) {
            response.set_content_provider(
                100, "text/plain", [](std::size_t, std::size_t, DataSink& sink) { return !sink.write("half", 4); });
        });
        server->Get("/silent", [this](const Request&, Response& response) {
            response.set_chunked_content_provider("text/plain", [this](std::size_t, DataSink& sink) {
                chunks.release();
                hangUps += Eventually([&] { return !sink.is_writable(); });
                return false;
            });
        });
    }

    const std::unique_ptr<httplib::Server> server;
    const int port;
    std::jthread thread;
};

/// With a certificate for the right name, that nobody vouches for.
std::unique_ptr<httplib::Server> SelfSignedServer() {
    const std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const std::unique_ptr<X509, void (*)(X509*)> certificate(X509_new(), X509_free);
    X509_NAME* name = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("127.0.0.1"), -1, -1,
                               0);
    X509_set_issuer_name(certificate.get(), name);
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
    X509_set_pubkey(certificate.get(), key.get());
    X509_sign(certificate.get(), key.get(), EVP_sha256());
    return std::make_unique<httplib::SSLServer>(certificate.get(), key.get());
}

struct WebRequestTest : Testing::StageTest {
    const Testing::ScopedVariable proxy{"http_proxy", "http://127.0.0.1:1"}, exceptions{"no_proxy", "other.example"};
    Site site;

    WebRequest Finished(WebCall call) {
        const WebRequest request = WebRequest::Send(std::move(call));
        EXPECT_FALSE(request.IsDone());
        Frame();
        EXPECT_TRUE(request.IsDone());
        return request;
    }
};

TEST_F(WebRequestTest, PostsBytesAndReadsHeadersInAnyCase) {
    std::string bytes(2 << 20, '\0');
    bytes.back() = '\xFF';
    const WebRequest request =
        Finished({site.Url("/echo"), {{"X-Sent", "hello"}, {"content-type", "application/x-tiny"}}, bytes});
    EXPECT_EQ(request.Error(), "");
    EXPECT_EQ(request.Status(), 200);
    EXPECT_TRUE(request.Body() == bytes);
    EXPECT_EQ(request.Header("X-GOT"), "hello");
    EXPECT_EQ(request.Header("Content-Type"), "application/x-tiny");
    EXPECT_EQ(request.Header("twice"), "a, a");
    EXPECT_EQ(request.Header("Missing"), std::nullopt);
    EXPECT_EQ(request.Progress(), 1);
    EXPECT_EQ(Finished({site.Url("/echo"), {}, ""}).Status(), 200);
}

TEST_F(WebRequestTest, AnErrorStatusKeepsItsBody) {
    const WebRequest request = Finished({site.Url("/teapot")});
    EXPECT_TRUE(request.IsHttpError());
    EXPECT_FALSE(request.IsNetworkError());
    EXPECT_EQ(request.Error(), "HTTP 418");
    EXPECT_EQ(request.Body(), "Back soon");
}

TEST_F(WebRequestTest, NetworkErrorsHaveATextAndNothingElse) {
    const Site impostor(SelfSignedServer());
    const std::pair<WebCall, std::string> cases[] = {
        {{"http://127.0.0.1:1/"}, "connect"},
        {{site.Url("/cut")}, "partial"},
        {{.url = site.Url("/flood"), .mostReplyBytes = 100'000}, "too long"},
        {{.url = site.Url("/teapot"), .mostReplyBytes = 8}, "too long"},
        {{impostor.Url("/teapot", "https")}, "certificate"},
        {{"file:///etc/passwd"}, "malformed"},
        {{site.Url("/secrets"), {{"Innocent", "a\r\nCookie: b"}}}, "malformed"},
        {{site.Url("/go?to=ftp://127.0.0.1:1/")}, "Unsupported protocol"},
        {{site.Url("/go")}, "redirects"},
    };
    for (const auto& [call, reason] : cases) {
        const WebRequest request = Finished(call);
        EXPECT_TRUE(request.IsNetworkError() && !request.IsHttpError()) << call.url;
        EXPECT_PRED_FORMAT2(testing::IsSubstring, reason, request.Error());
        EXPECT_EQ(request.Body(), "") << call.url;
    }
}

TEST_F(WebRequestTest, CredentialsFollowARedirectOnlyToTheSameServer) {
    const Site other;
    const WebHeaders secrets{{"Authorization", "Bearer a"}, {"Cookie", "b"}};
    EXPECT_EQ(Finished({site.Url("/go?to=/secrets"), secrets}).Body(), "Bearer ab");
    const WebRequest led = Finished({site.Url("/go?to=" + other.Url("/secrets")), secrets});
    EXPECT_EQ(led.Status(), 200);
    EXPECT_EQ(led.Body(), "");
    EXPECT_EQ(led.Header("Location"), std::nullopt);
}

TEST_F(WebRequestTest, AStalledReplyHoldsUpNothingAndItsProgressMovesWithEveryByte) {
    isStalled = [](const WebCall& call) { return call.url.ends_with("/drip"); };
    const WebRequest slow = WebRequest::Get(site.Url("/drip"));
    Play(5);
    EXPECT_EQ(Finished({site.Url("/teapot")}).Status(), 418);
    EXPECT_EQ(slow.DownloadProgress(), 0);

    for (int chunk = 0; chunk < 3; ++chunk) {
        const double before = slow.DownloadProgress();
        site.chunks.release();
        ASSERT_TRUE(Eventually([&] { return Frame(), slow.DownloadProgress() > before; }));
        EXPECT_LT(slow.DownloadProgress(), 1);
        EXPECT_EQ(slow.Body(), "");
    }
    site.chunks.release();
    isStalled = nullptr;
    Frame();
    EXPECT_EQ(slow.Body(), "xxx");
}

TEST_F(WebRequestTest, ADroppedRequestRunsOnAndAnAbortedOneHangsUp) {
    WebRequest::Post(site.Url("/echo"), "unseen");
    const double start = Time::RealNow();
    Settle();
    EXPECT_EQ(site.posts, 1);
    EXPECT_EQ(Time::RealNow(), start);

    const WebRequest request = WebRequest::Get(site.Url("/silent"));
    site.chunks.acquire();
    request.Abort();
    EXPECT_TRUE(request.IsDone() && request.IsNetworkError());
    Frame();
    EXPECT_TRUE(Eventually([&] { return site.hangUps == 1; }));
}

TEST(Web, TheEndOfTheGameDoesNotWaitForAReply) {
    Site site;
    {
        const Testing::Stage stage;
        WebRequest::Get(site.Url("/silent"));
        site.chunks.acquire();
    }
    EXPECT_TRUE(Eventually([&] { return site.hangUps == 1; }));
}

} // namespace
} // namespace Quarrow::Runtime
