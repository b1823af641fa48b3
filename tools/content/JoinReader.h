#pragma once

#include "engine/base/Xml.h"
#include "tools/content/Join.h"
#include "tools/content/Scope.h"

#include <functional>

namespace content {

// Makes the faces of a <join> from its rails or sections.
class JoinReader {
public:
    using Node = engine::XmlNode;
    // The finish of an element inside, as far as it differs from that of the join.
    using FinishReader = std::function<Finish(const Node& element, const Scope& scope)>;

    JoinReader(const Finish& finish, FinishReader finishOf) : finish(finish), finishOf(std::move(finishOf)) {}

    Facets Read(const Node& element, const Scope& scope);

private:
    void ReadSections(const Node& element, const Scope& scope);
    void ReadRails(const Node& element, const Scope& scope);
    JoinRegion ReadRegion(const Node& element, const Scope& scope) const;

    Finish finish;
    FinishReader finishOf;
    Join join;
    std::vector<std::string> railNames;
};

} // namespace content
