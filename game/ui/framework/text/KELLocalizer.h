#pragma once

#include "engine/base/Value.h"

namespace KV
{
/// Texts for the interface. A text that is no key comes back as it is.
class KELLocalizer
{
public:
    virtual ~KELLocalizer() = default;

    virtual bool CanLocalize(const std::string& text) const = 0;
    virtual std::string Localize(const std::string& text) const = 0;
    virtual std::string Localize(const std::string& text, const engine::Value& value) const = 0;   // for "{0}"
};
}
