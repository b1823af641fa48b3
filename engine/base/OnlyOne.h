#pragma once

#include "engine/base/Handle.h"

namespace engine {

// Base of a class of which one object counts at a time. That one enters itself when it begins its work; who
// asks before or after it gets none.
//
//     class Fountain : public Component, public OnlyOne<Fountain> {
//         void OnCreated() override { instance = this; }
//     };
//     if (Fountain::Instance()) Fountain::Instance()->Splash();
template <class T>
class OnlyOne {
public:
    static Handle<T> Instance() { return instance; }

protected:
    inline static Handle<T> instance;
};

} // namespace engine
