#pragma once

namespace engine {

namespace internal {

template <class Method>
struct MethodParts;
template <class R, class B, class... A>
struct MethodParts<R (B::*)(A...)> {
    using Base = B;
    using Function = R (*)(B*, A...);
};
template <class R, class B, class... A>
struct MethodParts<R (B::*)(A...) const> {
    using Base = const B;
    using Function = R (*)(const B*, A...);
};

} // namespace internal

// Whether the object's class has a virtual method of its own in place of the base's. Rooms ask once per
// class, so that a hook which nobody overrides costs nothing: IsOverridden<&Component::OnFrame>(component).
template <auto method>
bool IsOverridden(typename internal::MethodParts<decltype(method)>::Base& object) {
    using Function = typename internal::MethodParts<decltype(method)>::Function;
    return Function(object.*method) != Function(method);
}

} // namespace engine
