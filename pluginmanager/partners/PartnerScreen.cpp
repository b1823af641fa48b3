#include "pluginmanager/partners/PartnerScreen.h"

#include "engine/base/Format.h"
#include "engine/ui/Image.h"

namespace partners {

using namespace engine;

void PartnerScreen::OnOpened() {
    Root().FindBelow("Icon")->Get<Image>()->SetSprite(game.Picture("icon"));
    SetText("Name", game.Name());
    SetText("Sentence", game.Sentence());
    SetText("Rating", Format("{0:0.0}", game.rating));
    FitPicture();
}

void PartnerScreen::OnFrame() {
    FitPicture();
}

bool PartnerScreen::IsUpright() const {
    Vector2 screen = Root().Get<RectTransform>()->Size();
    return screen.y > screen.x;
}

// It covers the whole frame, and the frame cuts off what is too much.
void PartnerScreen::FitPicture() {
    Handle<Image> picture = Root().FindBelow("Picture")->Get<Image>();
    Vector2 frame = picture->Object().Parent()->Get<RectTransform>()->Size();
    if (frame.x <= 0 || frame.y <= 0) return;
    Ref<Sprite> sprite = game.PictureFor(frame);
    if (!sprite) return;
    if (picture->GetSprite() != sprite) picture->SetSprite(sprite);
    Vector2 size = sprite->rect.Size();
    picture->Rect().SetSize(size * std::max(frame.x / size.x, frame.y / size.y) * zoom);
}

} // namespace partners
