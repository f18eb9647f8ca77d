#pragma once

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"

namespace KV
{
ENGINE_ENUM(RichTextParam, Color = 0, Size = 1, Style = 2)

/// Wraps texts in markup tags.
namespace RichText
{
using Param = RichTextParam;

/// Takes a format such as "color:yellow;size:40;style:b,i". Unknown names are ignored.
std::string RichString(const std::string& text, const std::string& format);
std::string RichString(const std::string& text, const engine::OrderedMap<Param, std::string>& parameters);
}
}
