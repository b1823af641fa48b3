/*
 * Resizes a label's element to its preferred size whenever the text changes. The label's mesh
 * event leads to TrackTextChanged, which restores the initial size and starts a routine that
 * measures one frame later.
 */
#include "game/ui/spare/ForcePreferredSize.h"

#include "engine/ui/Layout.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ForcePreferredSize) {
    c.Base<UiComponent>().FIELD(setWidth).FIELD(setHeight);
}

void ForcePreferredSize::OnCreated() {
    UiComponent::OnCreated();
    label = Get<Nembrio::UI::Label>();
    initialSizeDelta = Rect().SizeDelta();
}

void ForcePreferredSize::OnEnabled() {
    // Forgetting the text makes the call below treat the present one as new; an empty text still
    // matches and keeps the initial size.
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
    // Stops marks that bring no new text, such as one that a resize may cause.
    if (label->UnfittedText() == lastText) return;
    lastText = label->UnfittedText();
    Rect().SetSizeDelta(initialSizeDelta);
    // Several changes before the measurement share one routine, which measures the latest text.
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
