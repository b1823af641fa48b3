#pragma once

#include "framework/plugins/interfaces/IAds.h"
#include "framework/plugins/testplugins/TestEvent.h"
#include "framework/plugins/testplugins/TestPart.h"

namespace Nembrio::TestPlugins {

// A banner that nobody sees.
class Banner : public TestPart<Plugins::IBanner> {
public:
    const std::string& ShownVariant() const override { return shownVariant; }
    bool IsShown() const override { return isShown; }
    engine::Vector2 RoomIn(engine::Vector2) const override { return {}; }

    void Show(const std::string& variant, Plugins::BannerPlacement placement) override;
    void Hide() override; // a show that is pending still ends

private:
    void EndShow(const std::string& variant, bool succeeded);

    TestEvent showEvent; // of the latest show
    std::string shownVariant;
    bool isShown = false;
};

} // namespace Nembrio::TestPlugins
