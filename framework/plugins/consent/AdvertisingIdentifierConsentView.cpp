/*
 * Answers at once with the very states that were passed in, as an Answer already given, so nobody
 * waits for input.
 */
#include "framework/plugins/consent/AdvertisingIdentifierConsentView.h"

namespace Nembrio::Privacy {

using namespace engine;

DESCRIBE(AdvertisingIdentifierConsentView) {
    c.Base<Described, IConsentView>();
}

Answer<ConsentViewResult> AdvertisingIdentifierConsentView::Show(const ConsentStates& states) {
    return Answer<ConsentViewResult>::Given(ConsentViewResult(states));
}

} // namespace Nembrio::Privacy
