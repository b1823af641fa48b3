/*
 * Keeps named values and works out the arithmetic written in content sources. Number runs an
 * Expression, which reads by descent: Comparison calls Sum, Sum calls Product and Product calls
 * Single, so that the deeper method binds more tightly. Names are looked up in the scope and then
 * in its parents. Text fills in what stands in braces, and Numbers splits a list and evaluates its
 * parts. Failures are thrown as runtime_error, which Set relies on to tell plain texts from
 * expressions.
 */
#include "tools/content/Scope.h"

#include "engine/base/Maths.h"
#include "engine/base/Random.h"

#include <charconv>
#include <stdexcept>

namespace content {
namespace {

double Degrees(double degrees) {
    return degrees * std::numbers::pi / 180;
}

// Reads as far as the text makes a number and tells how far that was: "2*x" gives 2 with one
// character used.
double ReadPlainNumber(std::string_view text, size_t& used) {
    double value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc()) throw std::runtime_error("not a number: " + std::string(text));
    used = static_cast<size_t>(end - text.data());
    return value;
}

// Two functions give several numbers. arc(centre, radius, count): where a round arch has its corners.
// spread(from, to, count, width): the left and right sides of gaps that stand evenly between two places.
void AddPlaces(std::vector<double>& numbers, bool isArc, const std::vector<double>& v) {
    if (v.size() != (isArc ? 3 : 4)) throw std::runtime_error("arc takes 3 numbers, spread takes 4");
    if (isArc) {
        // Besides the corners, one place 3% beyond the radius goes on either side. The angle falls
        // from pi to 0, so the numbers rise: arc(0, 1, 2) gives -1.03, -1, 0, 1, 1.03.
        numbers.push_back(v[0] - v[1] * 1.03);
        for (int corner = 0; corner <= v[2]; corner++) {
            double angle = std::numbers::pi * (1 - corner / v[2]);
            numbers.push_back(v[0] + v[1] * double(engine::Cos(static_cast<float>(angle))));
        }
        numbers.push_back(v[0] + v[1] * 1.03);
        return;
    }
    for (int i = 0; i < v[2]; i++) {
        // Each gap sits in the middle of its equal share: spread(0, 10, 2, 1) has the middles 2.5
        // and 7.5 and gives 2, 3, 7, 8.
        double middle = v[0] + (v[1] - v[0]) * (i + 0.5) / v[2];
        numbers.push_back(middle - v[3] / 2);
        numbers.push_back(middle + v[3] / 2);
    }
}

using List = const std::vector<double>&;
// What a source may call, by name and number of arguments.
struct Function {
    std::string_view name;
    // Call compares this with the arguments before it runs the function, so the functions index v
    // without a check.
    size_t count;
    double (*run)(List);
};
// All arguments are worked out before the call, so an error in the branch that "if" or "pick"
// leaves out still throws. Angles are in degrees. The result of mod takes the sign of its divisor:
// mod(-1, 4) is -1 + 4 = 3.
const Function functions[] = {
    {"min", 2, [](List v) { return std::min(v[0], v[1]); }},
    {"max", 2, [](List v) { return std::max(v[0], v[1]); }},
    {"abs", 1, [](List v) { return std::abs(v[0]); }},
    {"sqrt", 1, [](List v) { return std::sqrt(std::max(v[0], 0.0)); }},
    {"floor", 1, [](List v) { return std::floor(v[0]); }},
    {"mod", 2, [](List v) { return v[0] - std::floor(v[0] / v[1]) * v[1]; }},
    {"sin", 1, [](List v) { return double(engine::Sin(float(Degrees(v[0])))); }},
    {"cos", 1, [](List v) { return double(engine::Cos(float(Degrees(v[0])))); }},
    {"tan", 1, [](List v) { return double(engine::Tan(float(Degrees(v[0])))); }},
    {"atan", 1, [](List v) { return double(engine::ToDegrees(engine::Atan(float(v[0])))); }},
    {"clamp", 3, [](List v) { return std::min(std::max(v[0], v[1]), v[2]); }},
    {"lerp", 3, [](List v) { return v[0] + (v[1] - v[0]) * v[2]; }},
    {"if", 3, [](List v) { return v[0] != 0 ? v[1] : v[2]; }},
    // One of four values by its number: pick(i, a, b, c, d).
    {"pick", 5, [](List v) { return v[1 + static_cast<size_t>(std::clamp(v[0], 0.0, 3.0))]; }},
    // A number from a to b that belongs to the seed: random(seed, a, b).
    {"random", 3,
     [](List v) {
         // The generator starts anew in each call, so the same seed gives the same share of any
         // range. Seeds count in thousandths: 1 and 1.0004 both become 1000.
         engine::Random random(static_cast<uint32_t>(static_cast<int64_t>(v[0] * 1000)));
         return v[1] + (v[2] - v[1]) * random.Value();
     }},
    // The height of a round arch above z, or low beside it: arch(z, centre, height of centre, radius,
    // low).
    {"arch", 5,
     [](List v) {
         double side = std::abs(v[0] - v[1]);
         // The small margin lets a place on the rim still count as on the arch after rounding, and
         // the root below is kept from going negative. For example, arch(3, 0, 1, 5, 0) is 1 +
         // sqrt(25 - 9) = 5.
         if (side > v[3] * 1.001) return v[4];
         return std::max(v[4], v[2] + std::sqrt(std::max(v[3] * v[3] - side * side, 0.0)));
     }},
};

} // namespace

