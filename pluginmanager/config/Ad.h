#pragma once

#include "pluginmanager/common/Types.h"

#include <memory>

namespace PM {

class AdSequenceReader;

// One entry of an advert sequence: the tag of a provider, and how it is to be used there. Made from a text
// such as "SS@garage#1". It is handed out as a shared pointer, since a newer configuration may replace its
// sequence while its advert is on screen.
class Ad {
public:
    explicit Ad(std::string_view text, const AdSequenceReader* sequence = nullptr);

    const std::string& Name() const { return name; } // the provider's tag
    const std::string& Location() const { return location; }
    const Texts& Alternative() const { return alternative; }
    const std::string& Params() const { return params; }
    const std::string& Variant() const { return variant; } // "unrecognized" without a sequence
    bool AlwaysMoreGames() const { return alwaysMoreGames; }
    float Percentage() const { return percentage; } // 0 to 1
    bool Forever() const { return forever; }
    int Priority() const { return priority; }
    bool IsActive() const { return !name.empty(); }

    bool LimitReached(); // it may not be shown again today
    void AdShowed();     // whoever has shown it says so
    void Clear();

private:
    std::string name;
    std::string location;
    Texts alternative;
    std::string params;
    std::string variant = "unrecognized";
    bool alwaysMoreGames = false;
    float percentage = 0;
    bool forever = false;
    int priority = -1;
};

using SharedAd = std::shared_ptr<Ad>;

} // namespace PM
