/*
 * Sends requests and downloads to a test server and checks what arrives on both sides. A test
 * registers a reply for a path, starts the request and runs the loop until a flag set by an event
 * or callback shows that it has ended. The server keeps the requests in the order of arrival, so a
 * test finds its own by index.
 */
#include "framework/core/logging/LoggerOutputConfig.h"
#include "framework/core/spare/FileDownloadRequest.h"
#include "framework/core/spare/WebRequest.h"
#include "tests/support/CoreTest.h"
#include "tests/support/TestServer.h"

namespace Nembrio::Web {

namespace {

using Utility::TargetDirectory;

class WebTest : public CoreTest {
protected:
    void Download(FileDownloadRequest& download) {
        bool isOver = false;
        // Subscribed before the start, so that a download that ends at once still sets the flag.
        auto waiting = download.Executed.Add([&] { isOver = true; });
        download.DispatchEventsInMainThread = true;
        download.StartDownload();
        RunUntil([&] { return isOver; });
    }

    TestServer server;
};

TEST_F(WebTest, RequestsCarryTheirPayloadAndAnswerOnTheThreadThatWasAskedFor) {
    server.On("/find", {"found"});
    auto get = engine::Make<WebRequest>(server.Address("/find"),
                                        UrlEncodedPayload::CreateFromDictionary({{"a", "x y"}, {"b", "&"}}));
    // 0 means that no answer has come, -1 that it came on the main thread, 1 on another. It is
    // atomic because one thread sets it while another polls it.
    std::atomic<int> onPool = 0;
    get->Send([&] { onPool = engine::IsMainThread() ? -1 : 1; });
    RunUntil([&] { return onPool != 0; });
    EXPECT_EQ(onPool, 1);
    EXPECT_EQ(get->Response().Text, "found");
    EXPECT_EQ(server.Requests()[0].query, "a=x%20y&b=%26");

    server.On("/store", {"full", 507});
    auto post = engine::Make<WebRequest>(
        server.Address("/store"), JsonPayload::CreatePostFromObject(FilteredLogger::CategoryConfig{"cars"}));
    post->DispatchEventsInMainThread = true;
    bool failed = false;
    // The flag takes the result of the thread check, so an event on a wrong thread would leave it
    // false and the wait below unsatisfied.
    auto waiting = post->Failed.Add([&] { failed = engine::IsMainThread(); });
    post->Send();
    RunUntil([&] { return failed; });
    EXPECT_EQ(post->Response().code, 507);
    EXPECT_EQ(post->Response().Text, "full");
    EXPECT_EQ(server.Requests()[1].Header("Content-Type"), "application/json");
    EXPECT_TRUE(server.Requests()[1].body.starts_with(R"({"category":"cars")"));
}

TEST_F(WebTest, OnlyAWholeDownloadReplacesTheOldFile) {
    TestReply stalling("new content"), cut("new content");
    stalling.stallAfter = cut.cutAfter = 5;
    struct {
        TestReply reply;
        bool overwrites;
        // Not the raw HTTP status: 404 is expected as 400 and 503 as 500, while 0 stands for
        // success.
        int code;
        const char* content;
    } cases[] = {{{"new"}, false, 102, "old"}, {{"", 404}, true, 400, "old"}, {{"", 503}, true, 500, "old"},
                 {stalling, true, 2, "old"},   {cut, true, 1, "old"},         {{"new"}, true, 0, "new"}};
    engine::Path file = engine::folders.data / "map.txt";
    // Written once for all cases, so the case that succeeds and replaces the text has to stay the
    // last.
    ASSERT_TRUE(engine::WriteText(file, "old"));
    for (const auto& [reply, overwrites, code, content] : cases) {
        server.On("/map.txt", reply);
        auto download = engine::Make<FileDownloadRequest>(server.Address("/map.txt"),
                                                          TargetDirectory::PersistentDataPath, 500);
        download->OverwriteIfExists = overwrites;
        Download(*download);
        EXPECT_EQ(download->StatusCode(), code) << download->Error();
        EXPECT_EQ(engine::ReadText(file), content) << code;
        EXPECT_EQ(download->Error() == "Request timed out.", code == 2);
    }
}

} // namespace

} // namespace Nembrio::Web
