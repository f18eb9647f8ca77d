#pragma once

namespace engine
{
class Asset;
class Json;
}

namespace KV
{
/// How tools write files of the content folder.
namespace ContentFiles
{
/// JSON in lines of at most 140 characters, with numbers rounded to three decimals.
std::string Readable(const engine::Json& json);
/// The path begins at the content folder: "/resources/Cards/Plants.asset.json". Throws when it can't be written.
void Write(const std::string& path, const std::string& bytes);
/// Writes one field of an asset into the file that it came from; the others stay as they are written there.
void SaveField(engine::Asset& asset, const std::string& field, const std::string& comment);
}
}
