#pragma once

#include "engine/scene/SceneObject.h"

namespace PM {

// Base of components that the whole program shares: each sits on an object of its own, named after its class,
// below the lasting object "AbstractGO".
class AbstractManager : public engine::Component {
    DESCRIBED(AbstractManager)

public:
    // The one of this class, made on first use.
    template <class T>
    static engine::Handle<T> Shared() {
        return engine::As<T>(Shared(engine::ClassOf<T>()));
    }

private:
    static engine::Handle<engine::Component> Shared(const engine::Class& type);
};

} // namespace PM
