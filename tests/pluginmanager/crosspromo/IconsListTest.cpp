#include "pluginmanager/crosspromo/IconsList.h"
#include "pluginmanager/crosspromo/IconQueue.h"

#include <gtest/gtest.h>

namespace PM {
namespace {

std::string Text(const IconsRow& row) {
    constexpr std::array kinds{"icon", "banner", "more"};
    return std::string(kinds[std::size_t(row.kind)]) + " " + row.appId + " " + row.picture + " " +
           std::to_string(row.version) + "/" + std::to_string(row.priority) + " " + row.title + " " +
           std::to_string(int(row.rating * 10)) + " " + row.link;
}

TEST(IconsListTest, AColumnCountsWithACommaBehindIt) {
    // On a screen of 1920 x 1080.
    for (auto [line, row] : {
             std::pair("a,small,large,3,5,Title,link,4.5,", "icon a large 3/5 Title 45 link"),
             {"a,small,large,3,5,Title,link,4.5", "icon a large 3/5 Title 0 link"},
             {"a,small,large,2,anything", "more a large 2/0  0 "},
             {"a,wide,high,7,b,4.0,link", "banner a wide 0/7  40 link"},
             {"a,s,l,x,5,\"One, two\",link,", "icon a l 0/5 One, two 0 link"},
         }) {
        auto rows = ReadIconsList(std::string("\nb,s,l,1,5,,\n") + line + "\nno row\n");
        ASSERT_TRUE(rows && rows->size() == 2) << line;
        EXPECT_EQ(Text((*rows)[1]), row);
    }
    EXPECT_TRUE(ReadIconsList(""));
    EXPECT_FALSE(ReadIconsList("<html>Log in</html>"));
    EXPECT_FALSE(ReadIconsList("<style>a { font: a, b, c, d, e, f, g }</style>"));
}

class IconQueueTest : public testing::Test {
protected:
    IconQueueTest() {
        queue.Begin();
        for (auto [game, priority] : {std::pair("late", 12), {"one", 1}, {"five", 5}, {"fife", 5}})
            queue.Add(game, priority);
        queue.Open();
    }
    std::string Order() const {
        std::string order;
        for (const std::string& game : queue.AppIds()) order += game + " ";
        return order;
    }
    void Take(const std::string& game) {
        while (queue.GetFromQueue() != game) {
        }
        queue.actualUsedAppIds = {game};
        queue.RefreshQueue();
    }

    IconQueue queue;
};

TEST_F(IconQueueTest, FirstOnesStayAheadAndOthersTakeTurns) {
    EXPECT_EQ(Order(), "one five fife late ");
    for (auto [game, after] : {std::pair("one", "one five fife late "), {"fife", "one five late fife "}}) {
        Take(game);
        queue.actualUsedAppIds.clear();
        queue.PutToQueue(game);
        EXPECT_EQ(Order(), after);
    }
    queue.PutToQueue("unknown");
    queue.RefreshQueueAfterHidingPanel();
    EXPECT_EQ(Order(), "one five fife late ");
}

} // namespace
} // namespace PM
