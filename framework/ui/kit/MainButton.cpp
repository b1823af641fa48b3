/*
 * Swaps a button between two looks by trading the sprites and colours on it and its children with
 * those in the fields.
 */
#include "framework/ui/kit/MainButton.h"

#include "engine/ui/Image.h"
#include "framework/ui/localization/Label.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(MainButton) {
    c.Base<Component>().FIELD(sprite).FIELD(outline).FIELD(color).FIELD(ink).FIELD(startsLeading);
}

// Each change lays the present look aside and takes up the other.
void MainButton::SetLeading(bool leads) {
    // Calling twice with the same value must not swap, or the looks would change places.
    if (std::exchange(isLeading, leads) == leads) return;
    auto ground = Get<Image>(), mark = Object().Child("SelectionMark")->Get<Image>();
    auto label = Object().Child("Label")->Get<Label>();
    const Ref<Sprite> ownSprite = ground->GetSprite(), ownOutline = mark->GetSprite();
    const Color ownColor = ground->Color(), ownInk = label->Color();
    ground->SetSprite(std::exchange(sprite, ownSprite));
    ground->SetColor(std::exchange(color, ownColor));
    mark->SetSprite(std::exchange(outline, ownOutline));
    // Icon and label share one ink, and only the label's is laid aside for the way back.
    for (const char* part : {"Icon", "Label"}) Object().Child(part)->Get<Graphic>()->SetColor(ink);
    ink = ownInk;
}

} // namespace Nembrio::UI
