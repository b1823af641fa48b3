#include "engine/net/Web.h"

#include "tests/support/EngineTest.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/TestServer.h"

namespace engine {
namespace {

class WebTest : public EngineTest {
protected:
    WebTest() { folders.content = {content}; }

    HttpAnswer Ask(HttpRequest request) {
        Answer<HttpAnswer> answer = Web::Send(std::move(request));
        EXPECT_FALSE(answer.IsDone()) << "never inside the call";
        WaitUntil([&] { return answer.IsDone(); });
        RunFrames(1);
        return answer.Value();
    }
    HttpAnswer Ask(std::string address) { return Ask(Web::Request(std::move(address))); }

    TemporaryFolder content;
    TestServer server;
};

TEST_F(WebTest, OnlyTheGamesOwnFilesAndSafeServersAnswer) {
    ASSERT_TRUE(WriteText(Path(content) / "Partners/x/document.xml", "<config/>"));
    ASSERT_TRUE(WriteText(Path(content) / "Partners/x/picture.png", "png"));
    server.On("/page", TestReply("page"));
    EXPECT_EQ(Ask("content:Partners/x/document.xml?lang=US").Text(), "<config/>");
    EXPECT_EQ(Ask("content:Partners/x/picture?g&width=100").Text(), "png");
    EXPECT_EQ(Ask(server.Address("/page")).Text(), "page");

    server.On("/file", TestReply::Redirect("file:///etc/passwd"));
    server.On("/out", TestReply::Redirect("http://example.com/x"));
    server.On("/content", TestReply::Redirect("content:Partners/x/document.xml"));
    for (const std::string& address :
         {std::string("http://example.com/x"), std::string("content:../preferences"),
          std::string("content:Partners/../../preferences"), std::string("content:/etc/passwd"),
          std::string("file:///etc/passwd"), server.Address("/file"), server.Address("/out"),
          server.Address("/content")}) {
        Expect(address + " is refused: ");
        HttpAnswer answer = Ask(address);
        EXPECT_EQ(answer.fault, HttpFault::Refused) << address << ": " << answer.error;
        EXPECT_TRUE(answer.body.empty());
    }
}

TEST_F(WebTest, AnAnswerHasALimitOfTimeAndSize) {
    server.On("/big", TestReply(std::string(1000, 'x')));
    HttpRequest request = Web::Request(server.Address("/big"));
    request.sizeLimit = 999;
    EXPECT_EQ(Ask(request).fault, HttpFault::TooLarge);
    TestReply silent("late");
    silent.delay = 5;
    server.On("/silent", silent);
    request = Web::Request(server.Address("/silent"));
    request.timeLimit = 0.1;
    EXPECT_EQ(Ask(request).fault, HttpFault::TimedOut);
}

} // namespace
} // namespace engine
