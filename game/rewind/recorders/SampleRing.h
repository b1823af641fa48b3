#pragma once

#include <algorithm>
#include <ranges>
#include <vector>

namespace Lotmark {

// The samples around a time.
template <class Record>
struct Sampled {
    const Record& record;
    const Record& next; // the same one outside the recorded span
    float progress = 0; // from the one to the other
    float seconds = 0;  // since the record
};

// Among at least one sample, in the order of their `frameTime`.
template <class Samples>
auto SampledAt(const Samples& samples, float time) {
    using Record = std::remove_cvref_t<decltype(samples[0])>;
    auto indices = std::views::iota(std::size_t(0), samples.size());
    auto isPast = [&](std::size_t i) { return samples[i].frameTime <= time; };
    auto past = std::size_t(std::ranges::partition_point(indices, isPast) - indices.begin());
    const Record& record = samples[std::max<std::size_t>(past, 1) - 1];
    if (past == 0) return Sampled<Record>{record, record};
    const float seconds = time - record.frameTime;
    if (past == samples.size()) return Sampled<Record>{record, record, 0, seconds};
    const Record& next = samples[past];
    return Sampled<Record>{record, next, seconds / (next.frameTime - record.frameTime), seconds};
}

// The newest so many samples, the oldest first. Their slots are used again and again.
template <class Record>
class SampleRing {
public:
    void SetCapacity(std::size_t samples) {
        slots.resize(std::max<std::size_t>(samples, 1));
        Clear();
    }
    void Clear() { first = count = 0; }

    std::size_t size() const { return count; }
    bool empty() const { return count == 0; }
    bool IsFull() const { return count == slots.size(); }
    const Record& operator[](std::size_t i) const { return slots[(first + i) % slots.size()]; }
    const Record& Newest() const { return (*this)[count - 1]; }

    // The slot to fill for this time. It takes the place of what is not older.
    Record& Add(float time) {
        while (!empty() && Newest().frameTime >= time) --count;
        if (IsFull()) first = (first + 1) % slots.size(), --count;
        Record& record = slots[(first + count++) % slots.size()];
        record.frameTime = time;
        return record;
    }
    void DropAfter(float time) {
        while (!empty() && Newest().frameTime > time) --count;
    }

private:
    std::vector<Record> slots = std::vector<Record>(1);
    std::size_t first = 0;
    std::size_t count = 0;
};

} // namespace Lotmark
