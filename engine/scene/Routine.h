#pragma once

#include "engine/base/Answer.h"
#include "engine/base/Handle.h"

#include <coroutine>
#include <functional>
#include <source_location>
#include <span>
#include <string_view>

namespace engine {

// Where a routine stands: kept by its handles and by the scheduler.
struct RoutineState;

namespace internal {
class RoutinePromise;
}

// What a method returns that waits across frames: `Routine Gate::Open() { co_await Seconds(2); ... }`. It
// begins when it is started. Its parameters are values and handles, because what it refers to may die while
// it waits.
class [[nodiscard]] Routine {
public:
    template <class... P>
    class Promise;

    explicit Routine(std::shared_ptr<RoutineState> state) : state(std::move(state)) {}

private:
    friend class Routines;
    std::shared_ptr<RoutineState> state;
};

// A started routine. Copies mean the same one; letting go does not stop it.
class RunningRoutine {
public:
    RunningRoutine() = default;
    explicit RunningRoutine(std::shared_ptr<RoutineState> state) : state(std::move(state)) {}

    bool IsRunning() const;
    bool IsStopped() const; // may be resumed
    bool HasEnded() const;
    void Stop();   // it keeps its place; its completion is dropped
    void Resume(); // goes on where it stood; nothing when it has ended

private:
    friend class internal::RoutinePromise;
    std::shared_ptr<RoutineState> state;
};

// Starts a routine that belongs to no component: it ends with the object whose method it is.
RunningRoutine Start(Routine routine, Delegate<void()> completed = nullptr);

// Calls once after this time; stopping the result cancels it. An owner that died meanwhile is not called.
RunningRoutine After(double gameSeconds, Delegate<void()> call);
RunningRoutine AfterReal(double seconds, Delegate<void()> call);

// Something a routine can wait for. Always used with co_await. It may also wait for an Answer, whose value it
// gets or whose failure it throws, and for another routine.
class [[nodiscard]] Wait {
public:
    enum class For { Frames, EndOfFrame, PhysicsStep, GameTime, RealTime, Condition };

    Wait(For what, double amount) : what(what), amount(amount) {}
    explicit Wait(Delegate<bool()> condition) : what(For::Condition), condition(std::move(condition)) {}

private:
    friend class Routines;
    For what;
    double amount = 0;
    Delegate<bool()> condition;
};

inline Wait NextFrame(int frames = 1) {
    return {Wait::For::Frames, double(frames)};
}
inline Wait EndOfFrame() {
    return {Wait::For::EndOfFrame, 0};
}
inline Wait NextPhysicsStep() {
    return {Wait::For::PhysicsStep, 0};
}
inline Wait Seconds(double gameSeconds) {
    return {Wait::For::GameTime, gameSeconds};
}
inline Wait RealSeconds(double seconds) {
    return {Wait::For::RealTime, seconds};
}
// The condition is asked once a frame.
template <class F>
Wait Until(F condition) {
    static_assert(std::is_trivially_destructible_v<F>,
                  "a condition captures only numbers and handles: g++ 12 would destroy anything else twice");
    return Wait(Delegate<bool()>(condition));
}

namespace internal {

template <class T>
constexpr bool isView = false;
template <class C>
constexpr bool isView<std::basic_string_view<C>> = true;
template <class T, std::size_t n>
constexpr bool isView<std::span<T, n>> = true;
template <class T>
constexpr bool isView<std::reference_wrapper<T>> = true;
template <class T>
constexpr bool isView<std::initializer_list<T>> = true;

// The part of a routine's promise that does not depend on its parameters.
class RoutinePromise {
public:
    struct Suspended {
        bool await_ready() const noexcept { return false; }
        void await_suspend(std::coroutine_handle<>) const noexcept {}
        void await_resume() const noexcept {}
    };

    template <class T>
    class AnswerWait {
    public:
        AnswerWait(Answer<T> answer, RoutineState& state) : answer(std::move(answer)), state(state) {}

        bool await_ready() const { return answer.IsDone(); }
        void await_suspend(std::coroutine_handle<>) const {
            answer.Then([wake = WakeLater(state)](const Answer<T>&) { wake(); });
        }
        T await_resume() const {
            if constexpr (std::is_void_v<T>) {
                answer.Value();
            } else {
                return answer.Value();
            }
        }

    private:
        Answer<T> answer;
        RoutineState& state;
    };

    Routine get_return_object() const;
    std::suspend_always initial_suspend() const noexcept { return {}; }
    std::suspend_always final_suspend() const noexcept { return {}; }
    void return_void() const noexcept {}
    void unhandled_exception() const noexcept;

    Suspended await_transform(Wait wait, std::source_location place = std::source_location::current());
    Suspended await_transform(const RunningRoutine& routine,
                              std::source_location place = std::source_location::current());
    // Starts it for the same owner.
    Suspended await_transform(Routine routine, std::source_location place = std::source_location::current());
    template <class T>
    AnswerWait<T> await_transform(Answer<T> answer,
                                  std::source_location place = std::source_location::current()) {
        SetPlace(place);
        return AnswerWait<T>(std::move(answer), *state);
    }

protected:
    RoutinePromise(std::coroutine_handle<> frame, Described* self);

private:
    static std::function<void()> WakeLater(RoutineState& state);
    void SetPlace(const std::source_location& place);

    RoutineState* state; // owns the memory that this promise is part of
};

} // namespace internal

// Sees the parameters of the routine, the object of a method or lambda first.
template <class... P>
class Routine::Promise : public internal::RoutinePromise {
public:
    Promise(std::remove_reference_t<P>&... parameters)
        : RoutinePromise(std::coroutine_handle<Promise>::from_promise(*this), SelfOf(parameters...)) {}

private:
    template <class T>
    static constexpr bool MayBeParameter() {
        return !std::is_reference_v<T> && !std::is_pointer_v<T> && !internal::isView<std::remove_cv_t<T>> &&
               (!std::is_aggregate_v<T> || std::is_trivially_destructible_v<T>);
    }
    template <class T>
    static constexpr void CheckParameter() {
        static_assert(MayBeParameter<T>(),
                      "a routine takes values and handles: references, pointers and views may die while it "
                      "waits, and g++ 12 destroys structs without constructors twice");
    }

    static Described* SelfOf() { return nullptr; }
    template <class First, class... Rest>
    static Described* SelfOf(First& first, Rest&...) {
        return CheckAll<P...>(first);
    }
    template <class First, class... Rest, class Object>
    static Described* CheckAll(Object& first) {
        (CheckParameter<Rest>(), ...);
        if constexpr (!std::is_reference_v<First>) {
            CheckParameter<First>();
            return nullptr;
        } else if constexpr (std::is_polymorphic_v<Object>) {
            return ObjectOf(&first);
        } else {
            static_assert(
                std::is_empty_v<Object>,
                "a routine is a method of a described class, a function of values and handles, or a "
                "lambda that captures nothing: captures die before it ends");
            return nullptr;
        }
    }
};

} // namespace engine

template <class... P>
struct std::coroutine_traits<engine::Routine, P...> {
    using promise_type = engine::Routine::Promise<P...>;
};
