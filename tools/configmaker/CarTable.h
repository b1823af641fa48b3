#pragma once

#include "engine/base/JsonValue.h"

#include <map>

// Spreads the cars of the "CarTable" over all lists of the configuration that name cars: the catalogue,
// sounds, profiles, shop, crafting, garages, upgrades and customisation.
engine::JsonValue WithCars(engine::JsonValue config);

// The templates of these cars by their paths below the content folder, and "Online/templates.json", which
// lets rooms create them. A car that is built otherwise has templates of its own in the tree, which come
// first.
std::map<std::string, std::string> TemplatesOfCars(const engine::JsonValue& config);
