#include "engine/net/Http.h"

#include "tests/support/EngineTest.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/TestServer.h"

#include <gtest/gtest.h>
#include <spawn.h>
#include <sys/wait.h>

namespace engine {

namespace {

HttpAnswer WaitFor(const HttpCall& call) {
    while (!call.IsDone()) {
        RunPosted();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return call.Value();
}

HttpAnswer Get(std::string address) {
    return WaitFor(http.Send(HttpRequest(std::move(address))));
}

class HttpTest : public testing::Test {
protected:
    TestServer server;
    TemporaryFolder folder;
};

// A web server with a certificate of its own, which answers with the files of a folder as they are.
class SecureServer {
public:
    explicit SecureServer(const Path& folder) {
        std::string make =
            "cd '" + folder.string() +
            "' && openssl req -x509 -newkey rsa:2048 -nodes -keyout key.pem -out certificate.pem -days 2"
            " -subj /CN=127.0.0.1 -addext subjectAltName=IP:127.0.0.1 2>/dev/null";
        EXPECT_EQ(system(make.c_str()), 0);
        std::string serve =
            "cd '" + folder.string() +
            "' && exec openssl s_server -HTTP -accept 127.0.0.1:0 -key key.pem -cert certificate.pem"
            " >out.txt 2>&1 </dev/null";
        const char* arguments[] = {"sh", "-c", serve.c_str(), nullptr};
        posix_spawn(&process, "/bin/sh", nullptr, nullptr, const_cast<char**>(arguments), environ);
        for (int i = 0; i < 500 && port.empty(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            std::string out = ReadText(folder / "out.txt").value_or("");
            std::size_t at = out.find("ACCEPT 127.0.0.1:");
            if (at != std::string::npos && out.find('\n', at) != std::string::npos)
                port = out.substr(at + 17, out.find('\n', at) - at - 17);
        }
    }
    ~SecureServer() {
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);
    }
    std::string Address(const std::string& path) const { return "https://127.0.0.1:" + port + path; }

private:
    pid_t process = 0;
    std::string port;
};

Routine Ask(std::string address, Answer<std::string> text) {
    HttpAnswer answer = co_await http.Send(HttpRequest(address));
    text.Give(answer.Text());
}

} // namespace

TEST_F(HttpTest, SendsWhatWasAskedAndGivesTheWholeAnswer) {
    TestReply reply("\xEF\xBB\xBF{\"message\":\"hi\"}");
    reply.headers.emplace_back("X-Kind", " json ");
    server.On("/send", reply);
    HttpRequest request(server.Address("/send?a=1"));
    request.Header("Content-Type", "text/plain");
    request.Header("content-type", "application/json");
    request.Header("X-Empty", "");
    request.body = std::string("{\0}", 3);
    HttpCall call = http.Send(request);
    bool told = false;
    call.Then([&](const Answer<HttpAnswer>&) { told = true; });
    while (!call.IsDone()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_FALSE(told) << "only the main thread's queue brings the answer";
    // It is done a moment before that is posted.
    for (int waited = 0; !told && waited < 5000; ++waited) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        RunPosted();
    }
    EXPECT_TRUE(told);

    const HttpAnswer& answer = call.Value();
    EXPECT_TRUE(answer.Ok()) << answer.error;
    EXPECT_EQ(answer.status, 200);
    EXPECT_EQ(answer.Text(), "{\"message\":\"hi\"}");
    EXPECT_EQ(*answer.Header("x-kind"), "json");
    EXPECT_EQ(call.Progress(), 1);
    TestRequest seen = server.Requests().at(0);
    EXPECT_EQ(seen.method, "POST");
    EXPECT_EQ(seen.query, "a=1");
    EXPECT_EQ(seen.body, request.body);
    EXPECT_EQ(seen.Header("Content-Type"), "application/json");
}

TEST_F(HttpTest, SendsFormsWithAndWithoutFiles) {
    server.On("/form", TestReply());
    HttpRequest fields(server.Address("/form"));
    fields.Field("a b", "1&2");
    fields.Field("c", "é");
    WaitFor(http.Send(fields));
    fields.File("image", "shot.jpg", "image/jpg", Bytes{0xff, 0, 1});
    WaitFor(http.Send(fields));
    std::vector<TestRequest> seen = server.Requests();
    EXPECT_EQ(seen[0].body, "a%20b=1%262&c=%C3%A9");
    EXPECT_EQ(seen[0].Header("Content-Type"), "application/x-www-form-urlencoded");
    EXPECT_TRUE(seen[1].Header("Content-Type").starts_with("multipart/form-data; boundary="));
    EXPECT_NE(
        seen[1].body.find("name=\"image\"; filename=\"shot.jpg\"\r\nContent-Type: image/jpg\r\n\r\n\xff"),
        std::string::npos);
}

TEST_F(HttpTest, AStatusFrom400OnIsAFaultWithABody) {
    HttpAnswer answer = Get(server.Address("/none"));
    EXPECT_EQ(answer.status, 404);
    EXPECT_EQ(answer.fault, HttpFault::Status);
    EXPECT_FALSE(answer.error.empty());
    EXPECT_EQ(answer.Text(), "nothing here");
    WriteText(folder / "old", "old");
    answer = WaitFor(http.Download(server.Address("/none"), folder / "old"));
    EXPECT_EQ(answer.Text(), "nothing here");
    EXPECT_EQ(ReadText(folder / "old"), "old");
}

TEST_F(HttpTest, AStalledDownloadFailsInTimeAndLeavesTheOldFile) {
    TestReply reply(std::string(200'000, 'x'));
    reply.stallAfter = 100'000;
    server.On("/half", reply);
    WriteText(folder / "file", "old");
    HttpRequest request(server.Address("/half"));
    request.stallLimit = 2;
    auto start = std::chrono::steady_clock::now();
    HttpCall call = http.Download(request, folder / "file");
    HttpAnswer answer = WaitFor(call);
    std::chrono::duration<double> passed = std::chrono::steady_clock::now() - start;
    EXPECT_EQ(answer.fault, HttpFault::TimedOut);
    EXPECT_GT(passed.count(), 1.7);
    EXPECT_LT(passed.count(), 10) << "a busy machine may be late";
    EXPECT_NEAR(call.Progress(), 0.5, 0.05);
    EXPECT_EQ(List(folder), std::vector<std::string>{"file"}) << "nothing is left beside it";
    EXPECT_EQ(ReadText(folder / "file"), "old");

    reply.stallAfter.reset();
    server.On("/half", reply);
    EXPECT_TRUE(WaitFor(http.Download(request, folder / "file")).Ok());
    EXPECT_EQ(Length(folder / "file"), 200'000u);
    server.On("/half", TestReply());
    EXPECT_TRUE(WaitFor(http.Download(request, folder / "new/empty")).Ok());
    EXPECT_EQ(Length(folder / "new/empty"), 0u);
    EXPECT_EQ(WaitFor(http.Download(request, "/proc/none/file")).fault, HttpFault::File);
}

TEST_F(HttpTest, EveryFaultIsToldApart) {
    TestReply cut("0123456789");
    cut.cutAfter = 5;
    server.On("/cut", cut);
    TestReply late("late");
    late.delay = 30;
    server.On("/late", late);
    server.On("/big", TestReply(std::string(1000, 'x')));

    EXPECT_EQ(Get(server.Address("/cut")).fault, HttpFault::Transport);
    EXPECT_EQ(Get("").fault, HttpFault::Transport);
    EXPECT_EQ(Get("no address").fault, HttpFault::Transport);
    EXPECT_EQ(Get("http://127.0.0.1:1/").fault, HttpFault::Transport);
    HttpRequest request(server.Address("/late"));
    request.timeLimit = 0.2;
    EXPECT_EQ(WaitFor(http.Send(request)).fault, HttpFault::TimedOut);
    request.timeLimit = 0;
    HttpCall call = http.Send(request);
    std::thread([call] { call.Cancel(); }).join();
    EXPECT_EQ(WaitFor(call).fault, HttpFault::Cancelled);
    request.address = server.Address("/big");
    request.sizeLimit = 999;
    EXPECT_EQ(WaitFor(http.Send(request)).fault, HttpFault::TooLarge);
    request.sizeLimit = 1000;
    EXPECT_TRUE(WaitFor(http.Send(request)).Ok());
    request.Header("X", "1\r\nY: 2");
    EXPECT_EQ(WaitFor(http.Send(request)).fault, HttpFault::Transport);
}

TEST_F(HttpTest, FilesAreReadOnlyWhenAllowedAndNeverAfterARedirect) {
    WriteText(folder / "copy", "cached");
    HttpRequest request("file://" + (folder / "copy").string());
    EXPECT_EQ(WaitFor(http.Send(request)).fault, HttpFault::Transport);
    request.allowFiles = true;
    HttpAnswer answer = WaitFor(http.Send(request));
    EXPECT_TRUE(answer.Ok()) << answer.error;
    EXPECT_EQ(answer.Text(), "cached");

    for (const char* target : {"file:///etc/passwd", "ftp://127.0.0.1/x"}) {
        server.On("/away", TestReply::Redirect(target));
        request.address = server.Address("/away");
        answer = WaitFor(http.Send(request));
        EXPECT_EQ(answer.fault, HttpFault::Transport) << target;
        EXPECT_TRUE(answer.body.empty());
    }
    server.On("/away", TestReply::Redirect("/here"));
    server.On("/here", TestReply("arrived"));
    answer = Get(server.Address("/away"));
    EXPECT_EQ(answer.Text(), "arrived");
    EXPECT_EQ(answer.address, server.Address("/here"));
}

TEST_F(HttpTest, ASafeRequestStaysSafe) {
    server.On("/plain", TestReply("secret"));
    server.On("/start", TestReply("plain"));
    SecureServer secure(folder);
    WriteText(folder / "page", "HTTP/1.0 200 OK\r\n\r\nsafe");
    WriteText(folder / "away", "HTTP/1.0 302 Found\r\nLocation: " + server.Address("/plain") + "\r\n\r\n");
    EXPECT_EQ(Get(secure.Address("/page")).fault, HttpFault::Transport)
        << "nobody vouches for this certificate";

    http.TrustOnly(folder / "certificate.pem");
    HttpAnswer answer = Get(secure.Address("/page"));
    EXPECT_EQ(answer.Text(), "safe") << answer.error;
    server.On("/start", TestReply::Redirect(secure.Address("/away")));
    for (const std::string& address : {secure.Address("/away"), server.Address("/start")}) {
        answer = Get(address);
        EXPECT_EQ(answer.fault, HttpFault::Transport) << address;
        EXPECT_TRUE(answer.body.empty());
    }
    for (const TestRequest& request : server.Requests()) EXPECT_NE(request.path, "/plain");
}

TEST_F(HttpTest, AWorkerMayWaitForTheAnswer) {
    server.On("/x", TestReply("x"));
    std::string text;
    std::thread([&] { text = http.Send(HttpRequest(server.Address("/x"))).Wait().Text(); }).join();
    EXPECT_EQ(text, "x");
}

TEST_F(EngineTest, ARoutineWaitsForAServer) {
    TestServer server;
    server.On("/x", TestReply("a text that is too long to be held in place"));
    Answer<std::string> text;
    Start(Ask(server.Address("/x"), text));
    WaitUntil([&] { return text.IsDone(); });
    EXPECT_EQ(text.Value(), "a text that is too long to be held in place");
}

} // namespace engine
