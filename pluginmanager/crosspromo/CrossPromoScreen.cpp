#include "pluginmanager/crosspromo/CrossPromoScreen.h"

#include "framework/ui/kit/KeyHint.h"
#include "framework/ui/localization/Label.h"
#include "pluginmanager/partners/PromotedGame.h"

namespace PM {

using namespace engine;
using Nembrio::UI::KeyHint;
using Nembrio::UI::Label;

void CrossPromoScreen::OnOpened() {
    SparePresses();
    Root().FindBelow("Simulated")->Get<Label>()->SetParameter(0, std::string(partners::studio));
    Handle<SceneObject> shade = Root().FindBelow("Ground");
    Handle<Image> ground = shade->Get<Image>();
    ground->SetColor(ground->Color().WithAlpha(look.dimness));
    SetButton(shade, [this] {
        if (look.closesBeside) Close();
    });
    picture = SetButton(Root().FindBelow("Picture"), [this] {
        wasClicked = true;
        Close();
    });
    picture->TargetImage()->SetSprite(Make<Sprite>(look.picture));
    close = SetButton(Root().FindBelow("Close"), [this] { Close(); });
    if (look.cross) {
        close->TargetImage()->SetSprite(Make<Sprite>(look.cross));
        close->TargetImage()->SetColor(Color::White());
        close->Object().Child("Icon")->SetActive(false);
    }
    Place();
}

void CrossPromoScreen::SetPicture(const Ref<Texture>& newPicture) {
    look.picture = newPicture;
    if (picture) picture->TargetImage()->SetSprite(Make<Sprite>(look.picture));
}

void CrossPromoScreen::OnFrame() {
    if (EscapeWasTyped()) return Close();
    Place();
    KeepSelected(close);
    // An arrow leads to the picture, and then a key presses it.
    bool isOnPicture = EventDispatcher::Current()->Selected().Get() == &picture->Object();
    Root().FindBelow("Foot")->Get<KeyHint>()->binding = isOnPicture ? "Submit" : "MoveLeft";
}

// The cross measures a tenth of the screen's width. It lies in the corner of the screen, or on that of a
// framed picture. A picture for a screen of another shape is seen whole.
void CrossPromoScreen::Place() {
    constexpr float frame = 0.75f; // of the screen
    constexpr float sameShape = 1.02f;
    Vector2 screen = Root().Get<RectTransform>()->Size();
    Vector2 whole(float(look.picture->Width()), float(look.picture->Height()));
    auto [least, most] = std::minmax({screen.x / whole.x, screen.y / whole.y});
    Vector2 size = look.isFramed ? whole * frame * least : most > least * sameShape ? whole * least : screen;
    float side = screen.x / 10;
    picture->Rect().SetSize(size);
    close->Rect().SetSize({side, side});
    close->Rect().SetAnchoredPosition(look.isFramed ? size / 2 : (screen - Vector2(side, side)) / 2);
}

} // namespace PM
