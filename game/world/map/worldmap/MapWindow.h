#pragma once

#include "engine/base/Rect.h"
#include "framework/core/properties/SmartProperty.h"
#include "game/world/map/NavigationWindow.h"

namespace engine {
class Curtain;
class ScrollView;
class Template;
} // namespace engine

namespace Nembrio::UI {
class Label;
class Toggle;
} // namespace Nembrio::UI

namespace Lotmark {

class MapRoute;
class ShowElementWithConditionFullfiled;

// The town's map over the whole screen. While it is open the car stands still, unseen by other players, and
// the windows beneath take no input. ShowMap opens it.
class MapWindow final : public NavigationWindow {
    DESCRIBED(MapWindow)

public:
    static constexpr const char* mapWindowKey = "UINavigationMap";
    static engine::Handle<MapWindow> Init();

    inline static engine::Event<> OnGarageTogglePressed; // when that switch is turned on

    engine::Handle<engine::RectTransform> map; // the picture, which holds the markers
    engine::Handle<engine::ScrollView> scrollView;
    engine::Handle<MapRoute> route;
    engine::Handle<engine::RectTransform> playerIcon;
    engine::Handle<engine::RectTransform> playerDirection; // unturned it points up
    engine::Handle<engine::RectTransform> town;            // what is painted, without the markers
    engine::Ref<engine::Template> nameTemplate;            // a label, for the names of the quarters
    engine::Handle<engine::SceneObject> namesParent;
    engine::Handle<engine::Curtain> curtain;
    engine::Handle<Nembrio::UI::Label> topLabel;
    engine::Handle<engine::SceneObject> sideColumn; // holds the switches and the legend
    engine::Handle<Nembrio::UI::Toggle> missionsToggle, garagesToggle, playersToggle;
    engine::Handle<engine::SceneObject> legend, garagesLegend, togetherLegend;
    std::vector<engine::Handle<engine::SceneObject>> missionLegends;
    std::vector<engine::Handle<ShowElementWithConditionFullfiled>> elementsToShowOnActiveMission;
    float zoomSpeed = 0.01f;    // for each pixel of a pinch
    float _ScaleFactor = 1.15f; // units for a metre, unzoomed
    engine::Vector2 _MapOffset; // metres

    // A garage has no level, so there the map shows all garages and leads from one to the other.
    static bool IsInGarage();

    // The switches are saved. Missions and garages show only in the open world.
    bool IsShowingMissions() const;
    bool IsShowingGarages() const;
    bool IsShowingPlayers() const;
    void SetShowingMissions(bool show);
    void SetShowingGarages(bool show);
    void ShowingPlayers(bool show);
    void HidingPlayers(bool hide) { ShowingPlayers(!hide); }
    void SetToggles(bool showingPlayers); // the switch too, which is remembered
    void ShowTogglesAndLegend(bool show);
    void SetLabel(const std::string& key);
    void Close() { Hide(); }

    // -1 while he sees the town mirrored, and so its map.
    float Side() const { return side; }

    // Places of the view count in its units from its middle.
    float Scale() const { return _ScaleFactor * ZoomLevel(); }
    engine::Vector2 MapExtent() const; // metres; x from the picture's height, y from its width
    engine::Vector2 PlaceInView(const engine::Vector3& world) const;
    engine::Vector2 PlaceOfPointer(engine::Vector2 screenPoint) const;
    void MoveBy(engine::Vector2 movement); // the picture, no further than its edges
    void ZoomAbout(engine::Vector2 place, float level);
    bool IsDragAvailable() const { return isDragAvailable; }
    std::vector<engine::Handle<NavigationItem>> ShownItems() const;
    std::optional<engine::Vector3> PlayerPosition() const; // of his car, or of the garage that he is in

    void UpdateMissionItems();
    void ZoomSpeedIncreaseDebug() { zoomSpeed *= 2; }
    void ZoomSpeedDecreaseDebug() { zoomSpeed /= 2; }

    using NavigationWindow::SetState;
    void SetState(NavigationPoint& point) override;
    bool ShowsStreets() const override { return true; }
    void DeInit() override;
    int RenderLayer() const override { return 3; } // beneath the popups that its markers open
    int RenderOffset() const override { return 100; }

    void OnFrame() override;
    void OnDestroyed() override;

protected:
    bool CanShow() const override { return config->showMap; }
    const Lotmark::RectGroup& RectGroup() const override { return config->mapRect; }
    void PositionAndShow() override {}
    const std::string& ItemTemplateOf(const NavigationPoint& point) const override;
    engine::Handle<engine::SceneObject> NavigationItemParent() const override;
    void SetItemInfo(NavigationPoint& point, NavigationItem& item) override;
    void UpdateNavigation() override;
    void Zoom() override;

    void Initialize() override;
    void OnWillShow() override;
    void OnShown() override;
    void OnWillHide() override;
    void OnHidden() override;

private:
    using Switch = engine::Ref<Nembrio::SmartProperty<bool>>;

    void ConnectSwitches();
    void WriteNames();
    void TakeSide();
    void ShowRoute();
    void ApplyFilters();
    bool Passes(const NavigationItem& item) const;
    engine::Vector2 PlaceOnPicture(const engine::Vector3& world) const;
    void YieldToDialogs();
    engine::Rect AreaAround(const engine::Vector3& player) const; // metres, from the west and the south
    void LookAt(const engine::Rect& area);
    void Pinch();

    Switch isShowingMissions, isShowingGarages, isShowingPlayers;
    bool temporaryShowingPlayers = true;
    bool isDragAvailable = true;
    bool followsPlayer = false; // while it opens, and its view finds its size
    float zoomAtOpening = 1;
    float side = 1;
    engine::Vector2 initMapSize;
    std::vector<engine::Handle<engine::RectTransform>> names; // in the configuration's order
    engine::Handle<Nembrio::UI::IWindow> focusedBefore;
};

} // namespace Lotmark
