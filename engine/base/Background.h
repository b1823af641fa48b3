#pragma once

#include "engine/base/Answer.h"
#include "engine/base/WorkerPool.h"

namespace engine {

// Does the work on a pool thread and answers with what it returns, or with what it throws.
template <class F>
Answer<std::invoke_result_t<F&>> InBackground(F work) {
    Answer<std::invoke_result_t<F&>> answer;
    RunOnPool([answer, work = std::move(work)]() mutable {
        try {
            if constexpr (std::is_void_v<std::invoke_result_t<F&>>) {
                work();
                answer.Give();
            } else {
                answer.Give(work());
            }
        } catch (...) {
            answer.Fail(std::current_exception());
        }
    });
    return answer;
}

} // namespace engine