// Reads one arithmetic expression from left to right.
class Expression {
public:
    Expression(const Scope& scope, std::string_view text) : scope(scope), text(text) {}

    double Read() {
        double value = Comparison();
        SkipBlanks();
        // Whatever the grammar could not take in is an error: "2 3" stops at the 3.
        if (at != text.size()) Fail("unexpected '" + std::string(text.substr(at)) + "'");
        return value;
    }

private:
    double Comparison() {
        double left = Sum();
        // The longer sign is tried first, or ">" would take its half of ">=" and leave "=" where a
        // value should begin. The result is 1 or 0. One comparison is read, so a second needs
        // brackets.
        if (Take(">=")) return left >= Sum();
        if (Take(">")) return left > Sum();
        if (Take("!=")) return left != Sum();
        if (Take("=")) return left == Sum();
        return left;
    }
    // A loop, here and in Product, works from the left: 10 - 4 - 3 is 3, where recursion on the
    // right side would give 9.
    double Sum() {
        double value = Product();
        while (true) {
            if (Take("+")) {
                value += Product();
            } else if (Take("-")) {
                value -= Product();
            } else {
                return value;
            }
        }
    }
    double Product() {
        double value = Single();
        while (true) {
            if (Take("*")) {
                value *= Single();
            } else if (Take("/")) {
                value /= Single();
            } else {
                return value;
            }
        }
    }
    double Single() {
        // The sign belongs to the single value after it, which also lets "2 * -3" be read.
        if (Take("-")) return -Single();
        if (Take("(")) {
            // Brackets start again at the lowest rank, so (a > 1) * 2 is 2 or 0.
            double value = Comparison();
            Expect(")");
            return value;
        }
        SkipBlanks();
        if (at < text.size() && (std::isdigit(text[at]) || text[at] == '.')) {
            // from_chars refuses a leading point only in its integer part: ".5" is fine.
            size_t used = 0;
            double value = ReadPlainNumber(text.substr(at), used);
            at += used;
            return value;
        }
        size_t start = at;
        while (at < text.size() && (std::isalnum(text[at]) || text[at] == '_')) at++;
        std::string_view name = text.substr(start, at - start);
        if (name.empty()) Fail("a value is missing");
        if (Take("(")) return Call(name);
        const Scope::Value* value = scope.Find(name);
        if (!value) Fail("unknown name '" + std::string(name) + "'");
        if (!value->isNumber) Fail("'" + std::string(name) + "' is no number");
        return value->number;
    }

    double Call(std::string_view name) {
        std::vector<double> a;
        if (!Take(")")) {
            do a.push_back(Comparison());
            while (Take(","));
            Expect(")");
        }
        // A curve in the scope goes before a built-in function of the same name, but only when
        // called with one argument.
        if (const Scope::Value* value = scope.Find(name);
            value && !value->curve.keys.empty() && a.size() == 1) {
            return value->curve.Evaluate(static_cast<float>(a[0]));
        }
        for (const Function& function : functions) {
            if (function.name != name) continue;
            if (function.count != a.size()) Fail(std::string(name) + " takes other arguments");
            return function.run(a);
        }
        Fail("unknown function '" + std::string(name) + "'");
    }

