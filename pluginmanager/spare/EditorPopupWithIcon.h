#pragma once

#include "engine/ui/Gui.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// A dialog with the icon of another app, which a lookup service knows. For designers: put it into a scene,
// name the apps, and show it.
class EditorPopupWithIcon : public engine::Component, public engine::GuiHook {
    DESCRIBED(EditorPopupWithIcon)

public:
    engine::Event<const std::string&> ClickButtonEvent; // the caption

    bool IsAppInstalled(const std::string&) const { return true; }
    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& apps);
    // At once, without the icon unless it has been looked up. It comes a moment later.
    void ShowPopup(const std::string& appId, const std::string& title, const std::string& message,
                   const Texts& buttons);

    const TextMap& IconsUrl() const { return iconsUrl; } // by app; empty where the lookup has failed

    void OnGui(engine::Gui& gui) override;

private:
    engine::Routine LookUp(Texts apps);
    engine::Routine LoadIcon(std::string address, int popup);

    TextMap iconsUrl;
    engine::Ref<engine::Texture> icon;
    int popups = 0; // how many were shown
    bool popupActive = false;
    bool isNew = false; // the key that has opened it does not answer it
    std::string title, message;
    Texts buttons;
};

} // namespace PM
