#include "pluginmanager/toolkit/ResourceUse.h"

namespace PM {

using namespace engine;

void ResourceUse::Load(std::string, Answer) {}

void ResourceUse::Release() {}

} // namespace PM
