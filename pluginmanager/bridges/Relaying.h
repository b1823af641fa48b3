#pragma once

#include "engine/base/MainThread.h"
#include "engine/base/PassOn.h"

#include <vector>

namespace PM::CoreModule {

// Base of the service's parts that tell on what the plug-in manager tells. Each start of the game's services
// has new parts, while the plug-in manager lives on: so all that a part waits for ends with its stop.
template <class Interface>
class Relaying : public Interface {
public:
    void Deinitialize() override {
        followed.clear();
        life = nullptr;
    }

protected:
    template <class... A>
    void Relay(engine::Event<A...>& from, const engine::Event<A...>& to) {
        followed.push_back(engine::PassOn(from, to));
    }
    template <class... A>
    void Follow(engine::Event<A...>& event, typename engine::Event<A...>::Handler handler) {
        followed.push_back(event.Add(std::move(handler)));
    }

    // The same action, which does nothing once the part has stopped.
    std::function<void()> WhileRunning(std::function<void()> action) const {
        return [life = std::weak_ptr(life), action = std::move(action)] {
            if (life.lock()) action();
        };
    }
    void InNextFrame(std::function<void()> action) const { engine::Post(WhileRunning(std::move(action))); }

private:
    std::vector<engine::Subscription> followed;
    std::shared_ptr<char> life = std::make_shared<char>();
};

} // namespace PM::CoreModule
