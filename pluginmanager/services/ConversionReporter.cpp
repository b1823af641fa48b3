#include "pluginmanager/services/ConversionReporter.h"

namespace PM {

namespace {

ConversionReporter* lastReporter = nullptr;

} // namespace

ConversionReporter* ConversionReporter::Instance() {
    return lastReporter;
}

ConversionReporter::ConversionReporter() {
    lastReporter = this;
}

ConversionReporter::~ConversionReporter() {
    if (lastReporter == this) lastReporter = nullptr;
}

void ConversionReporter::UpdateConversionValue(float) {}

void ConversionReporter::IapPurchased(float) {}

void ConversionReporter::SubscriptionPurchased(float) {}

} // namespace PM
