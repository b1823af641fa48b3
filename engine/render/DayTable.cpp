/*
 * Works out the light of the open sky from a table of rows sorted by the height of the sun. The
 * table is loaded once and shared; a query picks the two rows around a height, turns their colours
 * into amounts of light, mixes them, and then mixes the result with a clouded version of itself.
 */
#include "engine/render/DayTable.h"

#include "engine/base/Log.h"
#include "engine/render/ToneCurve.h"

namespace engine {

DESCRIBE(DayRow) {
    c.FIELD(height).FIELD(sun).FIELD(above).FIELD(below).FIELD(top).FIELD(middle).FIELD(edge).FIELD(sunSide);
}
DESCRIBE(DayTable) {
    c.Name("DayTable").Base<Resource>().FIELD(rows);
}

namespace {

DayLight LightOf(const DayRow& row) {
    return {row.sun,
            row.above,
            row.below,
            ToneCurve::Amount(row.top),
            ToneCurve::Amount(row.middle),
            ToneCurve::Amount(row.edge),
            ToneCurve::Amount(row.sunSide)};
}

DayLight Lerp(const DayLight& a, const DayLight& b, float t) {
    auto mix = [&](Vector3 DayLight::*part) { return engine::Lerp(a.*part, b.*part, t); };
    return {mix(&DayLight::sun),    mix(&DayLight::above), mix(&DayLight::below),  mix(&DayLight::top),
            mix(&DayLight::middle), mix(&DayLight::edge),  mix(&DayLight::sunSide)};
}

// Under clouds all colours become a bluish grey, and the sky gets darker towards its edge.
DayLight Overcast(const DayLight& clear) {
    // The weights 0.3, 0.59 and 0.11 add up to 1, so white light of 1 has brightness 1; with share
    // 0.6 it becomes (0.552, 0.588, 0.648).
    auto grey = [](const Vector3& light, float share) {
        return Vector3{0.92f, 0.98f, 1.08f} * (Dot(light, {0.3f, 0.59f, 0.11f}) * share);
    };
    return {clear.sun * 0.15f,        grey(clear.above, 1.15f),  grey(clear.below, 0.9f),
            grey(clear.top, 0.95f),   grey(clear.middle, 0.72f), grey(clear.edge, 0.6f),
            grey(clear.sunSide, 0.6f)};
}

} // namespace

const DayTable& DayTable::Get() {
    static const Ref<DayTable> table = [] {
        auto read = resources.Load<DayTable>("Weather/Day");
        // At reads the first and last row without asking, so an absent or empty table is replaced
        // by one with a single default row.
        if (read && !read->rows.empty()) return read;
        LogError("Weather/Day has no light");
        auto plain = Make<DayTable>();
        plain->rows.emplace_back();
        return plain;
    }();
    return *table;
}

DayLight DayTable::At(float height, float clouds) const {
    // Finds the first row above the height. With rows at 0 and 0.5, a height of 0.25 lies halfway
    // between them. Beyond either end, low and high are the same row.
    auto next = std::ranges::upper_bound(rows, height, {}, &DayRow::height);
    const DayRow& high = next == rows.end() ? rows.back() : *next;
    const DayRow& low = next == rows.begin() ? rows.front() : *std::prev(next);
    DayLight clear = Lerp(LightOf(low), LightOf(high), InverseLerp(low.height, high.height, height));
    return Lerp(clear, Overcast(clear), clouds);
}

} // namespace engine
