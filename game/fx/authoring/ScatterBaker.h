#pragma once

namespace KV
{
/// Runs the point clouds and replicators of the active scene, and writes their results into the content: batches into
/// their assets, clones into "styles/scattered/", named after their parent.
namespace ScatterBaker
{
/// Returns a line about each step.
std::vector<std::string> BakeScene();
}
}
