#pragma once

#include "pluginmanager/common/Types.h"

#include <memory>
#include <set>

namespace PM {

// What the entries of one sequence have in common. They keep it, since a newer configuration may replace
// their sequence while their advert is on screen.
struct AdPlacement {
    std::string variant = "unrecognized";
    int impressions = 0; // showings of all its entries
};

// One entry of an advert sequence: the tag of a provider, and how it is to be used there. Markers behind the
// tag say that, each with the value that follows it:
//
//     @garage   the network's own name for the place
//     &LB       another tag that may take its turn; there can be several
//     *3        at most three times a day
//     %25       a share in percent, for networks that take one
//     #1        before all entries with a higher number or none; #0 first of all, and once only
//     $         the network's page of more games in place of its advert
class Ad {
public:
    explicit Ad(std::string_view text, std::shared_ptr<AdPlacement> placement = nullptr);

    int Id() const { return id; }                    // counts entries as they are made
    const std::string& Name() const { return name; } // the provider's tag
    const std::string& Location() const { return location; }
    const Texts& Alternative() const { return alternative; }
    const std::string& Params() const { return params; } // all markers, as they were written
    const std::string& Variant() const;                  // "unrecognized" without a sequence
    bool AlwaysMoreGames() const { return alwaysMoreGames; }
    float Percentage() const { return percentage; } // 0 to 1
    bool Forever() const { return forever; }
    bool IsActive() const { return !name.empty(); }

    static constexpr int forced = 0;
    static constexpr int unordered = -1;
    static constexpr int wasForced = -2; // and was shown
    int Priority() const { return priority; }
    void SetPriority(int newPriority); // only a forced entry can become an unordered one

    bool LimitReached(); // it may not be shown again today
    void AdShowed();     // whoever has shown it says so
    void Clear();

    // The names of all entries that were ever made.
    static const std::set<std::string, std::less<>>& UsedTags();

private:
    void ReadMarkers();
    bool IsNewDay();

    int id;
    std::shared_ptr<AdPlacement> placement;
    std::string name;
    std::string location;
    Texts alternative;
    std::string params;
    bool alwaysMoreGames = false;
    float percentage = 0;
    bool forever = false;
    int priority = unordered;
    std::optional<int> dayLimit;
    int shownToday = 0; // in this run
};

using SharedAd = std::shared_ptr<Ad>;

} // namespace PM
