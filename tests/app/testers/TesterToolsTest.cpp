#include "engine/base/Files.h"
#include "engine/render/Screen.h"
#include "tests/support/EngineTest.h"
#include "tools/debug/spare/RTFTool.h"
#include "tools/debug/tester/ButtonArranger.h"
#include "tools/debug/tester/CampaignAddress.h"

namespace PM::Testing {

using namespace engine;

using TesterTools = EngineTest;

TEST_F(TesterTools, TheLogBecomesADocument) {
    std::deque<ConsoleMessage> entries = {{"from http://drive.example", "", LogKind::Info},
                                          {"low {fuel}", "", LogKind::Warning},
                                          {"no wheels", "Car.cpp:3", LogKind::Error}};
    ASSERT_TRUE(RTFTool::SaveLogToRTF(folders.data, "logs/2020/a.rtf", entries, "Drive", "first"));
    EXPECT_EQ(ReadText(folders.data / "logs-2020-a.rtf"), R"({
{\colortbl;\red255\green255\blue255;\red255\green140\blue0;\red255\green0\blue0;}

\b Drive\b0 \
\b first\b0 \
\cf0 [0] from htpt://drive.example\
\b \cf2 [1] low \{fuel\}\b0 \
\b \cf3 [2] no wheels\b0 \
Car.cpp:3\
})");
}

TEST_F(TesterTools, AVeryLongLineIsCutBetweenItsLetters) {
    ConsoleStorage storage;
    std::string umlauts;
    for (int i = 0; i < 10'000; ++i) umlauts += "ü";
    storage.Add({LogKind::Info, umlauts, ""});
    ASSERT_EQ(storage.Messages().size(), 2u);
    EXPECT_EQ(storage.Messages()[0].message.size(), 2 * 8192u);
    for (int i = 0; i < 900; ++i) storage.Add({LogKind::Info, "", ""});
    EXPECT_EQ(storage.Messages().size(), 800u);
}

TEST_F(TesterTools, AGridThatRunsOffTheScreenGoesOnAtItsTop) {
    ButtonArranger grid(6, 0.075f, {}, 0);
    int cells = 0;
    for (float lastY = 0; grid.GetCurrentButtonRect().y >= lastY; ++cells) {
        lastY = grid.GetCurrentButtonRect().y;
        grid.SkipButton();
    }
    EXPECT_EQ(cells, 6 * 14);
    EXPECT_FLOAT_EQ(grid.GetCurrentButtonRect().width, float(Screen::Width()) / 7);
}

TEST_F(TesterTools, ACampaignCountsFromTheServerUnlessItNamesOne) {
    for (auto [base, name, whole] : {std::tuple("https://a.b/c/d/", "e.xml", "https://a.b/c/d/e.xml"),
                                     {"https://a.b/c/d", "/e.xml", "https://a.b/c/d/e.xml"},
                                     {"https://a.b/c/d/", "../../e.xml", "https://a.b/e.xml"},
                                     {"https://a.b/", "https://x.y/e.xml", "https://x.y/e.xml"},
                                     {"https://a.b/", "content:e.xml", "content:e.xml"}})
        EXPECT_EQ(CampaignAddress::Resolve(base, name), whole);
}

} // namespace PM::Testing
