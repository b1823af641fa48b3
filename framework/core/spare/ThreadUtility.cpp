/*
 * Runs a method on a detached thread of its own, logs the start and the result under the method's
 * name, and then calls back. Both public variants share the thread start and the closing step, and
 * differ in when the work counts as ended: on return, or when the returned answer is settled.
 * Failures become a logged result, so the callback comes after them too.
 */
#include "framework/core/spare/ThreadUtility.h"

#include "engine/base/Guarded.h"
#include "engine/base/Log.h"
#include "framework/core/logging/Log.h"

#include <pthread.h>
#include <thread>

namespace Nembrio::Utility {

using namespace engine;

namespace {

constexpr const char* success = "Success";

// Logs the exception and returns the word that Finish then prints as the result.
const char* LogFailure(const std::exception_ptr& failure) {
    LogException("Exception while executing thread", failure);
    return "Unexpected error";
}

void Finish(const std::string& name, const char* result, const std::function<void()>& callback) {
    Log::InfoFormat("[Thread / {0}] Result: {1}", name, result);
    if (callback) Guarded("The callback of a thread", callback);
}

// The thread looks its name up itself, because the first look-up is slow.
template <class Method, class Work>
void StartThread(const Method& method, Work work) {
    // Method and work are held by value, since the detached thread may outlive the caller.
    std::thread([method, work = std::move(work)] {
        std::string name = method.Name();
        pthread_setname_np(pthread_self(), name.substr(0, 15).c_str()); // the system takes no more
        Log::InfoFormat("[Thread / {0}] Started", name);
        work(name);
    }).detach();
}

} // namespace

void ThreadUtility::ExecuteOnMainThread(std::function<void()> callback) {
    if (callback) engine::Run(std::move(callback));
}

void ThreadUtility::RunMethodInThread(Delegate<void()> method, std::function<void()> callback) {
    // No thread starts in this case, and the callback isn't called.
    if (!method) return Log::Error("Target method passed to the thread is null");
    StartThread(method, [=](const std::string& name) {
        const char* result = success;
        // An exception that left a thread's function would end the whole process.
        try {
            method();
        } catch (...) {
            result = LogFailure(std::current_exception());
        }
        Finish(name, result, callback);
    });
}

void ThreadUtility::RunMethodInThreadAsync(Delegate<engine::Answer<>()> method,
                                           std::function<void()> callback) {
    if (!method) return Log::Error("Target method passed to the thread is null");
    StartThread(method, [=](const std::string& name) {
        engine::Answer<> answer;
        try {
            answer = method();
        } catch (...) {
            // A throw before there is an answer becomes a failed answer, so that both cases end in
            // the one handler below.
            answer.Fail(std::current_exception());
        }
        // The thread may be gone when this runs, hence the copies of name and callback.
        answer.Then([=](const engine::Answer<>& ended) {
            Finish(name, ended.Succeeded() ? success : LogFailure(ended.Failure()), callback);
        });
    });
}

} // namespace Nembrio::Utility
