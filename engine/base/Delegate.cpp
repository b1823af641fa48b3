#include "engine/base/Delegate.h"

namespace engine {

AnyDelegate::AnyDelegate(const AnyDelegate&) = default;
AnyDelegate::AnyDelegate(AnyDelegate&&) noexcept = default;
AnyDelegate& AnyDelegate::operator=(const AnyDelegate&) = default;
AnyDelegate& AnyDelegate::operator=(AnyDelegate&&) noexcept = default;
AnyDelegate::~AnyDelegate() = default;

bool AnyDelegate::operator==(const AnyDelegate& other) const {
    return caller == other.caller && target == other.target && code == other.code &&
           owner.Identity() == other.owner.Identity();
}

std::size_t AnyDelegate::Hash() const {
    return std::hash<const void*>()(target) * 31 + std::hash<const void*>()(Code());
}

std::string AnyDelegate::Name() const {
    return caller ? SymbolName(Code()) : "nothing";
}

void AnyDelegate::Keep(void* function, void (*destroy)(void*)) {
    callable.reset(function, destroy);
    target = function;
}

const void* AnyDelegate::Code() const {
    if (callable) return reinterpret_cast<const void*>(caller);
    std::uintptr_t address = 0;
    std::memcpy(&address, code.data(), sizeof(address));
    if (!bound || !(address & 1) || !IsAlive())
        return reinterpret_cast<const void*>(address & ~std::uintptr_t(1));
    std::ptrdiff_t shift = 0;
    std::memcpy(&shift, code.data() + sizeof(address), sizeof(shift));
    const char* table = *reinterpret_cast<const char* const*>(static_cast<const char*>(target) + shift);
    return *reinterpret_cast<const void* const*>(table + address - 1);
}

} // namespace engine
