/*
 * Keeps two lists of games: the whole list in order of priority, and the queue of those that wait
 * for a place. Begin, Add and Open build the first and copy it to the second, without the games
 * that are on screen. GetFromQueue then takes from the front, and PutToQueue brings a game back
 * once its place is free.
 */
#include "pluginmanager/crosspromo/IconQueue.h"

#include "engine/base/Culture.h"
#include "pluginmanager/common/PMLogger.h"

#include <algorithm>

namespace PM {

using namespace engine;

namespace {

constexpr int lastFixedPriority = 3;   // games up to this one never take turns
constexpr int lastLeadingPriority = 9; // and those up to this one begin each time

} // namespace

void IconQueue::Begin() {
    appIdsByPriority.clear();
}

void IconQueue::Add(const std::string& appId, int priority) {
    // The priority is stored first, because the insertion below sorts by it. A game that is added
    // twice keeps its place and takes the last priority.
    appIdsPriority.Set(appId, priority);
    if (std::ranges::find(appIdsByPriority, appId) == appIdsByPriority.end()) PutToQueueByPriority(appId);
}

void IconQueue::Open() {
    usedAppIds = {appIdsByPriority.begin(), appIdsByPriority.end()};
    RefreshQueue();
}

int IconQueue::PriorityOf(const std::string& appId) const {
    const int* priority = appIdsPriority.Find(appId);
    return priority ? *priority : 0;
}

void IconQueue::PutToQueueByPriority(const std::string& appId) {
    int priority = PriorityOf(appId);
    auto comesAfter = [&](const std::string& other) {
        if (PriorityOf(other) != priority) return PriorityOf(other) > priority;
        // Among equals the new game goes before the first one with a shorter id or one that sorts
        // earlier: "abcd" enters before "abc".
        return other.size() < appId.size() || Culture::Device().Compare(other, appId) < 0;
    };
    appIdsByPriority.insert(std::ranges::find_if(appIdsByPriority, comesAfter), appId);
}

void IconQueue::RefreshQueue() {
    PMLogger::Info("RefreshQueue.", LogPriority::Low);
    appIds = appIdsByPriority;
    std::erase_if(appIds, [&](const std::string& appId) { return actualUsedAppIds.contains(appId); });
}

std::optional<std::string> IconQueue::GetFromQueue() {
    if (appIds.empty()) return std::nullopt;
    std::string first = std::move(appIds.front());
    appIds.erase(appIds.begin());
    return first;
}

void IconQueue::PutToQueue(const std::string& appId) {
    if (!usedAppIds.contains(appId)) return;
    int priority = PriorityOf(appId);
    auto place = appIds.end();
    // With priorities 1, 3 and 5 waiting, a returning 3 goes before the 5, while a returning 5
    // goes to the end.
    if (priority <= lastFixedPriority)
        place = std::ranges::find_if(appIds,
                                     [&](const std::string& other) { return PriorityOf(other) > priority; });
    appIds.insert(place, appId);
}

void IconQueue::VerifyQueue() {
    std::erase_if(appIds, [&](const std::string& appId) { return !usedAppIds.contains(appId); });
}

void IconQueue::UpdateQueueForApp(const std::string& appId) {
    if (std::erase(appIds, appId) > 0) PutToQueue(appId);
}

void IconQueue::RefreshQueueAfterHidingPanel() {
    auto leads = [&](const std::string& appId) { return PriorityOf(appId) <= lastLeadingPriority; };
    // Games up to priority 9 are put in front again in the order of the list; the others keep the
    // turn they had reached.
    std::erase_if(appIds, leads);
    std::vector<std::string> leading;
    std::ranges::copy_if(appIdsByPriority, std::back_inserter(leading), [&](const std::string& appId) {
        return leads(appId) && !actualUsedAppIds.contains(appId);
    });
    appIds.insert(appIds.begin(), leading.begin(), leading.end());
}

} // namespace PM
