#include "framework/core/Core.h"
#include "framework/core/Application.h"
