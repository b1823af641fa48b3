#pragma once

#include "engine/base/Event.h"
#include "engine/base/MainThread.h"

#include <exception>
#include <optional>
#include <stdexcept>

namespace engine {

// The result of anything asynchronous: a value or a failure, once. Copies share it. Whoever waits is told on
// the main thread, never inside the call that gave the result; late comers are told too. Any thread may give
// it.
template <class T = void>
class Answer {
    static constexpr bool hasValue = !std::is_void_v<T>;
    using Stored = std::conditional_t<hasValue, T, std::monostate>;

public:
    using Waiter = Delegate<void(const Answer&)>;

    Answer() : state(std::make_shared<State>()) {}

    static Answer Given(Stored value = {}) {
        Answer answer;
        answer.Settle(std::move(value), nullptr);
        return answer;
    }
    static Answer Failed(const std::string& reason) {
        Answer answer;
        answer.Fail(reason);
        return answer;
    }

    // The first outcome counts: these answer false when there is one already.
    bool Give(Stored value = {}) const { return Settle(std::move(value), nullptr); }
    bool Fail(std::exception_ptr failure) const { return Settle(std::nullopt, std::move(failure)); }
    bool Fail(const std::string& reason) const {
        return Fail(std::make_exception_ptr(std::runtime_error(reason)));
    }

    bool IsDone() const {
        std::lock_guard guard(state->lock);
        return state->done;
    }
    bool Succeeded() const {
        std::lock_guard guard(state->lock);
        return state->value.has_value();
    }
    // The value of a successful answer; throws the failure of a failed one.
    const Stored& Value() const {
        std::lock_guard guard(state->lock);
        if (state->failure) std::rethrow_exception(state->failure);
        if (!state->value) throw std::logic_error("the answer is still to come");
        return *state->value;
    }
    std::exception_ptr Failure() const {
        std::lock_guard guard(state->lock);
        return state->failure;
    }
    // Why it failed, empty when it did not.
    std::string Reason() const {
        std::exception_ptr failure = Failure();
        if (!failure) return "";
        try {
            std::rethrow_exception(failure);
        } catch (const std::exception& error) {
            return error.what();
        } catch (...) {
            return "unknown failure";
        }
    }

    template <class O, class M>
    void Then(O* owner, M&& handler) const {
        Wait(Waiter(owner, std::forward<M>(handler)));
    }
    void Then(Waiter waiter) const { Wait(std::move(waiter)); }

    // 0 to 1. The event comes on the main thread.
    float Progress() const { return state->progress.load(std::memory_order_relaxed); }
    void SetProgress(float progress) const {
        if (state->progress.exchange(progress) == progress) return;
        Post([state = state, progress] { state->progressChanged.Raise(progress); });
    }
    Event<float>& ProgressChanged() const { return state->progressChanged; }

private:
    struct State {
        std::mutex lock;
        bool done = false;
        std::optional<Stored> value;
        std::exception_ptr failure;
        std::vector<Waiter> waiters;
        std::atomic<float> progress = 0;
        Event<float> progressChanged;
    };

    bool Settle(std::optional<Stored> value, std::exception_ptr failure) const {
        std::vector<Waiter> waiters;
        {
            std::lock_guard guard(state->lock);
            if (state->done) return false;
            state->done = true;
            state->value = std::move(value);
            state->failure = std::move(failure);
            waiters = std::move(state->waiters);
        }
        for (Waiter& waiter : waiters) Tell(std::move(waiter));
        return true;
    }

    void Wait(Waiter waiter) const {
        {
            std::lock_guard guard(state->lock);
            if (!state->done) {
                state->waiters.push_back(std::move(waiter));
                return;
            }
        }
        Tell(std::move(waiter));
    }

    void Tell(Waiter waiter) const {
        Post([answer = *this, waiter = std::move(waiter)] {
            if (waiter.IsAlive()) waiter(answer);
        });
    }

    std::shared_ptr<State> state;
};

} // namespace engine
