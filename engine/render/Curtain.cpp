/*
 * Counts the screen as covered while at least one of these components is enabled, so overlapping
 * curtains may open and close in any order.
 */
#include "engine/render/Curtain.h"

#include "engine/render/EnabledList.h"
#include "engine/render/drawing/UploadBudget.h"

namespace engine {

DESCRIBE(Curtain) {
    c.Name("Curtain").Base<Component>();
}

bool Curtain::IsClosed() {
    return !EnabledList<Curtain>::All().empty();
}

void Curtain::OnEnabled() {
    EnabledList<Curtain>::Add(this);
}

void Curtain::OnDisabled() {
    EnabledList<Curtain>::Remove(this);
    UploadBudget::LiftOnce(); // what came meanwhile is there at once
}

} // namespace engine
