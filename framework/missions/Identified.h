#pragma once

#include "engine/reflect/Describe.h"
#include "framework/core/config/ExternalUpdates.h"

namespace Nembrio::Missions {

// Base of all that a mission is made of. Its identifier is part of the key under which it is saved.
class Identified : public engine::Described, public IKeyedEntry {
    DESCRIBED(Identified)

public:
    explicit Identified(std::string identifier = "") : identifier(std::move(identifier)) {}

    const std::string& Identifier() const; // its class's short name unless it has one of its own
    void SetIdentifier(std::string newIdentifier) { identifier = std::move(newIdentifier); }
    virtual bool IsValid() const { return true; } // logs what is wrong

    std::string EntryKey() const override { return Identifier(); }

private:
    mutable std::string identifier;
};

// Whether no identifier stands twice in the list and every part is valid. `owner` begins the errors.
bool AreValid(std::string_view owner, const std::vector<const Identified*>& parts);
template <class T>
bool AreValid(std::string_view owner, const std::vector<engine::Ref<T>>& parts) {
    std::vector<const Identified*> plain;
    for (const engine::Ref<T>& part : parts) plain.push_back(part.Get());
    return AreValid(owner, plain);
}

template <class Wanted, class T>
engine::Ref<Wanted> FirstOfKind(const std::vector<engine::Ref<T>>& parts) {
    for (const engine::Ref<T>& part : parts) {
        if (engine::Ref<Wanted> found = engine::As<Wanted>(part)) return found;
    }
    return nullptr;
}

template <class Wanted, class T>
std::vector<engine::Ref<Wanted>> AllOfKind(const std::vector<engine::Ref<T>>& parts) {
    std::vector<engine::Ref<Wanted>> all;
    for (const engine::Ref<T>& part : parts) {
        if (engine::Ref<Wanted> found = engine::As<Wanted>(part)) all.push_back(found);
    }
    return all;
}

} // namespace Nembrio::Missions
