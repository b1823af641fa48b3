#pragma once

namespace Kordyn {

// The lamps of a body, for BrakeLights. Whoever paints the body lights them.
class IBrakeLamps {
public:
    virtual ~IBrakeLamps() = default;
    virtual void SetBrakeLights(float intensity) = 0;
};

} // namespace Kordyn
