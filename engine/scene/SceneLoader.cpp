/*
 * Works through a queue of scene loads from the front. Start queues a job while its document is
 * read in the background; Work then builds the objects step by step within the frame's time, opens
 * the scene and gives the answer. A job keeps its place across frames until it is finished, fails
 * or is dropped.
 */
#include "engine/scene/SceneLoader.h"

#include "engine/base/Background.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/scene/ComponentLife.h"

namespace engine {

namespace {

double MillisecondsOf(LoadPriority priority) {
    switch (priority) {
    case LoadPriority::Low: return 2;
    case LoadPriority::Normal: return 8;
    default: return TimeLimit::whileLoading;
    }
}

} // namespace

std::deque<SceneLoader::Job>& SceneLoader::Jobs() {
    static auto& jobs = *new std::deque<Job>;
    return jobs;
}

Answer<Handle<Scene>> SceneLoader::Start(const std::string& path, LoadMode mode, LoadPriority priority) {
    std::string file = folders.FindContent(path + ".scene.xml").value_or(path).string();
    Answer<std::shared_ptr<const XmlNode>> document = InBackground([file] {
        std::shared_ptr<const XmlNode> read = ReadXmlFile(file);
        TemplateReader::ReadAhead(*read);
        return read;
    });
    Jobs().push_back({scenes.Make(path), file, mode, priority, document});
    return Jobs().back().answer;
}

bool SceneLoader::Drop(std::string_view nameOrPath) {
    auto job = std::ranges::find_if(Jobs(), [nameOrPath](const Job& job) {
        return job.scene->name == nameOrPath || job.scene->path == nameOrPath;
    });
    if (job == Jobs().end()) return false;
    // Taken out of the queue first, so IsLoading no longer counts it while Fail and End run.
    Job dropped = std::move(*job);
    Jobs().erase(job);
    dropped.answer.Fail("the loading of " + dropped.scene->path + " was given up");
    scenes.End(*dropped.scene);
    return true;
}

void SceneLoader::Work() {
    if (Jobs().empty()) return;
    // The front job's priority sets the time for the whole call, also for jobs that follow in the
    // same frame.
    TimeLimit limit(MillisecondsOf(Jobs().front().priority));
    while (!Jobs().empty() && Jobs().front().document.IsDone()) {
        Job& job = Jobs().front();
        if (std::exception_ptr failure = job.document.Failure()) {
            LogException("scene " + job.scene->path, failure);
            scenes.End(*job.scene);
            job.answer.Fail(failure);
            Jobs().pop_front();
            continue;
        }
        // False can also mean built but not yet to be woken; the next call then finds isBuilt set
        // and goes straight to Finish.
        if (!job.isBuilt && !Build(job, limit)) return;
        Job finished = std::move(job);
        Jobs().pop_front();
        Finish(finished);
        // The reader was made on the document's nodes, so it goes before the document does.
        finished.reader = nullptr;
        RunOnPool([document = std::move(finished.document)] {}); // letting go of a large one takes a while
        if (limit.IsOver()) return;
    }
}

bool SceneLoader::Build(Job& job, TimeLimit& limit) {
    if (!job.reader) {
        job.reader = std::make_unique<TemplateReader>(*job.document.Value(), job.file, job.scene.Get());
    }
    // The time is looked at after a step, so even a spent budget moves the scene on by one step
    // per call.
    while (job.reader->Step()) {
        if (!limit.IsOver()) continue;
        job.answer.SetProgress(job.reader->Progress());
        return false;
    }
    job.isBuilt = true;
    return job.priority == LoadPriority::High && !limit.IsOver(); // others wake in a frame of its own
}

void SceneLoader::Finish(Job& job) {
    if (job.mode == LoadMode::Instead) {
        for (const Handle<Scene>& old : scenes.Loaded()) scenes.End(*old);
    }
    scenes.Open(*job.scene, job.mode == LoadMode::Instead);
    job.answer.SetProgress(1);
    job.answer.Give(job.scene);
}

} // namespace engine
