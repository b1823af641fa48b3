#pragma once

#include "framework/ui/localization/Label.h"

namespace Lotmark {

// A title and a count of stars, "3/10", that fade together.
class StarDisplay final : public engine::Component {
    DESCRIBED(StarDisplay)

public:
    engine::Handle<Nembrio::UI::Label> titleFont; // may be none
    engine::Handle<Nembrio::UI::Label> starCountFont;

    std::string TitleKey() const; // the title as it is shown
    void SetTitleKey(const std::string& key);
    int StarCount() const { return starCount; }
    void SetStarCount(int count);
    int StarMax() const { return starMax; }
    void SetStarMax(int maximum);

    float Opacity() const { return opacity; }
    void SetOpacity(float share);
    void ApplyOpacity() { Tint(opacity); }
    void ResetColor() { Tint(1); }
    static engine::Color SetOpacityPercentage(const engine::Color& color, float share);

    void OnCreated() override;

private:
    void ShowCount();
    void Tint(float share);

    engine::Color defaultTitleColor;
    engine::Color defaultCountColor;
    int starCount = 0;
    int starMax = 0;
    float opacity = 1;
};

} // namespace Lotmark
