/*
 * Runs a method on a detached thread of its own, logs its start and result, and then calls the
 * callback. The work holds copies of what it needs, since the caller may have returned by then.
 * Both variants catch what the method throws, turn it into a result through LogFailure and end in
 * Finish.
 */
#include "framework/core/utilities/ThreadUtility.h"

#include "engine/base/Log.h"
#include "framework/core/logging/Log.h"

#include <pthread.h>
#include <thread>

namespace Nembrio::Utility {

namespace {

constexpr const char* success = "Success";

const char* LogFailure(const std::exception_ptr& failure) {
    engine::LogException("Exception while executing thread", failure);
    return "Unexpected error";
}

void Finish(const std::string& name, const char* result, const std::function<void()>& callback) {
    Log::InfoFormat("[Thread / {0}] Result: {1}", name, result);
    if (callback) callback();
}

void StartThread(const std::string& name, std::function<void()> work) {
    std::thread([name, work = std::move(work)] {
        pthread_setname_np(pthread_self(), name.substr(0, 15).c_str()); // the system takes no more
        Log::InfoFormat("[Thread / {0}] Started", name);
        work();
    }).detach();
}

} // namespace

void ThreadUtility::ExecuteOnMainThread(std::function<void()> callback) {
    if (callback) engine::Run(std::move(callback));
}

void ThreadUtility::RunMethodInThread(engine::Delegate<void()> method, std::function<void()> callback) {
    if (!method) return Log::Error("Target method passed to the thread is null");
    std::string name = method.Name();
    StartThread(name, [=] {
        const char* result = success;
        try {
            method();
        } catch (...) {
            // An exception that left the thread's function would end the program, so it becomes a
            // result here.
            result = LogFailure(std::current_exception());
        }
        // The callback runs on the new thread, not the caller's, and outside the try, so it must
        // not throw.
        Finish(name, result, callback);
    });
}

void ThreadUtility::RunMethodInThreadAsync(engine::Delegate<engine::Answer<>()> method,
                                           std::function<void()> callback) {
    if (!method) return Log::Error("Target method passed to the thread is null");
    std::string name = method.Name();
    StartThread(name, [=] {
        engine::Answer<> answer;
        try {
            answer = method();
        } catch (...) {
            // A throw before the method returned its answer is put into an answer, so both kinds
            // of failure reach the one handler below.
            answer.Fail(std::current_exception());
        }
        answer.Then([=](const engine::Answer<>& ended) {
            Finish(name, ended.Succeeded() ? success : LogFailure(ended.Failure()), callback);
        });
    });
}

} // namespace Nembrio::Utility
