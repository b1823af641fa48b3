#include "pluginmanager/common/FastHash.h"

namespace PM {

std::string FastHash::GenerateFastUniqueHash(std::string_view) {
    return "";
}

std::string FastHash::Md5Sum(std::string_view) {
    return "";
}

} // namespace PM
