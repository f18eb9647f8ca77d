#pragma once

#include "engine/base/Value.h"

namespace KV
{
/// Translates text keys for the UI framework. A text that isn't a key is returned unchanged.
class KELLocalizer
{
public:
    virtual ~KELLocalizer() = default;

    virtual bool CanLocalize(const std::string& text) const = 0;
    virtual std::string Localize(const std::string& text) const = 0;
    /// Also replaces "{0}" with the value.
    virtual std::string Localize(const std::string& text, const engine::Value& value) const = 0;
};
}
