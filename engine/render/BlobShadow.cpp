/*
 * Keeps enabled blob shadows in a shared list and describes their size, strength and reach, but
 * not opacity or alpha.
 */
#include "engine/render/BlobShadow.h"

#include "engine/render/EnabledList.h"

namespace engine {

DESCRIBE(BlobShadow) {
    c.Name("BlobShadow").Base<Component>();
    c.FIELD(size).FIELD(strength).FIELD(reach);
}

void BlobShadow::OnEnabled() {
    EnabledList<BlobShadow>::Add(this);
}
void BlobShadow::OnDisabled() {
    EnabledList<BlobShadow>::Remove(this);
}

} // namespace engine
