/*
 * Fills a popup's buttons and pictures from its config, resetting what the last popup left in the
 * same objects.
 */
#include "game/ui/windows/PopupParts.h"

#include "game/ui/windows/UIPopup.h"

namespace Lotmark {

using namespace engine;

PopupParts::Buttons PopupParts::ButtonsOf(const SceneObject& buttonGroup) {
    return {buttonGroup.Children().begin(), buttonGroup.Children().end()};
}

void PopupParts::FillButtons(const Buttons& buttons, const std::vector<UIPopupButton>& labels) {
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        SceneObject& button = *buttons[i];
        bool isUsed = i < labels.size() && !labels[i].label.empty();
        button.SetActive(isUsed);
        // The back button pushes those placed before it down: if B of A, B, C has the back key,
        // the order becomes B, A, C. The others go to their place in the list, so the list must
        // keep the original order.
        button.SetIndex(isUsed && labels[i].useBackRequest ? 0 : int(i));
        if (!isUsed) continue;
        Handle<Nembrio::UI::Label> label = button.GetBelow<Nembrio::UI::Label>(true);
        label->ReplaceParameters({}); // those of the last popup
        label->SetText(labels[i].label);
        // Opaque, whatever alpha the config gives.
        button.Get<Image>()->SetColor(labels[i].color.WithAlpha(1));
    }
}

void PopupParts::FillPicture(Image& picture, bool isShown, std::string_view path, const Color& tint) {
    picture.Object().SetActive(isShown);
    // A hidden picture loads nothing and keeps its old sprite.
    if (!isShown) return;
    picture.SetSprite(UIPopup::GetSprite(path));
    picture.SetColor(tint);
}

} // namespace Lotmark
