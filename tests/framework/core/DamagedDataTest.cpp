/*
 * Serialises one filled sample as JSON text and as a binary stream, breaks copies at random and
 * hands each to the matching reader. A read may succeed or throw one of two serialiser exceptions;
 * any other exception leaves the loop and fails the test. Both tests share that loop and differ
 * only in the data and the reader.
 */
#include "framework/core/serialization/BinarySerializer.h"
#include "framework/core/serialization/Json.h"
#include "tests/framework/core/StoredSamples.h"
#include "tests/support/EngineTest.h"

#include <random>

// Most telling with ./test DamagedData --asan.
namespace Nembrio::Serialization {
namespace {

using Samples::Garage;

// Reads many damaged copies of the data. Each must give a result, or one of the serialisers' own errors.
void ReadDamaged(const std::string& sound, int rounds, const std::function<void(const std::string&)>& read) {
    engine::ShowLogText(engine::LogKind::Error, false);
    engine::ShowLogText(engine::LogKind::Warning, false);
    // The fixed seed repeats the same damage in each run, so a failure can be reproduced.
    std::mt19937 random(1);
    int refused = 0;
    for (int round = 0; round < rounds; ++round) {
        std::string data = sound;
        // One to three harms. Stops at one byte or none, as an erase can empty the data and the
        // modulo below needs a size above zero.
        for (int harms = 1 + random() % 3; harms > 0 && data.size() > 1; --harms) {
            std::size_t at = random() % data.size(), from = random() % sound.size();
            switch (random() % 8) {
            case 0: data.resize(at + 1); break;
            case 1: data.erase(at, 1 + random() % 8); break;
            case 2: data.insert(at, sound, from, random() % 60); break;
            case 3: data[at] = char(random()); break;
            case 4: data[at] = char(random() % 14); break; // codes, sizes and indices
            case 5: data[at] += random() % 2 ? 1 : -1; break;
            default: data[at] = sound[from]; break;
            }
        }
        try {
            read(data);
        } catch (const DeserializationException&) {
            ++refused;
        } catch (const InvalidJsonFormatException&) {
            ++refused;
        }
        engine::Lifetime::FreeBuried();
    }
    // Of 50,000 rounds, 2,501 to 47,499 must be refused, so neither harmless damage nor a reader
    // that refuses everything passes.
    EXPECT_GT(refused, rounds / 20);
    EXPECT_LT(refused, rounds - rounds / 20);
}

TEST(DamagedDataTest, TextsEndInAResultOrAnError) {
    ReadDamaged(Json::SerializeToString(Garage::Filled()), 50'000,
                [](const std::string& text) { Json::DeserializeFromString<Garage>(text); });
}

TEST(DamagedDataTest, StreamsEndInAResultOrAnError) {
    ReadDamaged(
        std::string(engine::AsText(BinarySerializer::Serialize(Garage::Filled()))), 50'000,
        [](const std::string& bytes) { BinarySerializer::Deserialize<Garage>(engine::AsBytes(bytes)); });
}

} // namespace
} // namespace Nembrio::Serialization
