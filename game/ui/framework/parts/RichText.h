#pragma once

#include "game/core/text/TextTools.h"

namespace KV
{
/// Wraps texts in markup tags.
namespace RichText
{
using Param = TextParameter;

/// Takes a format such as "color:yellow;size:40;style:b,i". Unknown names are ignored; of a repeated one, the last
/// counts.
std::string RichString(const std::string& text, const std::string& format);
inline std::string RichString(const std::string& text, const TextParameters& parameters)
{
    return FormatString(text, parameters);
}
}
}
