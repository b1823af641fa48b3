/*
 * Registers the logging types with reflection: the enumeration and the category rule with their
 * stored fields, the three interfaces by class alone, without fields.
 */
#include "framework/core/logging/LoggerOutput.h"
#include "framework/core/logging/LoggerOutputConfig.h"

namespace Nembrio {

DESCRIBE(Severity) {
    c.VALUE(None).VALUE(Info).VALUE(Warning).VALUE(Error).VALUE(All);
}

namespace FilteredLogger {

DESCRIBE(CategoryConfig) {
    c.FIELD(category).FIELD(logTypeFilter).FIELD(minimumPriority).FIELD(readOnlyCategory);
}
DESCRIBE(ILoggerOutput) {}
DESCRIBE(ILoggerOutputConfig) {}
DESCRIBE(ILoggerOutputConfigLoader) {}

} // namespace FilteredLogger

} // namespace Nembrio
