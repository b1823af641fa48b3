#include "game/ui/windows/PopupParts.h"

#include "game/ui/windows/UIPopup.h"

namespace Lotmark {

using namespace engine;

void PopupParts::FillButtons(const SceneObject& buttonGroup, const std::vector<UIPopupButton>& buttons) {
    for (std::size_t i = 0; i < buttonGroup.Children().size(); ++i) {
        SceneObject& button = *buttonGroup.Children()[i];
        bool isUsed = i < buttons.size() && !buttons[i].label.empty();
        button.SetActive(isUsed);
        if (!isUsed) continue;
        Handle<Nembrio::UI::Label> label = button.GetBelow<Nembrio::UI::Label>(true);
        label->ReplaceParameters({}); // those of the last popup
        label->SetText(buttons[i].label);
        button.Get<Image>()->SetColor(buttons[i].color.WithAlpha(1));
    }
}

void PopupParts::FillPicture(Image& picture, bool isShown, std::string_view path, const Color& tint) {
    picture.Object().SetActive(isShown);
    if (!isShown) return;
    picture.SetSprite(UIPopup::GetSprite(path));
    picture.SetColor(tint);
}

} // namespace Lotmark
