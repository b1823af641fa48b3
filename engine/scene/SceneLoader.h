#pragma once

#include "engine/base/TimeLimit.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TemplateReader.h"

#include <deque>

namespace engine {

// Loads scenes one after the other: their files are read off the main thread, their objects built under a
// budget of each frame, then all wake as one.
class SceneLoader {
public:
    static Answer<Handle<Scene>> Start(const std::string& path, LoadMode mode, LoadPriority priority);
    static bool Drop(std::string_view nameOrPath); // one that is still loading
    static bool IsLoading() { return !Jobs().empty(); }
    static void Work(); // the share of one frame

private:
    struct Job {
        Ref<Scene> scene;
        std::string file;
        LoadMode mode;
        LoadPriority priority;
        Answer<std::shared_ptr<const XmlNode>> document;
        Answer<Handle<Scene>> answer = {};
        std::unique_ptr<TemplateReader> reader = nullptr;
        bool isBuilt = false;
    };

    static bool Build(Job& job, TimeLimit& limit); // false when the rest must wait for the next frame
    static void Finish(Job& job);

    static std::deque<Job>& Jobs();
};

} // namespace engine
