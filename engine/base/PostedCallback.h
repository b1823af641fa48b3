#pragma once

#include "engine/base/MainThread.h"

#include <atomic>
#include <memory>

namespace engine {

// A callback posted to the main thread that any thread can take back until it has begun.
class PostedCallback {
public:
    explicit PostedCallback(std::function<void()> callback) {
        Post([isWaiting = isWaiting, callback = std::move(callback)] {
            if (isWaiting->exchange(false)) callback();
        });
    }

    // False when it is too late.
    bool Remove() { return isWaiting->exchange(false); }

private:
    std::shared_ptr<std::atomic<bool>> isWaiting = std::make_shared<std::atomic<bool>>(true);
};

} // namespace engine
