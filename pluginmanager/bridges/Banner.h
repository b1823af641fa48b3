#pragma once

#include "framework/plugins/interfaces/IAds.h"

namespace PM::CoreModule {

// The plug-in manager's strip at the edge of the screen. It counts as shown from its request on.
class Banner : public Nembrio::Plugins::IBanner {
public:
    const std::string& ShownVariant() const override { return shownVariant; }
    bool IsShown() const override { return isShown; }
    engine::Vector2 RoomIn(engine::Vector2 screen) const override;

    void Show(const std::string& variant, Nembrio::Plugins::BannerPlacement placement) override;
    void Hide() override;

private:
    std::string shownVariant;
    bool isShown = false;
};

} // namespace PM::CoreModule
