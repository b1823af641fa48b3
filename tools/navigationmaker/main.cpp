#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/navigation/NavigationSurface.h"
#include "engine/scene/Application.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"

#include <iostream>
#include <unistd.h>

// Bakes the navigation mesh of a scene from its pavements and crossings.
int main(int count, char** arguments) {
    using namespace engine;
    if (count < 4) {
        std::cerr << "navigationmaker SCENE RESULT.navmesh CONTENT_FOLDER...\n";
        return 2;
    }
    folders.content.assign(arguments + 3, arguments + count);
    application.isHeadless = true;
    // The game's components are unknown here, and no ground depends on them.
    ShowLogText(LogKind::Error, false);
    Registry::DescribeAll();
    Layers::Load();
    Answer<Handle<Scene>> scene = scenes.Load(arguments[1]);
    while (!scene.IsDone()) Frame::Run(0);
    int status = 1;
    if (Ref<NavigationMesh> mesh = NavigationSurface::BakeAll()) {
        status = WriteBytes(arguments[2], mesh->ToBytes()) ? 0 : 1;
    } else {
        std::cerr << arguments[1] << " has no ground for people to walk on\n";
    }
    FlushLog();
    _exit(status);
}
