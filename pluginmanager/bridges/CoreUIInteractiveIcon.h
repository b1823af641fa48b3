#pragma once

#include "engine/ui/EventHandler.h"
#include "engine/ui/RawImage.h"
#include "framework/ui/windows/Window.h"
#include "pluginmanager/crosspromo/IInteractiveIcon.h"
#include "pluginmanager/toolkit/KeptSelection.h"
#include "pluginmanager/toolkit/ResourceUse.h"

namespace PM::CoreModule {

// The icon of another game in a window of this one. It offers its place while the window shows, and its
// picture is there only while it has a game to show.
class CoreUIInteractiveIcon : public engine::Component, public engine::EventHandler, public IInteractiveIcon {
    DESCRIBED(CoreUIInteractiveIcon)

public:
    engine::Handle<engine::RawImage> image; // else the first one below

    bool IsSceneIcon() const override { return true; }
    std::string AppId() const override { return appId; }
    int X() const override { return -1; }
    int Y() const override { return -1; }
    int Id() const override { return id; }
    void SetId(int newId) override { id = newId; }

    bool Show(const std::string& newAppId) override;
    void Hide(float secondsToHide) override;
    void RepositionIcon(engine::Vector2 oldScreenSize) override;
    bool IconObjectExists() const override { return true; }
    std::string GetCreative() const override;

    // For those who look at any icon alike.
    static bool TouchesOn(); // whether icons of games take touches now
    int Alternative() const { return alternative; }
    bool IconShowed() const { return false; } // its window shows it

    void Press(); // opens the game's store page

    void OnStarted() override;
    void OnDestroyed() override;
    void OnPointerDown(engine::PointerEvent&) override {} // keeps the press from what lies above it
    void OnPointerClick(engine::PointerEvent&) override { Press(); }

private:
    void InitializeWindowEvents();
    void OnWindowWillShow();
    void OnWindowWillHide();
    void ChoosePicture();
    std::string PictureTag() const;
    void OnPicture(const engine::Ref<engine::Texture>& loaded);
    void Fail();
    void ShowPicture(const engine::Ref<engine::Texture>& shown);
    bool StopHiding();
    void OnHidden();

    engine::Handle<Nembrio::UI::Window> window; // once there may be icons
    std::string appId;
    int id = 0;
    int alternative = -1; // -1: the game's first picture
    ResourceUse picture;
    KeptSelection selection;
    bool isLoading = false;
    bool isHiding = false;
};

} // namespace PM::CoreModule
