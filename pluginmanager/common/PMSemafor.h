#pragma once

#include <string>

namespace PM {

// Counts who needs something to be held back, as an advert on screen does with the next one.
class PMSemafor {
public:
    explicit PMSemafor(std::string name = "default") : name(std::move(name)) {}

    const std::string& Name() const { return name; }
    bool IsBlocked() const { return count > 0; }
    void Block() { ++count; }
    void Unblock() {
        if (count > 0) --count;
    }

private:
    std::string name;
    int count = 0;
};

} // namespace PM
