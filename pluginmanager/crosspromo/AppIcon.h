#pragma once

#include "engine/ui/RawImage.h"
#include "framework/ui/localization/Label.h"
#include "pluginmanager/crosspromo/AppButton.h"
#include "pluginmanager/crosspromo/PMMGAppList.h"
#include "pluginmanager/toolkit/ResourceUse.h"

namespace PM {

// One game in the grid of the window "More games". It is seen and pressed once its picture is there.
class AppIcon : public AppButton {
    DESCRIBED(AppIcon)

public:
    engine::Handle<engine::SceneObject> appFrame; // all that is seen
    engine::Handle<engine::RawImage> icon;
    engine::Handle<Nembrio::UI::Label> appName;
    engine::Handle<engine::SceneObject> stars;       // five, filled from the left
    engine::Handle<engine::SceneObject> hasApp;      // marks a game that is installed
    engine::Handle<engine::SceneObject> dontHaveApp; // and one that is not

    std::string AppId() const override { return app.appId; }
    const std::string& Title() const { return app.title; }

    void SetAndLoad(PMMGAppInfo shown);
    void SetActive(bool isShown);
    void SetInstalledAppGraphics();

protected:
    void Tap() override;

private:
    void OnPicture(const engine::Ref<engine::Texture>& loaded);
    void SetStars();

    PMMGAppInfo app;
    ResourceUse picture;
};

} // namespace PM
