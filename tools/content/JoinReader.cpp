/*
 * Reads a join element into a Join and returns its faces. The rails come first, either from
 * sections that list corners or from formulas worked out at each place, because regions name their
 * strips by rail. Then the ends and regions are filled in, Join::Make builds the faces, and a
 * lining is added last. The reader gathers rails and names in its fields, so one reader serves one
 * call of Read.
 */
#include "tools/content/JoinReader.h"

#include "tools/content/Attributes.h"

namespace content {
namespace {

using Node = engine::XmlNode;

// The elements inside a join, with <repeat> run through and "if" obeyed.
void ForEachPart(const Node& element, const Scope& scope,
                 const std::function<void(const Node& part, const Scope& scope)>& run) {
    ForEachChild(element, scope, [&](const Node& part) {
        if (part.name != "repeat") return run(part, scope);
        // Without a count nothing is run. A count of 3 runs the children with the variable at 0, 1
        // and 2, each time in a scope of its own, and a repeat inside still sees the outer
        // variable.
        int count = static_cast<int>(NumberOf(part, scope, "count", 0));
        for (int i = 0; i < count; i++) {
            Scope inner(&scope);
            inner.Set(TextOf(part, scope, "var", "i"), i);
            ForEachPart(part, inner, run);
        }
    });
}

// The same faces seen from inside, but for panes.
void AddLining(Facets& facets, Color32 color) {
    // The number is taken beforehand because the loop appends to the same list and would otherwise
    // line the lining.
    size_t count = facets.size();
    for (size_t i = 0; i < count; i++) {
        // The first face stands for the mesh of the join; what a region sent to another mesh gets
        // no lining.
        if (facets[i].finish.mesh != facets[0].finish.mesh) continue;
        Facet facet = facets[i];
        facet.Flip();
        facet.finish.color = color;
        facet.finish.kind = SurfaceKind::Plain;
        // Open faces are passed over when the model is checked for holes and for shapes turned
        // inside out.
        facet.finish.open = true;
        facets.push_back(std::move(facet));
    }
}

} // namespace

Facets JoinReader::Read(const Node& element, const Scope& scope) {
    if (element.Child("section")) {
        ReadSections(element, scope);
    } else {
        ReadRails(element, scope);
    }
    join.closed = FlagOf(element, scope, "closed");
    join.isHalf = !TextOf(element, scope, "mirror").empty();
    // A word other than both, first and last leaves the join open at both ends.
    std::string ends = TextOf(element, scope, "ends", "both");
    join.firstEnd = ends == "both" || ends == "first";
    join.lastEnd = ends == "both" || ends == "last";
    join.endFinish = finish;
    if (element.Attribute("endcolor"))
        join.endFinish.color = ColorNamed(*element.Attribute("endcolor"), scope);

    // Regions keep the order of the source, as a later one wins where two overlap.
    ForEachPart(element, scope, [&](const Node& part, const Scope& inner) {
        if (part.name == "look" || part.name == "pane" || part.name == "cut")
            join.regions.push_back(ReadRegion(part, inner));
    });
    Facets facets = join.Make();
    if (element.Attribute("lining")) AddLining(facets, ColorNamed(*element.Attribute("lining"), scope));
    return facets;
}

// Each section gives all corners at one place, so that the rails run from section to section.
void JoinReader::ReadSections(const Node& element, const Scope& scope) {
    // Goes through the children directly, so a section inside a repeat is not found.
    for (const Node& section : element.children) {
        if (section.name != "section") continue;
        std::vector<float> v = NumbersOf(section, scope, "at");
        if (v.size() % 3) Fail("a section takes three numbers for each corner");
        if (join.places.empty()) join.rails.resize(v.size() / 3);
        if (join.rails.size() != v.size() / 3) Fail("all sections need as many corners");
        // Sections are numbered from 0 and these numbers serve as places. A region from 1 to 2
        // therefore covers the cells between the second and the third section.
        join.places.push_back(static_cast<float>(join.places.size()));
        for (size_t i = 0; i < join.rails.size(); i++) {
            join.rails[i].push_back({v[i * 3], v[i * 3 + 1], v[i * 3 + 2]});
        }
    }
    if (join.places.size() < 2 || join.rails.size() < 2) Fail("a join needs two sections of two corners");
    // The corners have no names of their own, so strip="2" means the strip that starts at the
    // third corner.
    for (size_t i = 0; i < join.rails.size(); i++) railNames.push_back(std::to_string(i));
    join.finishes.assign(railNames.size(), finish);
}

// Each rail is a formula for the place where it runs.
void JoinReader::ReadRails(const Node& element, const Scope& scope) {
    join.places = NumbersOf(element, scope, "places");
    // Sorting has to come first, since unique compares neighbours and the test takes the second
    // value as the larger one. Places 1 and 1.0005 become one, which avoids a sliver of a cell.
    std::ranges::sort(join.places);
    auto sameAsNext = [](float a, float b) { return b - a < 1e-3f; };
    join.places.erase(std::unique(join.places.begin(), join.places.end(), sameAsNext), join.places.end());
    if (join.places.size() < 2) Fail("a join needs two places");
    std::string variable = TextOf(element, scope, "var", "z");
    ForEachPart(element, scope, [&](const Node& rail, const Scope& outer) {
        if (rail.name != "rail") return;
        // A rail without a name is called by its number, so the third one is "2".
        railNames.push_back(TextOf(rail, outer, "name", std::to_string(railNames.size())));
        join.finishes.push_back(finishOf(rail, outer));
        std::vector<Vector3> points;
        for (float place : join.places) {
            // Built on the scope of the rail, so that a formula sees the variables of a
            // surrounding repeat as well as the place.
            Scope inner(&outer);
            inner.Set(variable, double(place));
            // The axis that carries the variable follows the place by itself. With z as the
            // variable and places 0 and 2, a rail with just x="0.5" runs from (0.5, 0, 0) to (0.5,
            // 0, 2).
            points.push_back({NumberOf(rail, inner, "x", variable == "x" ? place : 0),
                              NumberOf(rail, inner, "y", 0),
                              NumberOf(rail, inner, "z", variable == "z" ? place : 0)});
        }
        join.rails.push_back(std::move(points));
    });
    if (join.rails.size() < 2) Fail("a join needs two rails");
}

JoinRegion JoinReader::ReadRegion(const Node& element, const Scope& scope) const {
    auto strip = [&](const std::string& name) {
        // A strip is called by the rail at which it starts. When two rails share a name the first
        // one is found.
        auto found = std::ranges::find(railNames, name);
        if (found == railNames.end()) Fail("no rail is named \"" + name + "\"");
        return static_cast<int>(found - railNames.begin());
    };
    JoinRegion region;
    region.firstStrip = strip(TextOf(element, scope, "strip"));
    // Without "last" the region is one strip wide, and without "from" and "to" it runs the whole
    // length.
    region.lastStrip = strip(TextOf(element, scope, "last", TextOf(element, scope, "strip")));
    region.from = NumberOf(element, scope, "from", -1e9f);
    region.to = NumberOf(element, scope, "to", 1e9f);
    region.remove = element.name == "cut";
    region.isPane = element.name == "pane";
    region.border = NumberOf(element, scope, "border", 0);
    region.depth = NumberOf(element, scope, "depth", 0);
    region.finish = finishOf(element, scope);
    // The sides of the recess look like the join itself until a colour is given. The frame stays
    // unset without its attribute, and the border then takes the finish of its strip.
    region.reveal = finish;
    if (element.Attribute("frame")) {
        region.frame = finish;
        region.frame->color = ColorNamed(*element.Attribute("frame"), scope);
        region.frame->kind = SurfaceKind::Plain;
    }
    if (element.Attribute("reveal")) {
        region.reveal.color = ColorNamed(*element.Attribute("reveal"), scope);
        region.reveal.kind = SurfaceKind::Plain;
    }
    return region;
}

} // namespace content
