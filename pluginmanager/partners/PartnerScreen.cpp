#include "pluginmanager/partners/PartnerScreen.h"

#include "engine/base/Format.h"
#include "engine/ui/Image.h"

namespace partners {

using namespace engine;

void PartnerScreen::OnOpened() {
    Root().FindBelow("GameIcon")->Get<Image>()->SetSprite(game.Picture("icon"));
    SetText("Name", game.Name());
    SetText("Sentence", game.Sentence());
    SetText("Rating", Format("{0:0.0}", game.rating));
    // In an upright window there is no room for the buttons beside the texts.
    Handle<SceneObject> card = Root().FindBelow("Card");
    if (card && IsUpright())
        for (const Handle<OutsideButton>& button : card->GetAllBelow<OutsideButton>(true))
            button->Object().SetParent(card, false);
    FitPicture();
}

void PartnerScreen::OnFrame() {
    FitPicture();
}

bool PartnerScreen::IsUpright() const {
    Vector2 screen = Root().Get<RectTransform>()->Size();
    return screen.y > screen.x;
}

// It covers the whole frame when that cuts off little. In a frame that is much wider or higher it is seen
// whole, and a darker one covers the rest.
void PartnerScreen::FitPicture() {
    constexpr float mostCutOff = 1.1f;
    Handle<Image> picture = Root().FindBelow("Picture")->Get<Image>();
    Vector2 frame = picture->Object().Parent()->Get<RectTransform>()->Size();
    if (frame.x <= 0 || frame.y <= 0) return;
    Ref<Sprite> sprite = game.PictureFor(frame);
    if (!sprite) return;
    Vector2 size = sprite->rect.Size();
    auto [whole, covering] = std::minmax({frame.x / size.x, frame.y / size.y});
    bool isCovering = covering < whole * mostCutOff;
    Handle<Image> edges = Root().FindBelow("Edges")->Get<Image>();
    picture->Rect().SetSize(size * (isCovering ? covering : whole) * zoom);
    edges->Rect().SetSize(size * covering);
    for (const Handle<Image>& image : {picture, edges})
        if (image->GetSprite() != sprite) image->SetSprite(sprite);
}

} // namespace partners
