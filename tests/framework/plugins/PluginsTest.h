#pragma once

#include "tests/framework/ui/controls/ControlsTest.h"

namespace Nembrio {

// The delivered plug-ins, adverts and consent on the running services, in a program without a store.
class PluginsTest : public UI::ControlsTest {
protected:
    // With these values over the delivered ones, and these changes to the rest of the configuration.
    void Start(const std::string& testPlugins = "{}", const std::string& advertisements = "{}",
               const std::string& others = "{}") {
        LayOverPlugins("{}", R"({"noAdsStoreItem": ""})");
        LayOverPlugins(testPlugins, advertisements);
        StartCoreWith(others);
        RunSeconds(1);
    }
    void Restart() {
        StopCore();
        Start();
    }

    using ControlsTest::Note;
    void Note(engine::Event<>& event, std::string name) {
        subscriptions.push_back(event.Add([this, name] { notes.push_back(name); }));
    }
    void Note(engine::Event<const std::string&>& event, std::string name) {
        subscriptions.push_back(
            event.Add([this, name](const std::string& text) { notes.push_back(name + " " + text); }));
    }
};

} // namespace Nembrio
