#pragma once

#include "engine/base/JsonValue.h"

// Makes the career's missions of the "CareerTable", a few lines each, and adds them to
// "SingleplayerMissionsConfigKey". Throws for a goal that is no kind of the table.
engine::JsonValue WithCareer(engine::JsonValue config);
