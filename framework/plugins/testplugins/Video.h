/*
 * Declares the pretend video and the state that its getters report. Show and EndShow in the source
 * file write that state, and the optional node supplies availability and the result.
 */
#pragma once

#include "framework/plugins/interfaces/IAds.h"
#include "framework/plugins/testplugins/TestEvent.h"
#include "framework/plugins/testplugins/TestPart.h"

namespace Nembrio::TestPlugins {

// A rewarded video that is only a short wait.
class Video : public TestPart<Plugins::IVideo> {
public:
    std::shared_ptr<const Plugins::IAdInfo> LastShown() const override { return lastShown; }
    const std::string& ShownVariant() const override { return shownVariant; }
    bool IsShowing() const override { return isShowing; }

    // The second string is ignored.
    void Show(const std::string& variant, const std::string&) override { Show(variant); }
    void Show(const std::string& variant) override;
    void Cache(const std::string& variant) override;
    // Without a node a video is available for any variant.
    bool IsAvailable(const std::string&) override { return !node || node->ads.video.isAvailable; }

private:
    void EndShow(const std::string& variant, Plugins::VariantEvent& outcome);

    TestEvent showEvent; // of the latest show
    // Null until the first show has ended.
    std::shared_ptr<const Plugins::IAdInfo> lastShown;
    std::string shownVariant;
    bool isShowing = false;
};

} // namespace Nembrio::TestPlugins
