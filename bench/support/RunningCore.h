/*
 * Brings up the framework and the game's services inside a benchmark program, once per process.
 * StartCoreOnce builds on PrepareFrameworkOnce, and both return at once when called again.
 * Starting and switching states advance only with frames, so the functions run them until the work
 * is done.
 */
#pragma once

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "engine/scene/Application.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include "framework/core/Application.h"
#include "framework/core/Core.h"
#include "framework/core/config/ConfigTools.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/startup/MainStates.h"

// Folders, classes and the log, without window and saves.
inline void PrepareFrameworkOnce() {
    using namespace engine;
    static bool isPrepared = false;
    if (std::exchange(isPrepared, true)) return;
    // The folders hang on the program's own place, so the working directory does not matter.
    Path build = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    folders = {{"content", build / "content"}, build / "bench-data", build / "bench-data/cache"};
    // Data of an earlier run is removed before the preferences are opened, so each run starts from
    // the same state.
    Delete(folders.data);
    application.isHeadless = true;
    ShowLogText(LogKind::Info, false);
    Registry::AddModule("bench", "", "Bench");
    Registry::DescribeAll();
    Layers::Load();
    scenes.SetActive(scenes.Create("Bench"));
    preferences.Open(folders.data / "preferences");
    Nembrio::Orvane::Application::CacheRuntimeValues();
    Nembrio::Log::Create();
}

// Starts all services on the delivered configuration, unless they run already.
inline void StartCoreOnce(bool beginsGame = false) {
    // Only the first call decides about `beginsGame`; later ones return before it is looked at.
    // The main states must be left out before Initialize.
    static bool isStarted = false;
    if (std::exchange(isStarted, true)) return;
    PrepareFrameworkOnce();
    if (!beginsGame) Nembrio::LeaveOutMainStates(*Nembrio::Config::ConfigTools::LoadConfig());
    Core::Initialize();
    while (Core::IsInitializing()) engine::Frame::Run(0.02);
}

// Answers how many milliseconds the running switch of states still took.
inline double FinishSwitch() {
    // This is wall time, so other load on the machine counts too.
    auto began = std::chrono::steady_clock::now();
    while (Core::States()->IsSwitchingState()) engine::Frame::Run(1 / 60.0);
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - began).count();
}
