/*
 * Formats JSON compactly and writes it below the content folder. Readable measures each value as a
 * single line and breaks up only those that are too long. SaveField reads an asset's stored file,
 * replaces one field in a copy, and passes the formatted result to Write.
 */
#include "game/fx/authoring/ContentFiles.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/text/Json.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr size_t widestLine = 140;

std::string OnOneLine(const Json& json)
{
    // Adding 0.0 turns a negative zero into a plain one: -0.0004 rounds to -0 and is written as 0,
    // while 1.23456 becomes 1.235.
    if (json.IsNumber())
        return Format("{0:0.###}", std::round(json.Number() * 1000) / 1000 + 0.0);
    if (!json.IsList() && !json.IsObject())
        return json.Write();
    std::string parts;
    for (const Json& item : json.Items())
        parts += (parts.empty() ? "" : ", ") + OnOneLine(item);
    for (const auto& [key, value] : json.Members())
        parts += (parts.empty() ? "" : ", ") + Json(key).Write() + ": " + OnOneLine(value);
    return json.IsList() ? "[" + parts + "]" : "{ " + parts + " }";
}

/// What fits is put behind the last part; what doesn't begins a line, and is broken up when it is longer than one.
void AddLines(std::string& text, const std::string& label, const Json& json, size_t indent)
{
    // Room kept for the space, comma and brackets that may still follow the value.
    constexpr size_t forClosing = 8;
    std::string line = label + OnOneLine(json);
    // The difference is the length of the last line, counting its newline. This needs a newline
    // somewhere in the text, which Readable puts there.
    if (text.size() - text.rfind('\n') + line.size() + forClosing > widestLine)
        text += "\n" + std::string(indent, ' ');
    else if (text.back() != '[' && text.back() != '\n')
        text += ' ';
    // A value without children is written whole however long it is, since there is nowhere to
    // break it.
    if (indent + line.size() + forClosing <= widestLine || json.Count() == 0)
    {
        text += line;
        return;
    }

    text += label + (json.IsList() ? "[" : "{");
    for (size_t i = 0; i < json.Count(); ++i)
    {
        if (json.IsList())
            AddLines(text, "", json.Items()[i], indent + 2);
        else
            AddLines(text, Json(json.Members()[i].first).Write() + ": ", json.Members()[i].second, indent + 2);
        text += i + 1 < json.Count() ? "," : json.IsList() ? "]" : " }";
    }
}
}

std::string ContentFiles::Readable(const Json& json)
{
    // The newline gives AddLines a line to measure. It is cut off again below, with the second one
    // that a long value adds.
    std::string text = "\n";
    AddLines(text, "", json, 0);
    return text.substr(text.find_first_not_of('\n')) + "\n";
}

void ContentFiles::Write(const std::string& path, const std::string& bytes)
{
    // Dropping the root matters, because joining an absolute path would replace the content
    // folder.
    std::filesystem::path file = App::ContentFolder() / std::filesystem::path(path).relative_path();
    std::filesystem::create_directories(file.parent_path());
    // Flushing inside the test makes a failure of the buffered write show up here.
    if (!(std::ofstream(file, std::ios::binary) << bytes << std::flush))
        throw std::runtime_error(file.string() + " can't be written");
}

void ContentFiles::SaveField(Asset& asset, const std::string& field, const std::string& comment)
{
    std::string path = asset.AssetPath() + ".asset.json";
    std::shared_ptr<const Json> stored = Files::ReadJson(path);
    if (!stored)
        throw std::runtime_error(asset.AssetName + " has no file of its own");
    FieldList fields;
    asset.Fields(fields);
    // The stored JSON is shared and constant, so the change is made in a copy.
    Json file = *stored;
    // The asset's fields are the value of the file's first member, so that member has to stay
    // first.
    file.Members()[0].second.Set(field, fields.Written()[field]);
    Write(path, "// " + comment + "\n" + Readable(file));
}
}
