/*
 * Shows popups from the config by name, all in the one popup window of the state. The open ones
 * form a stack whose last is displayed: Show puts one on top, Hide takes one off and brings back
 * the one beneath, and Press runs a button's action. After Show, callers fill in texts and
 * pictures through Title, Message and the like. These lead to the window or, if there is none or
 * Show was refused in this frame, to parts that nobody sees.
 */
#include "game/ui/windows/UIPopup.h"

#include "engine/base/Clock.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/states/SubState.h"
#include "game/ui/windows/UIPopupWindow.h"
#include "game/ui/windows/UIWindowsManager.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIPopup) {
    c.Base<Nembrio::CoreService>();
}

void UIPopup::Initialize() {
    uiPopupConfigNode =
        Core::Config()->GetDeserializedPropertyTree<UIPopupConfigNode>(UIPopupConfigNode::configKey);
    switching = Core::States()->ActiveStateWillChange.Add({this, &UIPopup::CloseWithState});
}

void UIPopup::Deinitialize() {
    switching.End();
    if (unseenParts) unseenParts->Destroy();
}

void UIPopup::Show(const std::string& popupName, bool autoClose, Action button1, Action button2,
                   Action button3) {
    const std::vector<UIPopupData>& popups = Current().uiPopupConfigNode->uiPopups;
    auto data = std::ranges::find(popups, popupName, &UIPopupData::ID);
    if (data == popups.end()) return Current().Refuse("There is no popup '" + popupName + "'.");
    Handle<UIPopupWindow> window = Core::UI()->GetWindow<UIPopupWindow>();
    if (!window) return Current().Refuse("This state has no window for the popup '" + popupName + "'.");

    std::vector<UIPopupInstanceData>& open = Current().open;
    bool isFirst = open.empty();
    // What callers filled in is remembered before the new popup overwrites it, and before the
    // erase below can change which entry is last.
    if (!isFirst) open.back().refill = window->RememberFilling();
    // A name is open once at most: with A, B open, showing A again gives B, A with the new
    // actions.
    std::erase_if(open, [&](const UIPopupInstanceData& popup) { return popup.data.ID == popupName; });
    open.push_back({*data, autoClose, {std::move(button1), std::move(button2), std::move(button3)}});
    Current().DisplayTop(*window);
    // The window is filled before it appears; with other popups open it is already there.
    if (isFirst) window->Show();
}

void UIPopup::Refuse(const std::string& reason) {
    refusedInFrame = Clock::FrameCount();
    Nembrio::Log::Error(reason);
}

void UIPopup::DisplayTop(UIPopupWindow& window) {
    // An earlier refusal in this frame must not keep the callers' texts from this popup.
    refusedInFrame = -1;
    UIPopupInstanceData& popup = open.back();
    keys.title = popup.data.title;
    keys.message = popup.data.message;
    for (std::size_t i = 0; i < std::min(keys.buttons.size(), popup.data.buttonLabels.size()); ++i)
        keys.buttons[i] = popup.data.buttonLabels[i].label;
    window.Populate(popup.data);
    // Runs after Populate, which would overwrite what it puts back.
    if (Action refill = std::exchange(popup.refill, nullptr)) refill();
}

void UIPopup::Hide(const std::string& popupName) {
    Handle<UIPopupWindow> window = Core::UI()->GetWindow<UIPopupWindow>();
    if (!window) return;
    // Must be read before the erase. With A, B open, hiding B displays A, while hiding A leaves
    // the window as it is.
    bool wasDisplayed = Displayed() == popupName;
    std::erase_if(Current().open,
                  [&](const UIPopupInstanceData& popup) { return popup.data.ID == popupName; });
    if (Current().open.empty()) return window->Hide();
    if (wasDisplayed) Current().DisplayTop(*window);
}

void UIPopup::Hide() {
    if (!Current().open.empty()) Hide(Displayed());
}

std::string UIPopup::Displayed() {
    return !Current().open.empty() ? Current().open.back().data.ID : "";
}

void UIPopup::Press(int button) {
    if (Current().open.empty()) return UIWindowsManager::HideWindow<UIPopupWindow>(); // opened without one
    // Copied, because Hide removes the popup together with its actions. Index 0 is button1 of
    // Show.
    Action action = Current().open.back().actions.at(button);
    // Closes before the action runs: if the action shows another popup, a later Hide would close
    // that one instead. A button without an action closes its popup even when autoClose is off.
    if (Current().open.back().autoClose || !action) Hide();
    if (action) action();
}

// The actions of open popups belong to the state that ends, even where the window stays.
void UIPopup::CloseWithState(Ref<State> previous, Ref<State> current) {
    using Nembrio::States::SubState;
    // Entering or leaving a substate keeps the popups open.
    if (open.empty() || As<SubState>(previous) || As<SubState>(current)) return;
    // Hides the window itself, as Hide() would only bring up the popup beneath.
    if (auto window = Core::UI()->GetWindow<UIPopupWindow>()) window->Hide();
}

void UIPopup::ForgetAll() {
    Current().open.clear();
}

Handle<UIPopupWindow> UIPopup::WindowToFill() {
    // When Show fails in frame 50, a call of Title() in that frame would otherwise change the
    // popup still on display.
    if (Current().refusedInFrame == Clock::FrameCount()) return nullptr;
    return Core::UI()->GetWindow<UIPopupWindow>();
}

template <class T>
T& UIPopup::Unseen() {
    // One inactive object holds one part of each type, made on first use and then reused. Title,
    // message and button texts therefore share a single label here.
    Handle<SceneObject>& parts = Current().unseenParts;
    if (!parts) {
        parts = Core::Scene()->Create("Unseen popup");
        parts->SetActive(false);
    }
    Handle<T> part = parts->GetBelow<T>(true);
    return part ? *part : *parts->CreateChild("Part")->Add<T>();
}

UIPopup::Label& UIPopup::Title() {
    return WindowToFill() ? *WindowToFill()->title : Unseen<Label>();
}

UIPopup::Label& UIPopup::Message() {
    return WindowToFill() ? *WindowToFill()->message : Unseen<Label>();
}

UIPopup::Label& UIPopup::ButtonLabel(int button) {
    return WindowToFill() ? WindowToFill()->ButtonLabel(button) : Unseen<Label>();
}

engine::Image& UIPopup::TitleIcon() {
    return WindowToFill() ? *WindowToFill()->titleIcon : Unseen<engine::Image>();
}

engine::Image& UIPopup::Image() {
    return WindowToFill() ? *WindowToFill()->image : Unseen<engine::Image>();
}

engine::Image& UIPopup::PrimaryImage() {
    return WindowToFill() ? *WindowToFill()->primaryImage : Unseen<engine::Image>();
}

engine::Image& UIPopup::SecondaryImage() {
    return WindowToFill() ? *WindowToFill()->secondaryImage : Unseen<engine::Image>();
}

Ref<Sprite> UIPopup::GetSprite(std::string_view path) {
    return path.empty() ? nullptr : resources.Load<Sprite>(path);
}

Ref<Sprite> UIPopup::GetIcon(std::string_view iconType) {
    const std::vector<UIPopupIcon>& icons = Current().uiPopupConfigNode->uiPopupIcons;
    auto icon = std::ranges::find(icons, iconType, &UIPopupIcon::ID);
    // Gives none for an unknown type, and also for an icon whose path is empty.
    return icon == icons.end() ? nullptr : GetSprite(icon->sprite);
}

} // namespace Lotmark
