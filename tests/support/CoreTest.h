#pragma once

#include "engine/base/Files.h"
#include "engine/device/Preferences.h"
#include "engine/reflect/Value.h"
#include "framework/core/Application.h"
#include "framework/core/Core.h"
#include "framework/core/config/ConfigTools.h"
#include "framework/core/logging/Log.h"
#include "framework/core/serialization/Json.h"
#include "framework/core/startup/MainStates.h"
#include "tests/support/EngineTest.h"

namespace Nembrio {

// An engine without window on which a test starts the services of all rooms that it is linked with. Where the
// test needs a window: `class DialogTest : public WithCore<engine::WindowTest>`.
template <class Engine>
class WithCore : public Engine {
protected:
    template <class... Arguments>
    explicit WithCore(Arguments... arguments) : Engine(arguments...) {
        Orvane::Application::CacheRuntimeValues();
        engine::preferences.Open(engine::folders.data / "preferences");
    }
    ~WithCore() override { (void)engine::preferences.FlushNow(); } // nothing writes once the folder is gone

    // A file that hides the one of content/ under the same path: a scene, a template, a sound.
    void AddContent(const std::string& path, std::string_view text) {
        engine::Path folder = engine::folders.data.parent_path() / "content";
        ASSERT_TRUE(engine::WriteText(folder / path, text));
        std::vector<engine::Path>& roots = engine::folders.content;
        if (roots.front() != folder) roots.insert(roots.begin(), folder);
    }
    // This text in place of the delivered configuration.
    void UseConfig(std::string_view text) {
        AddContent("Core/config.json", text);
        hasOwnConfig = true;
    }

    // Lays these values over the nodes "testPlugins" and "advertisements", before a start or while the core
    // runs. They last until it stops.
    void LayOverPlugins(const std::string& testPlugins, const std::string& advertisements = "{}") {
        Merge("{\"testPlugins\": " + testPlugins + ", \"advertisements\": " + advertisements + "}");
    }
    // Before a start: the player has agreed to statistics and error notes.
    void GiveConsent() { engine::preferences.SetInt("consent_status_Analytics", 1); }

    // Starts the core as `main` does, with the game's first state, and waits for its services.
    void StartGame() {
        if (hasOwnConfig) AddConsentNode();
        SwitchTutorials();
        Log::Create();
        Core::Initialize();
        this->RunUntil([] { return !Core::IsInitializing(); });
        EXPECT_TRUE(Core::IsInitialized());
    }
    void StartGameWithConsent() {
        GiveConsent();
        StartGame();
    }
    // On the text of UseConfig, or else on the delivered configuration without the game's states.
    void StartCore() { StartCoreWith("{}"); }
    void StartCore(std::string_view config) {
        UseConfig(config);
        StartCore();
    }
    // The same with these changes merged in; they last until the core stops.
    void StartCoreWith(std::string_view changes) {
        if (!hasOwnConfig) LeaveOutMainStates(*Config::ConfigTools::LoadConfig());
        Merge(changes);
        StartGame();
    }

    void StopCore() {
        Core::Deinitialize();
        this->RunUntil([] { return !Core::IsDeinitializing(); });
    }
    // What an orderly end would have saved is lost.
    void KillCore() {
        const engine::Path file = engine::folders.data / "preferences";
        ASSERT_TRUE(engine::preferences.FlushNow());
        const std::string saved = *engine::ReadText(file);
        StopCore();
        ASSERT_TRUE(engine::preferences.FlushNow() && engine::WriteText(file, saved));
        engine::preferences.Open(file);
    }
    void RestartCore() {
        StopCore();
        StartCore();
    }

    // Set before a start, the game treats the player as it does a real one: a new one begins in the lessons.
    bool hasLessons = false;

private:
    // By name, as not every program of tests is linked with the game.
    void SwitchTutorials() {
        const engine::Class* handler = engine::Registry::Find("Lotmark.TutorialsHandler");
        if (!handler) return;
        const engine::Class* parameters[] = {&engine::ClassOf<bool>()};
        const engine::Value areOff[] = {engine::Value::Of(!hasLessons)};
        handler->FindMethod("SetTutorialsDisabled", parameters)->call(nullptr, areOff);
    }
    static void Merge(std::string_view changes) {
        Config::ConfigTools::LoadConfig()->Update(*Serialization::Json::GetPropertyTreeFromJson(changes));
    }
    // A test's own configuration need not think of the consent service, which reports a missing node.
    static void AddConsentNode() {
        const std::string storage = "Nembrio.Privacy.Data.PlayerPrefsConsentStatusData";
        if (engine::Registry::Find(storage))
            Config::ConfigTools::LoadConfig()->GetProperty("consent/consentStatusDataTypeName", storage);
    }

    bool hasOwnConfig = false;
};

using CoreTest = WithCore<engine::EngineTest>;

} // namespace Nembrio
