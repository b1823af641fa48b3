#pragma once

#include "pluginmanager/crosspromo/IInteractiveIcon.h"
#include "pluginmanager/crosspromo/PMInteractiveIconPlace.h"
#include "pluginmanager/toolkit/KeptSelection.h"
#include "pluginmanager/toolkit/ResourceUse.h"

namespace PM {

class PMInteractiveIconsManager;
class VelkanAnimationPMGUI;

// Shows one promoted game after the other at a place of the screen, or on an object of a scene. Each grows
// into view and shrinks away.
class PMInteractiveIcon : public engine::Described, public IInteractiveIcon {
    DESCRIBED(PMInteractiveIcon)

public:
    using Manager = engine::Handle<PMInteractiveIconsManager>;

    static engine::Vector2 ScreenSize(); // pixels

    PMInteractiveIcon() = default;
    PMInteractiveIcon(PMInteractiveIconPlace place, Manager manager);
    PMInteractiveIcon(int sceneIconId, Manager manager);

    bool IsSceneIcon() const override { return isSceneIcon; }
    std::string AppId() const override { return appId; }
    int X() const override { return place.x; }
    int Y() const override { return place.y; }
    int Id() const override { return isSceneIcon ? id : place.GetId(); }
    void SetId(int newId) override { id = newId; }
    // The place that was asked for. The icon stands elsewhere once the screen has another size.
    int RegisteredId() const { return isSceneIcon ? id : registered.GetId(); }

    bool Show(const std::string& newAppId) override;
    void Hide(float secondsToHide) override;
    void RepositionIcon(engine::Vector2 oldScreenSize) override;
    bool IconObjectExists() const override { return static_cast<bool>(object); }
    std::string GetCreative() const override;

    void Clicked(); // opens the game's store page

private:
    void ChoosePicture();
    std::string PictureTag() const;
    void OnPicture(const engine::Ref<engine::Texture>& loaded);
    void Fail();
    void SetPicture(const engine::Ref<engine::Texture>& shown);
    void Place();
    void Finish();
    VelkanAnimationPMGUI& Animation() const;

    Manager manager;
    bool isSceneIcon = false;
    int id = -1;
    PMInteractiveIconPlace registered; // in a screen of this size:
    engine::Vector2 registeredScreen;
    PMInteractiveIconPlace place; // now

    engine::Handle<engine::SceneObject> object; // its first child bears the picture
    std::string appId;
    int alternative = -1; // -1: the game's first picture
    ResourceUse picture;
    bool isShown = false;
    bool isHiding = false;
    engine::Subscription hiding;
    KeptSelection selection;
};

} // namespace PM
