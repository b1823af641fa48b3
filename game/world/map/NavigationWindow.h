#pragma once

#include "framework/ui/windows/HudWindow.h"
#include "game/world/map/NavigationItem.h"

namespace Lotmark {

// Base of the views that show navigation points. It keeps a marker for each point, and while it is shown lets
// the view place them each frame.
class NavigationWindow : public Nembrio::UI::HudWindow {
    DESCRIBED(NavigationWindow)

public:
    inline static engine::Event<engine::Handle<NavigationWindow>>
        TrackingStarted;                                             // points add themselves then
    static std::vector<engine::Handle<NavigationWindow>> Tracking(); // the views of the level
    static engine::Ref<UINavigationConfig> Config();

    std::vector<engine::Handle<engine::SceneObject>> Layers; // hold the markers, by NavigationLayer
    // Drawn on its own, beneath the rest of the HUD; may be none.
    engine::Handle<engine::SceneObject> movingPart;
    float zoomStep = 0.1f;
    float minZoom = 0.5f;
    float maxZoom = 3;

    engine::Event<NavigationPoint&> PointAdded;

    void StartTracking();  // unless the configuration has this view off
    virtual void DeInit(); // and it is gone

    // The point's marker. None when the view takes no such points or the template is missing.
    engine::Handle<NavigationItem> AddPoint(NavigationPoint& point);
    void RemovePoint(const NavigationPoint& point);
    void OnPointAdded(NavigationPoint& point);
    engine::Handle<NavigationItem> ItemOf(const NavigationPoint& point) const;
    void SetActive(const engine::Handle<NavigationItem>& item,
                   bool active);                        // whether the view deals with it at all
    virtual bool ShowsStreets() const { return false; } // and so the route and the traffic

    // These colour the point's marker. Without one, they act on the next point that is added.
    virtual void SetState(NavigationPoint& point);
    void SetState(NavigationPoint& point, std::string_view stateName);
    void ResetState(NavigationPoint& point);

    float ZoomLevel() const { return zoomLevel; }
    void SetZoomLevel(float level); // held within its limits
    void ZoomIn() { SetZoomLevel(zoomLevel + zoomStep); }
    void ZoomOut() { SetZoomLevel(zoomLevel - zoomStep); }

    void OnDestroyed() override;

protected:
    struct Entry {
        engine::Handle<NavigationItem> item;
        bool isActive = false;
    };

    // The one that is registered under the key, or else a new one from the template.
    static engine::Handle<NavigationWindow> FindOrLoad(const std::string& key,
                                                       const std::string& templatePath);
    static void ReplaceConfig(engine::Ref<UINavigationConfig> config);
    static engine::Handle<engine::Transform> Player();    // his present car, or none
    static float HeadingOf(const engine::Transform& car); // degrees, clockwise from north

    virtual bool CanShow() const = 0;
    virtual const Lotmark::RectGroup& RectGroup() const = 0;
    virtual void UpdateNavigation() = 0;
    virtual void PositionAndShow();
    virtual bool Takes(const NavigationPoint&) const { return true; }
    virtual const std::string& ItemTemplateOf(const NavigationPoint& point) const {
        return point.ItemTemplatePath;
    }
    virtual engine::Handle<engine::SceneObject> NavigationItemParent() const { return &Object(); }
    virtual void ChangeItemPosition(NavigationItem&) {}
    virtual void SetItemInfo(NavigationPoint&, NavigationItem&) {}
    virtual void Zoom() {}

    void Initialize() override;
    void OnWillShow() override;
    void OnWillHide() override;

    const std::vector<Entry>& Entries() const { return entries; }
    // The visitor may add points.
    template <class Visitor>
    void ForEachActiveItem(const Visitor& visit) {
        for (std::size_t i = 0; i < entries.size(); ++i) {
            NavigationItem* item = entries[i].isActive ? entries[i].item.Get() : nullptr;
            if (item && item->Point()) visit(*item);
        }
    }

    engine::Ref<UINavigationConfig> config;

private:
    engine::Handle<NavigationItem> LoadNavigationItem(const NavigationPoint& point);
    void StopTracking();

    std::vector<Entry> entries;
    float zoomLevel = 1;
    bool setsNextState = false;
    bool resetsNextState = false;
    engine::Subscription updating;
};

} // namespace Lotmark