    void SkipBlanks() {
        while (at < text.size() && std::isspace(text[at])) at++;
    }
    // Blanks are skipped even when the sign is not there; the sign itself is passed only when it
    // matches.
    bool Take(std::string_view sign) {
        SkipBlanks();
        if (!text.substr(at).starts_with(sign)) return false;
        at += sign.size();
        return true;
    }
    void Expect(std::string_view sign) {
        if (!Take(sign)) Fail("'" + std::string(sign) + "' is missing");
    }
    [[noreturn]] void Fail(const std::string& reason) const {
        throw std::runtime_error(reason + " in \"" + std::string(text) + "\"");
    }

    const Scope& scope;
    std::string_view text;
    size_t at = 0;
};

const Scope::Value* Scope::Find(std::string_view name) const {
    // The innermost scope that has the name wins and hides those of its parents.
    for (const Scope* scope = this; scope; scope = scope->parent) {
        if (const Value* value = scope->values.Find(name)) return value;
    }
    return nullptr;
}

void Scope::Set(std::string_view name, std::string text) {
    Value value;
    // A text that is no expression, like the name of a colour, stays a text.
    try {
        // The number is worked out now, from the names known so far; setting one of them again
        // later does not change it.
        value.number = Number(text);
        value.isNumber = true;
    } catch (const std::runtime_error&) {
    }
    value.text = std::move(text);
    values.Set(std::string(name), std::move(value));
}

void Scope::Set(std::string_view name, double number) {
    Value value;
    value.number = number;
    value.isNumber = true;
    values.Set(std::string(name), std::move(value));
}

void Scope::SetCurve(std::string_view name, engine::Curve curve) {
    Value value;
    value.curve = std::move(curve);
    values.Set(std::string(name), std::move(value));
}

std::string Scope::Text(std::string_view text) const {
    std::string result;
    while (true) {
        size_t open = text.find('{');
        size_t close = text.find('}', open);
        // Without a full pair of braces, the rest goes in as it stands.
        if (open == text.npos || close == text.npos) return result += text;
        result += text.substr(0, open);
        std::string_view inner = text.substr(open + 1, close - open - 1);
        const Value* value = Find(inner);
        if (value && !value->isNumber) {
            // Only a name that stands alone in the braces can give a text; anything else must be a
            // number, so "w{1/4}m" becomes "w0.25m".
            result += value->text;
        } else {
            char digits[32];
            // As a float the number gets short digits: 0.1 + 0.2 is written 0.3 and not with the
            // last digits of a double.
            auto end = std::to_chars(digits, digits + sizeof digits, static_cast<float>(Number(inner))).ptr;
            result.append(digits, end);
        }
        text.remove_prefix(close + 1);
    }
}

double Scope::Number(std::string_view expression) const {
    return Expression(*this, expression).Read();
}

std::vector<double> Scope::Numbers(std::string_view list) const {
    std::vector<double> numbers;
    int depth = 0;
    size_t start = 0;
    for (size_t i = 0; i <= list.size(); i++) {
        // A blank made up after the end closes the last part.
        char c = i < list.size() ? list[i] : ' ';
        if (c == '(') depth++;
        if (c == ')') depth--;
        // Commas and blanks part the list only outside brackets. An expression with blanks must
        // therefore stand in brackets: "1 + 2" falls into three parts, and "+" alone throws.
        if (depth > 0 || (c != ',' && !std::isspace(c))) continue;
        if (i > start) {
            std::string_view token = list.substr(start, i - start);
            if (token.starts_with("arc(") || token.starts_with("spread(")) {
                // The arguments are a list themselves and may hold expressions. For "arc(0,1,2)",
                // with 10 characters and the bracket at 3, the 5 characters from 4 on are "0,1,2".
                AddPlaces(numbers, token[0] == 'a',
                          Numbers(token.substr(token.find('(') + 1, token.size() - token.find('(') - 2)));
            } else {
                numbers.push_back(Number(token));
            }
        }
        start = i + 1;
    }
    return numbers;
}

} // namespace content
