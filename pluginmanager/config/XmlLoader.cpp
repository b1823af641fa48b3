#include "pluginmanager/config/XmlLoader.h"

namespace PM {

using namespace engine;

DESCRIBE(XmlLoader) {
    c.Base<Component>();
}

namespace {

Handle<XmlLoader> runningLoader;

} // namespace

Handle<XmlLoader> XmlLoader::Instance() {
    return runningLoader;
}

void XmlLoader::Init() {
    runningLoader = this;
}

void XmlLoader::LoadXml(const std::string& url) {
    loading.Stop();
    loading = Start(Load(url));
}

Routine XmlLoader::Load(std::string) {
    co_await NextFrame();
    XmlLoadEvent.Raise({});
}

std::string XmlLoader::DeleteUrlParameters(const std::string& url) {
    std::size_t end = url.find('?');
    return end == 0 ? url : url.substr(0, end);
}

} // namespace PM
