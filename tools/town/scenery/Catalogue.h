#pragma once

#include "tools/content/Facet.h"
#include "tools/town/layout/Element.h"

#include <map>

namespace town {

// Something that can be set up, as far as the maker must know it. Outlines are in its own axes.
struct Item {
    enum class Kind {
        Prop,
        Tree,
        House,
        Landmark, // stays in the town's own scene
        Backdrop  // becomes part of one mesh with its neighbours, since nothing can touch it
    };

    Kind kind = Kind::Prop;
    std::string path;            // of its template
    std::vector<Outline> feet;   // of the parts that stand in a walker's way
    std::vector<Outline> bodies; // of those that stand in a bus's
    Rect bounds;                 // of all feet
    content::Facets near, far;   // its finest and its coarsest level of detail
    bool takesTint = false;
};

// Measures templates and models from their sources.
class Catalogue {
public:
    // The folder that holds content/ and tools/.
    explicit Catalogue(engine::Path root) : root(std::move(root)) {}

    // By its path, or by its name among Town/Props and Town/House.
    const Item& Get(const std::string& name, const Origin& asking);

private:
    engine::Path TemplateFile(const std::string& path) const {
        return root / "content" / (path + ".template.xml");
    }
    engine::Path ModelFile(const std::string& path) const {
        return root / "tools/content/sources" / (path + ".xml");
    }

    engine::Path root;
    std::map<std::string, Item> items;
};

} // namespace town
