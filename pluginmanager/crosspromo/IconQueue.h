#pragma once

#include "engine/base/OrderedMap.h"

#include <optional>
#include <set>
#include <string>
#include <vector>

namespace PM {

// Which promoted game comes next in an icon. Smaller priorities come first, those up to 3 always before the
// others, which take turns.
class IconQueue {
public:
    // A new list: all its games are added, and then it is opened.
    void Begin();
    void Add(const std::string& appId, int priority);
    void Open();

    void RefreshQueue(); // all games of the list that no place shows
    std::optional<std::string> GetFromQueue();
    void PutToQueue(const std::string& appId); // it has left its place
    void VerifyQueue();                        // drops games that the list no longer has
    void UpdateQueueForApp(const std::string& appId);
    void RefreshQueueAfterHidingPanel(); // nobody shows icons any more: the next one begins at the top

    const std::vector<std::string>& AppIds() const { return appIds; }

    std::set<std::string, std::less<>> actualUsedAppIds; // shown in some place now

private:
    int PriorityOf(const std::string& appId) const;
    void PutToQueueByPriority(const std::string& appId);

    std::vector<std::string> appIdsByPriority;
    std::vector<std::string> appIds; // the queue
    engine::OrderedMap<std::string, int> appIdsPriority;
    std::set<std::string, std::less<>> usedAppIds; // games of the last list that was opened
};

} // namespace PM
