#pragma once

#include "pluginmanager/config/Ad.h"

#include <set>

namespace PM {

// What a sequence is for.
enum class PMSequenceType : std::int32_t { Interstitial = 0, Video = 1, Banner = 2, MoreGames = 3 };

// The order in which providers are asked for an advert, read from a text such as "SS;2-LB;AA*3".
class AdSequenceReader {
public:
    AdSequenceReader() = default;
    AdSequenceReader(std::string_view text, std::string variant, PMSequenceType type) {
        LoadAdSequence(text, std::move(variant), type);
    }

    void LoadAdSequence(std::string_view text, std::string variant, PMSequenceType type);

    // Never none: an empty sequence answers an entry without a name. Whoever gets one asks the next if that
    // fails.
    SharedAd GetNextAd();
    SharedAd PeekNextAd() const;
    void SortByPriorities();

    int Count() const { return int(queue.size()); }
    SharedAd operator[](int index) const { return queue.at(std::size_t(index)); }
    std::string ToText() const;

    const std::string& Variant() const { return variant; }
    PMSequenceType SequenceType() const { return type; }

    // The names of all entries that were ever made.
    static const std::set<std::string, std::less<>>& UsedTags();

private:
    std::vector<SharedAd> queue;
    std::string variant;
    PMSequenceType type = PMSequenceType::Interstitial;
};

} // namespace PM
