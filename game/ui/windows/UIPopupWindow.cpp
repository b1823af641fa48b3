#include "game/ui/windows/UIPopupWindow.h"

#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "game/ui/panels/SlideInEffect.h"
#include "game/ui/windows/BlockRequestBack.h"
#include "game/ui/windows/PopupParts.h"
#include "game/ui/windows/UIPopup.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIPopupWindow) {
    c.Base<Nembrio::UI::ModalWindow>();
    c.FIELD(titleIcon).FIELD(image).FIELD(primaryImage).FIELD(secondaryImage).FIELD(title).FIELD(message);
    c.FIELD(buttonGroup).FIELD(buttonsIconImages);
    c.METHOD(Button1Pressed).METHOD(Button2Pressed).METHOD(Button3Pressed).METHOD(BackRequestPressed);
}

namespace {

std::function<void()> Remember(Handle<Nembrio::UI::Label> label) {
    bool isRaw = label->UseNonLocalizedTextInput();
    std::string text = isRaw ? label->NonLocalizedText() : label->LocalizedStringKey();
    return [=, parameters = label->Parameters()] {
        isRaw ? label->SetTextDirectly(text, parameters) : label->SetText(text, parameters);
    };
}

std::function<void()> Remember(Handle<Image> picture) {
    return [picture, sprite = picture->GetSprite(), tint = picture->Color()] {
        picture->SetSprite(sprite);
        picture->SetColor(tint);
    };
}

} // namespace

int UIPopupWindow::ExpectedParametersCount(std::string_view text) {
    int count = 0;
    for (std::size_t at = 0; (at = text.find('}', text.find('{', at))) != text.npos;) ++count;
    return count;
}

void UIPopupWindow::Populate(const UIPopupData& data) {
    title->SetText(data.title);
    if (ExpectedParametersCount(Core::Localization()->GetString(data.message)) == 0)
        message->SetText(data.message);
    titleIcon->SetSprite(UIPopup::GetIcon(data.iconType));
    bool isPair = !data.secondaryImage.empty();
    PopupParts::FillPicture(*image, !isPair, data.image, data.imageColor);
    PopupParts::FillPicture(*primaryImage, isPair, data.image, data.imageColor);
    PopupParts::FillPicture(*secondaryImage, isPair, data.secondaryImage, data.secondaryImageColor);
    FillButtons(data);
}

void UIPopupWindow::FillButtons(const UIPopupData& data) {
    PopupParts::FillButtons(buttons, data.buttonLabels);
    firstSelected = nullptr;
    for (std::size_t i = 0; i < std::min(data.buttonLabels.size(), buttons.size()); ++i) {
        const UIPopupButton& button = data.buttonLabels[i];
        if (button.label.empty()) continue;
        if (!firstSelected) firstSelected = ButtonAt(i);
        if (button.useBackRequest) backRequestButton = ButtonAt(i);
        if (i >= buttonsIconImages.size()) continue;
        PopupParts::FillPicture(*buttonsIconImages[i], !button.optionalImage.empty(), button.optionalImage,
                                Color::White());
    }
    if (auto request = Get<BlockRequestBackPublic>()) request->ChangeButtonToExecute(backRequestButton);
    if (data.selectsBackButton) firstSelected = backRequestButton;
    if (firstSelected && IsEnabled()) firstSelected->Select();
}

Delegate<void()> UIPopupWindow::RememberFilling() {
    std::vector<std::function<void()>> steps;
    for (const auto& label : Object().GetAllBelow<Nembrio::UI::Label>(true)) steps.push_back(Remember(label));
    for (const Handle<Image>& picture : {titleIcon, image, primaryImage, secondaryImage})
        steps.push_back(Remember(picture));
    return {this, [steps] {
                for (const auto& step : steps) step();
            }};
}

Handle<Nembrio::UI::Button> UIPopupWindow::ButtonAt(std::size_t index) const {
    return buttons[index]->Get<Nembrio::UI::Button>();
}

Nembrio::UI::Label& UIPopupWindow::ButtonLabel(int index) const {
    return *ButtonAt(index)->GetBelow<Nembrio::UI::Label>(true);
}

void UIPopupWindow::Button1Pressed() {
    UIPopup::Press(0);
}

void UIPopupWindow::Button2Pressed() {
    UIPopup::Press(1);
}

void UIPopupWindow::Button3Pressed() {
    UIPopup::Press(2);
}

void UIPopupWindow::BackRequestPressed() {
    if (backRequestButton) backRequestButton->events.Execute();
}

// The popups close with the request, not with its end: one that is shown meanwhile must stay.
void UIPopupWindow::Hide(const Ref<Nembrio::UI::HideCallArgs>& args) {
    UIPopup::ForgetAll();
    ModalWindow::Hide(args);
}

void UIPopupWindow::Initialize() {
    buttons = PopupParts::ButtonsOf(*buttonGroup);
}

void UIPopupWindow::Deinitialize() {
    UIPopup::ForgetAll();
}

// An image without a sprite would be a white box, and callers set sprites at any time.
void UIPopupWindow::OnLateFrame() {
    for (const Handle<Image>& picture : {titleIcon, image, primaryImage, secondaryImage})
        picture->SetEnabled(bool(picture->GetSprite()));
}

void UIPopupWindow::OnWillShow() {
    ModalWindow::OnWillShow();
    for (const Handle<SlideInEffect>& slide : Object().GetAllBelow<SlideInEffect>(true)) slide->StartEffect();
}

void UIPopupWindow::OnElementEnabled() {
    ModalWindow::OnElementEnabled();
    if (firstSelected) firstSelected->Select();
}

} // namespace Lotmark
