#pragma once

#include "pluginmanager/config/Ad.h"

namespace PM {

// What a sequence is for.
enum class PMSequenceType : std::int32_t { Interstitial = 0, Video = 1, Banner = 2, MoreGames = 3 };

// The order in which providers are asked for an advert, read from a text such as "SS;2-LB;AA*3": SS once, LB
// twice, then AA. Each entry goes to the end when it is handed out.
class AdSequenceReader {
public:
    AdSequenceReader() = default;
    AdSequenceReader(std::string_view text, std::string variant, PMSequenceType type) {
        LoadAdSequence(text, std::move(variant), type);
    }

    void LoadAdSequence(std::string_view text, std::string variant, PMSequenceType type);

    // Never none: an empty sequence answers an entry without a name, and one whose entries have all reached
    // their daily limit answers one named "Empty". Whoever gets an entry asks for the next if that fails.
    SharedAd GetNextAd();
    SharedAd PeekNextAd() const;
    // To be called before each walk: forced entries come first, then those with a priority.
    void SortByPriorities();

    int Count() const { return int(queue.size()); }
    SharedAd operator[](int index) const { return queue.at(std::size_t(index)); }
    std::string ToText() const;

    const std::string& Variant() const { return placement->variant; }
    PMSequenceType SequenceType() const { return type; }
    int ImpressionCounter() const { return placement->impressions; }
    void SetImpressionCounter(int count) { placement->impressions = count; }

    static const std::set<std::string, std::less<>>& UsedTags() { return Ad::UsedTags(); }

private:
    void Append(std::string_view entry);

    std::vector<SharedAd> queue;
    std::shared_ptr<AdPlacement> placement = std::make_shared<AdPlacement>();
    PMSequenceType type = PMSequenceType::Interstitial;
};

} // namespace PM
