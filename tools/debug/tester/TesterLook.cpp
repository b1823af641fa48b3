/*
 * Builds the testers' styles from the current skin, widens its scroll bars for a while, and finds
 * where a long text can be cut.
 */
#include "tools/debug/tester/TesterLook.h"

#include "engine/base/Text.h"
#include "pluginmanager/common/PMUtils.h"

namespace PM::Testing {

using namespace engine;

GuiStyle TesterLook::Background() {
    return PMUtils::CreateBackgroundBoxStyle({0, 0.5f, 0.5f}, 0.9f);
}

GuiStyle TesterLook::Text() {
    return PMUtils::CreateStyle(Gui::Skin().label, Color::White(), TextAlignment::MiddleLeft);
}

GuiStyle TesterLook::Button() {
    return PMUtils::CreateStyle(Gui::Skin().button);
}

// The skin is shared, so the old width is kept for the destructor to restore.
TesterLook::WideScrollbars::WideScrollbars(float widthRatio) : usualWidth(Gui::Skin().thumb.fixedWidth) {
    Gui::Skin().thumb.fixedWidth = float(PMUtils::GetPixelWidth(widthRatio));
}

TesterLook::WideScrollbars::~WideScrollbars() {
    Gui::Skin().thumb.fixedWidth = usualWidth;
}

// Steps over whole code points: "éa" has 3 bytes in UTF-8, and a count of 1 gives 2.
std::size_t EndOfLetters(std::string_view text, std::size_t count) {
    if (text.size() <= count) return text.size();
    std::size_t end = 0;
    for (; count > 0 && end < text.size(); --count) NextCodePoint(text, end);
    return end;
}

} // namespace PM::Testing
