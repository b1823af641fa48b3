/*
 * Writes a title and a star count into their labels and fades both. OnCreated must run before any
 * tint, since it records the colours from which every tint starts.
 */
#include "game/ui/spare/StarDisplay.h"

#include "engine/base/Format.h"
#include "engine/base/Maths.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(StarDisplay) {
    c.Base<Component>().FIELD(titleFont).FIELD(starCountFont).FIELD(starCount).FIELD(starMax);
}

void StarDisplay::OnCreated() {
    if (titleFont) defaultTitleColor = titleFont->Color();
    defaultCountColor = starCountFont->Color();
}

std::string StarDisplay::TitleKey() const {
    return titleFont ? std::string(titleFont->UnfittedText()) : "";
}

void StarDisplay::SetTitleKey(const std::string& key) {
    if (titleFont) titleFont->SetText(key);
    // An empty key still goes to the title, but the object keeps its name.
    if (!key.empty()) Object().SetName(key);
}

void StarDisplay::SetStarCount(int count) {
    starCount = count;
    ShowCount();
}

void StarDisplay::SetStarMax(int maximum) {
    starMax = maximum;
    ShowCount();
}

void StarDisplay::ShowCount() {
    starCountFont->SetTextDirectly(Format("{0}/{1}", starCount, starMax));
}

void StarDisplay::SetOpacity(float share) {
    // The clamped share is stored, so ApplyOpacity can bring it back after ResetColor.
    opacity = Clamp01(share);
    ApplyOpacity();
}

Color StarDisplay::SetOpacityPercentage(const Color& color, float share) {
    // The colour's own alpha counts: 0.8 at a share of 0.5 gives 0.4.
    return color.WithAlpha(color.a * share);
}

void StarDisplay::Tint(float share) {
    // Starting from the recorded colour keeps repeated fades from adding up.
    if (titleFont) titleFont->SetColor(SetOpacityPercentage(defaultTitleColor, share));
    starCountFont->SetColor(SetOpacityPercentage(defaultCountColor, share));
}

} // namespace Lotmark
