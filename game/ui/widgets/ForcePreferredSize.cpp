/*
 * Fits a label's rect to the size its text prefers, on the axes that setWidth and setHeight turn
 * on. A change of text puts back the initial size and starts a routine that measures one frame
 * later; an axis left off keeps its initial size.
 */
#include "game/ui/widgets/ForcePreferredSize.h"

#include "engine/ui/Layout.h"

#include <ranges>

namespace Lotmark {

using namespace engine;

namespace {

// A label breaks its lines anew for each size; that is no new text.
bool HasSameLetters(const std::string& a, const std::string& b) {
    // "Play now" broken into two lines still gives Playnow, so a mark caused by our own resizing
    // does not start another measuring.
    auto letters = std::views::filter([](char byte) { return byte != ' ' && byte != '\n'; });
    return std::ranges::equal(a | letters, b | letters);
}

} // namespace

DESCRIBE(ForcePreferredSize) {
    c.Base<UiComponent>().FIELD(setWidth).FIELD(setHeight);
}

void ForcePreferredSize::OnCreated() {
    UiComponent::OnCreated();
    label = Get<TextElement>();
    initialSizeDelta = Rect().SizeDelta();
}

void ForcePreferredSize::OnEnabled() {
    // Forgotten so that enabling measures again even when the text is the same.
    lastText.clear();
    Rect().SetSizeDelta(initialSizeDelta);
    label->meshMarked.Add(this, &ForcePreferredSize::TrackTextChanged);
    TrackTextChanged();
}

void ForcePreferredSize::OnDisabled() {
    if (label) label->meshMarked.Remove(this, &ForcePreferredSize::TrackTextChanged);
    applying.Stop();
}

void ForcePreferredSize::TrackTextChanged() {
    if (HasSameLetters(label->Text(), lastText)) return;
    lastText = label->Text();
    Rect().SetSizeDelta(initialSizeDelta);
    // Further changes before the routine resumes share it, as it reads the sizes only then.
    if (!applying.IsRunning()) applying = Start(ApplyInNextFrame());
}

Routine ForcePreferredSize::ApplyInNextFrame() {
    co_await NextFrame();
    Vector2 size = initialSizeDelta;
    if (setWidth) size.x = LayoutSizes::Of(Rect(), Axis::Horizontal).preferred;
    if (setHeight) size.y = LayoutSizes::Of(Rect(), Axis::Vertical).preferred;
    Rect().SetSizeDelta(size);
}

} // namespace Lotmark
