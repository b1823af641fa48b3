/*
 * Turns a car's look into a line of text and back, and gives access to its choices by part type.
 * Writing and reading go through one table of members, so both keep the same field order. Parsing
 * checks the form only; whether an index fits a car is decided in CarSettings::FromString.
 */
#include "game/garage/customizing/CarLook.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/reflect/Describe.h"

#include <array>

namespace Lotmark::Customization {

using namespace engine;

DESCRIBE(CarLook) {
    c.FIELD(frontBumper).FIELD(rearBumper).FIELD(skirts).FIELD(rims).FIELD(exhaust).FIELD(hood);
    c.FIELD(spoiler).FIELD(bodyColor).FIELD(rimColor);
}

namespace {

constexpr std::array fieldsAsWritten = {
    &CarLook::frontBumper, &CarLook::rearBumper, &CarLook::skirts,    &CarLook::rims,     &CarLook::exhaust,
    &CarLook::hood,        &CarLook::spoiler,    &CarLook::bodyColor, &CarLook::rimColor, &CarLook::decal};

} // namespace

// The list stands in the number order of PartType, so the two must change together; a type past
// SPOILER makes at() throw.
int& CarLook::operator[](PartType type) {
    return *std::array{&hood, &frontBumper, &rearBumper, &rims, &skirts, &decal, &exhaust, &spoiler}.at(
        std::size_t(type));
}

std::string CarLook::ToString() const {
    std::vector<std::string> fields;
    for (auto field : fieldsAsWritten) fields.push_back(std::to_string(this->*field));
    return Join(fields, ";");
}

std::optional<CarLook> CarLook::Parse(std::string_view text) {
    std::vector<std::string> fields = Split(text, ";");
    if (fields.size() < fieldsAsWritten.size()) return std::nullopt;
    CarLook look;
    for (std::size_t i = 0; i < fieldsAsWritten.size(); ++i) {
        std::optional<int> index = ParseInt(fields[i]);
        // Since -1 stands for no part, -2 is the first value refused.
        if (!index || *index < -1) return std::nullopt;
        look.*fieldsAsWritten[i] = *index;
    }
    return look;
}

} // namespace Lotmark::Customization
