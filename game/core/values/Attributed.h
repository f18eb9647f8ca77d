#pragma once

namespace KV
{
/// The type of a field with annotations for authoring tools, such as `Attributed<int, QualityNameAttribute>`. They have
/// no effect at run time.
template<class T, class... Attributes> using Attributed = T;
}
