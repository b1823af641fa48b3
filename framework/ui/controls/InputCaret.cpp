/*
 * Draws either one caret or a rectangle for each selected line, as plain quads in one colour. The
 * Show methods convert the label's layout from pixels to its units, replace the stored areas and
 * mark the mesh; FillMesh later turns the areas into quads. AlignWith has to have given this
 * object the label's rectangle, because the areas are measured in it.
 */
#include "framework/ui/controls/InputCaret.h"

#include "engine/ui/Layout.h"
#include "framework/ui/controls/CaretPlaces.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(InputCaret) {
    c.Base<Graphic>();
}

Handle<InputCaret> InputCaret::CreateBehind(const TextElement& label, std::string name) {
    Handle<SceneObject> object = label.Object().Parent()->CreateChild(std::move(name));
    // The first sibling is drawn first, and so lies behind the label.
    object->SetIndex(0);
    object->SetLayer(label.Object().Layer());
    // Otherwise a layout group on the parent would make room for it.
    object->Add<LayoutElement>()->SetIgnored(true);
    Handle<InputCaret> caret = object->Add<InputCaret>();
    caret->SetHitTarget(false);
    return caret;
}

void InputCaret::AlignWith(const TextElement& label) {
    const RectTransform& from = label.Rect();
    RectTransform& to = Rect();
    to.SetAnchors(from.AnchorMin(), from.AnchorMax());
    to.SetPivot(from.Pivot());
    to.SetSizeDelta(from.SizeDelta());
    to.SetAnchoredPosition(from.AnchoredPosition());
    if (to.LocalRotation() != from.LocalRotation()) to.SetLocalRotation(from.LocalRotation());
    if (to.LocalScale() != from.LocalScale()) to.SetLocalScale(from.LocalScale());
}

void InputCaret::ShowCaret(const TextElement& label, int position) {
    CaretPlaces places(label.Layout());
    const TextLine& line = places.Line(places.LineOf(position));
    float unit = 1 / label.PixelsPerUnit(); // of one pixel
    // Text may run on past the label, but the caret stops at its right edge.
    float x = std::min(places.XOf(position) * unit, label.Rect().Area().Max().x);
    float height = float(label.Layout().FontSize()) * unit;
    float middle = (line.top - line.height / 2) * unit;
    ShowNothing();
    // Centred in the line. At 2 pixels per unit, a line with top 40 and height 30 and a font size
    // of 20 give a caret 10 high from 7.5 up.
    areas.push_back({x, middle - height / 2, std::max(unit, 1.0f), height});
    SetColor(label.Color());
}

void InputCaret::ShowSelection(const TextElement& label, int first, int end, const engine::Color& fill) {
    CaretPlaces places(label.Layout());
    float unit = 1 / label.PixelsPerUnit();
    float edge = label.Rect().Area().Max().x;
    ShowNothing();
    for (int line = places.LineOf(first); line <= places.LineOf(end); ++line) {
        engine::Rect area = places.AreaOf(line, first, end);
        float width = std::min(area.width * unit, edge - area.x * unit);
        // Drops lines without a selected character, as when `end` is the start of a line, and
        // those wholly beyond the edge.
        if (width > 0) areas.push_back({area.x * unit, area.y * unit, width, area.height * unit});
    }
    SetColor(fill);
}

void InputCaret::ShowNothing() {
    areas.clear();
    MarkMesh();
}

void InputCaret::FillMesh(UiMesh& mesh) {
    for (const engine::Rect& area : areas) mesh.AddQuad(area, {0, 0, 1, 1}, Color().To32());
}

} // namespace Nembrio::UI
