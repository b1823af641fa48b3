#pragma once

#include <algorithm>
#include <vector>

namespace Lotmark {

// The past of a value that jumps instead of blending: a gear, a flag, a route. Changes come in the order of
// their times, and the slots of those that were dropped are used again.
template <class T>
class ValueChangeTracker {
public:
    std::size_t Count() const { return count; }
    void Clear() { count = 0; }

    void AddChange(float atTime, const T& toValue) {
        if (count == changes.size()) changes.emplace_back();
        changes[count].atTime = atTime;
        changes[count++].toValue = toValue;
    }
    // Adds it if it is a change, and forgets what was over more than `keptSeconds` ago.
    void Track(float time, const T& value, float keptSeconds) {
        if (count > 0 && changes[count - 1].toValue == value) return;
        if (count == changes.size()) DropBefore(time - keptSeconds);
        AddChange(time, value);
    }

    // The default value before the first change.
    const T& GetValue(float time) const {
        static const T none{};
        std::size_t past = CountUntil(time);
        return past == 0 ? none : changes[past - 1].toValue;
    }
    void RemoveToTime(float toTime) { count = CountUntil(toTime); } // drops all that is later

private:
    struct ValueChange {
        float atTime = 0;
        T toValue{};
    };

    std::size_t CountUntil(float time) const {
        auto end = changes.begin() + std::ptrdiff_t(count);
        return std::size_t(std::ranges::upper_bound(changes.begin(), end, time, {}, &ValueChange::atTime) -
                           changes.begin());
    }
    // The change that was in force then stays. Moving the others pays only when it frees many slots.
    void DropBefore(float time) {
        std::size_t over = std::max<std::size_t>(CountUntil(time), 1) - 1;
        if (4 * over < count) return;
        std::ranges::rotate(changes, changes.begin() + std::ptrdiff_t(over));
        count -= over;
    }

    std::vector<ValueChange> changes;
    std::size_t count = 0;
};

} // namespace Lotmark
