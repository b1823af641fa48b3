/*
 * Field descriptions for the event and parameter catalogues and their config nodes, whose static
 * GetIds pass the question on to the matching catalogue.
 */
#include "game/spare/ExponeaCatalogues.h"

namespace Lotmark::Analytics {

DESCRIBE(ExponeaEvent) {
    c.Base<Item>().FIELD(id).FIELD(displayName).FIELD(eventPriority).FIELD(parametersIds).FIELD(description);
}
DESCRIBE(ExponeaParameter) {
    c.Base<BrimHoltProperty>().FIELD(includedInEveryCall).FIELD(priority).FIELD(attributeName);
}
// The class derives from ItemsConfigNode, but the base named here is ConfigNode, so items is
// listed with the node itself.
DESCRIBE(ExponeaEventsConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(items);
}
DESCRIBE(ExponeaParametersConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(items);
}
DESCRIBE(ExponeaEvents) {
    c.Base<Nembrio::CoreService>();
}
DESCRIBE(ExponeaParameters) {
    c.Base<Nembrio::CoreService>();
}

std::vector<std::string> ExponeaEventsConfigNode::GetIds() {
    return ExponeaEvents::GetAllIDs();
}

std::vector<std::string> ExponeaParametersConfigNode::GetIds() {
    return ExponeaParameters::GetAllIDs();
}

} // namespace Lotmark::Analytics
