/*
 * Check passes quietly on true and throws CheckFailed on false.
 */
#include "engine/base/Check.h"

#include <gtest/gtest.h>

TEST(Check, ThrowsWithItsText) {
    EXPECT_NO_THROW(engine::Check(true, "fine"));
    EXPECT_THROW(engine::Check(false, "broken"), engine::CheckFailed);
}
