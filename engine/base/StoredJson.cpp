#include "engine/base/StoredJson.h"

#include "engine/base/Files.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"

namespace engine::StoredJson
{
namespace fs = std::filesystem;
namespace
{
Global<Json> reported;

/// Nobody stores an empty object, so one has lost what it held. A list may be empty.
std::optional<Json> ReadGood(const fs::path& file, Json::Kind kind)
{
    std::optional<Json> value = Json::Parse(ReadFile(file).value_or(""));
    return value && value->Type() == kind && *value != Json::Object() ? value : std::nullopt;
}
}

std::optional<Json> Read(const fs::path& file, Json::Kind kind)
{
    std::error_code error;
    const fs::path copy = CopyOf(file);
    const std::optional<Json> value = ReadGood(file, kind), copied = ReadGood(copy, kind);
    if (value)
    {
        if (!copied)   // it is damaged, or Write has never written the file
            fs::copy_file(file, copy, fs::copy_options::overwrite_existing, error);
        return value;
    }
    const bool isMissing = !fs::exists(file, error);
    if (isMissing && !copied)
        return std::nullopt;   // the first start
    const fs::path damaged = isMissing ? fs::path() : PutAside(file);
    if (copied)
        fs::copy_file(copy, file, error);
    Report(file, damaged, copied.has_value());
    return copied;
}

bool Write(const fs::path& file, const Json& value)
{
    const std::string text = value.Write(2) + "\n";
    if (!ReplaceFile(file, text))
        return false;
    ReplaceFile(CopyOf(file), text);   // a failure leaves the copy of an earlier state, which is good too
    return true;
}

fs::path CopyOf(const fs::path& file) { return file.string() + ".copy"; }

fs::path PutAside(const fs::path& file, const std::string& ending)
{
    std::error_code error;
    fs::path name = file.string() + ending;
    for (int number = 2; fs::exists(name, error); ++number)
        name = file.string() + ending + "-" + std::to_string(number);
    fs::rename(file, name, error);
    return name;
}

void Report(const fs::path& file, const fs::path& putAside, bool isRestored)
{
    Log::Error(file.string() +
        (putAside.empty() ? " was missing" : " was damaged and is now called " + putAside.filename().string()) +
        (isRestored ? ". Its last copy has taken its place" : ". It had no copy and begins anew"));
    reported->Add(Json::Object({{"file", file.string()}, {"isRestored", isRestored}}));
}

const Json& Reported() { return *reported; }
}
