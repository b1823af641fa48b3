#pragma once

#include <string>
#include <vector>

namespace Lotmark {

// A short text that appears over the game.
class MessageBase {
public:
    void SetText(std::string key, std::vector<std::string> textParams = {}) {
        text = std::move(key);
        parameters = std::move(textParams);
    }

    const std::string& TextValue() const { return text; }
    const std::vector<std::string>& Params() const { return parameters; }

private:
    std::string text;
    std::vector<std::string> parameters;
};

} // namespace Lotmark
