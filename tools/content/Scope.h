#pragma once

#include "engine/base/Curve.h"
#include "engine/base/OrderedMap.h"

#include <string>
#include <string_view>
#include <vector>

namespace content {

// The named values that a source may use, and the arithmetic on them: "width/2 - .1", "max(a, roof(z))".
class Scope {
public:
    explicit Scope(const Scope* parent = nullptr) : parent(parent) {}

    void Set(std::string_view name, std::string text);
    void Set(std::string_view name, double number);
    // A curve is used like a function of one number.
    void SetCurve(std::string_view name, engine::Curve curve);

    bool Has(std::string_view name) const { return Find(name) != nullptr; }
    // The text with every {expression} replaced by its value.
    std::string Text(std::string_view text) const;
    double Number(std::string_view expression) const;
    // Expressions separated by blanks or by commas outside brackets.
    std::vector<double> Numbers(std::string_view list) const;

private:
    friend class Expression;
    struct Value {
        std::string text;
        double number = 0;
        bool isNumber = false;
        engine::Curve curve;
    };
    const Value* Find(std::string_view name) const;

    const Scope* parent;
    engine::OrderedMap<std::string, Value> values;
};

} // namespace content
