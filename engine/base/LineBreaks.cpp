/*
 * Runs ICU's line break iterator over UTF-8 text and returns the byte offsets it stops at.
 */
#include "engine/base/LineBreaks.h"

#include <memory>
#include <unicode/brkiter.h>
#include <unicode/utext.h>

namespace engine {

void FindLineBreaks(std::string_view text, std::vector<std::size_t>& positions) {
    positions.clear();
    UErrorCode error = U_ZERO_ERROR;
    static const auto finder = std::unique_ptr<icu::BreakIterator>(
        icu::BreakIterator::createLineInstance(icu::Locale::forLanguageTag("ja-u-lw-phrase", error), error));
    // Read through a UText, the text needs no conversion to UTF-16, and the iterator's positions
    // are byte offsets into it.
    UText opened = UTEXT_INITIALIZER;
    utext_openUTF8(&opened, text.data(), std::int64_t(text.size()), &error);
    if (U_FAILURE(error) || !finder) return;
    finder->setText(&opened, error);
    // The start is not reported but the end is: "ab cd" gives 3 and 5.
    for (std::int32_t next = finder->next(); next != icu::BreakIterator::DONE; next = finder->next()) {
        positions.push_back(std::size_t(next));
    }
    utext_close(&opened);
}

} // namespace engine
