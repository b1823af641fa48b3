#pragma once

#include "engine/base/Files.h"

#include <gtest/gtest.h>

namespace engine {

// An empty folder that lives as long as its test.
class TemporaryFolder {
public:
    TemporaryFolder() {
        std::string name = testing::TempDir() + "test-" + std::string(6, 'X'); // mkdtemp replaces these
        path = mkdtemp(name.data());
    }
    ~TemporaryFolder() { Delete(path); }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    operator const Path&() const { return path; }
    Path operator/(const Path& below) const { return path / below; }

private:
    Path path;
};

} // namespace engine
