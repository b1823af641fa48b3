#pragma once

#include "engine/ui/Image.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/ModalWindow.h"
#include "game/ui/windows/UIPopupConfigNode.h"

namespace Lotmark {

// The one window in which UIPopup shows its popups. When it is hidden or destroyed, all of them are closed.
class UIPopupWindow final : public Nembrio::UI::ModalWindow {
    DESCRIBED(UIPopupWindow)

public:
    engine::Handle<engine::Image> titleIcon;
    engine::Handle<engine::Image> image;
    engine::Handle<engine::Image> primaryImage;
    engine::Handle<engine::Image> secondaryImage;
    engine::Handle<Nembrio::UI::Label> title;
    engine::Handle<Nembrio::UI::Label> message;
    engine::Handle<engine::SceneObject> buttonGroup; // its children are the three buttons
    std::vector<engine::Handle<engine::Image>> buttonsIconImages;

    static int ExpectedParametersCount(std::string_view text); // of places such as {0}

    void Populate(const UIPopupData& data);
    engine::Delegate<void()> RememberFilling(); // the call puts the present texts and pictures back
    Nembrio::UI::Label& ButtonLabel(int index) const;

    void Button1Pressed();
    void Button2Pressed();
    void Button3Pressed();
    void BackRequestPressed();

    using ModalWindow::Hide;
    void Hide(const engine::Ref<Nembrio::UI::HideCallArgs>& args) override;
    void OnLateFrame() override;

protected:
    void Initialize() override;
    void Deinitialize() override;
    void OnWillShow() override;
    void OnElementEnabled() override;

private:
    engine::Handle<Nembrio::UI::Button> ButtonAt(std::size_t index) const;
    void FillButtons(const UIPopupData& data);

    std::vector<engine::Handle<engine::SceneObject>> buttons; // by the place of their labels
    engine::Handle<Nembrio::UI::Button> backRequestButton;
    engine::Handle<Nembrio::UI::Button> firstSelected;
};

} // namespace Lotmark
