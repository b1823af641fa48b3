/*
 * Describes the catalogue to the class system and names the data service as one it requires.
 */
#include "game/common/properties/BrimHoltProperties.h"

#include "framework/core/services/IDataService.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(BrimHoltProperties) {
    c.Base<Nembrio::CoreService>().With(Nembrio::RequiredServices{ClassOf<Nembrio::Data::IDataService>()});
}

} // namespace Lotmark
