#pragma once

#include "engine/ui/Image.h"
#include "framework/core/services/RunningService.h"
#include "framework/ui/localization/Label.h"
#include "game/ui/windows/UIPopupConfigNode.h"

#include <array>

namespace Nembrio::States {
class State;
}

namespace Lotmark {

class UIPopupWindow;

// Asks the player a question of "UIPopupConfigKey". A new popup lies over those that are open, and they come
// back as their callers filled them.
//
//     UIPopup::Show("CarNotAffordableParts", true, {this, &Dealer::OpenShop});
//     UIPopup::Message().SetText(UIPopup::MessageLocaleKey(), rarity, part);
class UIPopup final : public Nembrio::RunningService<UIPopup> {
    DESCRIBED(UIPopup)

public:
    using Action = engine::Delegate<void()>;
    using Label = Nembrio::UI::Label;

    // With autoClose every button closes it before its action runs; without, only those that have none.
    static void Show(const std::string& popupName, bool autoClose = true, Action button1 = nullptr,
                     Action button2 = nullptr, Action button3 = nullptr);
    static void Hide(const std::string& popupName);
    static void Hide();             // the one on display
    static std::string Displayed(); // its name; empty when none is open

    // The parts of the popup on display, to be filled after Show. After a Show that failed, nobody sees them.
    static Label& Title();
    static Label& Message();
    static Label& Button1Label() { return ButtonLabel(0); }
    static Label& Button2Label() { return ButtonLabel(1); }
    static Label& Button3Label() { return ButtonLabel(2); }
    static engine::Image& TitleIcon();
    static engine::Image& Image();        // the single picture
    static engine::Image& PrimaryImage(); // the pair
    static engine::Image& SecondaryImage();

    // The keys that the labels were filled from.
    static std::string& TitleLocaleKey() { return Current().keys.title; }
    static std::string& MessageLocaleKey() { return Current().keys.message; }
    static std::string& Button1LocaleKey() { return Current().keys.buttons[0]; }
    static std::string& Button2LocaleKey() { return Current().keys.buttons[1]; }
    static std::string& Button3LocaleKey() { return Current().keys.buttons[2]; }

    // None for an empty or unknown name.
    static engine::Ref<engine::Sprite> GetSprite(std::string_view path);
    static engine::Ref<engine::Sprite> GetIcon(std::string_view iconType);

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    friend class UIPopupWindow;
    using State = Nembrio::States::State;

    struct Keys {
        std::string title;
        std::string message;
        std::array<std::string, 3> buttons;
    };

    struct UIPopupInstanceData {
        UIPopupData data;
        bool autoClose = true;
        std::array<Action, 3> actions;
        Action refill = nullptr; // puts back what the window showed when the next popup covered it
    };

    static void Press(int button);
    static void ForgetAll();
    static Label& ButtonLabel(int button);
    static engine::Handle<UIPopupWindow> WindowToFill();
    template <class T>
    static T& Unseen();

    void CloseWithState(engine::Ref<State> previous, engine::Ref<State> current);
    void Refuse(const std::string& reason);
    void DisplayTop(UIPopupWindow& window);

    engine::Ref<UIPopupConfigNode> uiPopupConfigNode;
    std::vector<UIPopupInstanceData> open; // the one on display is last
    Keys keys;
    std::int64_t refusedInFrame = -1;
    engine::Handle<engine::SceneObject> unseenParts;
    engine::Subscription switching;
};

} // namespace Lotmark
