#pragma once

#include "engine/scene/Component.h"

namespace PM {

// Takes the messages of the system's web view.
class PMWKTagsManager : public engine::Component {
    DESCRIBED(PMWKTagsManager)

public:
    engine::Event<const std::string&> PMWKTagsLoadSuccessEvent; // with the type
    engine::Event<const std::string&> PMWKTagsLoadFailEvent;    // with the placement
    engine::Event<const std::string&> PMWKTagsDisplayDidSucceedEvent;

    void TagLoadDidSucceed(const std::string& type);
    void LoadTagDidFail(const std::string& placement);
    void TagDisplayDidSucceed(const std::string& type);
};

} // namespace PM
