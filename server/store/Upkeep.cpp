/*
 * Keeps a checked copy beside the database and puts it in place when the database is missing or
 * damaged and may be replaced. Both directions go through IsIntact, so a damaged file neither
 * overwrites the copy nor is restored from it.
 */
#include "server/store/Upkeep.h"

#include "engine/base/Log.h"
#include "engine/base/StoredJson.h"
#include "server/store/Database.h"

using namespace engine;
using StoredJson::CopyOf;
namespace fs = std::filesystem;

namespace server
{

namespace
{

bool IsIntact(const fs::path& file)
try
{
    if (fs::file_size(file) == 0)
        return !fs::exists(CopyOf(file));   // SQLite would take it for a new database
    Database database(file);
    Rows rows = database.Query("PRAGMA quick_check(1)");
    return rows.Next() && rows.Text(0) == "ok";
}
catch (const DamagedDatabase&)
{
    return false;
}

}

void CheckDatabase(const fs::path& file, bool mayReplace)
{
    const fs::path copy = CopyOf(file);
    const bool isMissing = !fs::exists(file);
    if (isMissing ? !fs::exists(copy) : IsIntact(file))
        return;
    if (!mayReplace && isMissing)   // the operator may have begun anew, or lost the file
        return Log::Warning(file.string() +
            " was missing, so the server begins without players. Those of its last run are in " +
            StoredJson::PutAside(copy, ".old").string());
    if (!mayReplace)
        throw std::runtime_error(
            file.string() + " is damaged. Put your last backup in its place, see docs/hosting.md.");

    const fs::path damaged = StoredJson::PutAside(file);
    // Left in place, they would be applied to the file that follows under the same name.
    for (const char* part : {"-wal", "-shm"})   // belong to the damaged file
    {
        std::error_code isMissing;
        fs::rename(file.string() + part, damaged.string() + part, isMissing);
    }
    const bool hasCopy = fs::exists(copy) && fs::file_size(copy) > 0 && IsIntact(copy);
    if (hasCopy)
        fs::copy_file(copy, file);
    StoredJson::Report(file, isMissing ? fs::path() : damaged, hasCopy);
}

void CopyDatabase(const fs::path& file)
{
    const fs::path draft = CopyOf(file).string() + ".new";
    try
    {
        // VACUUM INTO refuses a file that already has content, such as the rest of an interrupted
        // copy.
        fs::remove(draft);
        if (!IsIntact(file))
            return;
        Database(file).Run("VACUUM INTO ?", draft.string());
        // The former copy stays until the new one is complete.
        fs::rename(draft, CopyOf(file));
    }
    catch (const std::exception&)
    {
        Log::Exception("The database can't be copied");
        std::error_code ignored;
        fs::remove(draft, ignored);   // on a full disk its half would take the room of others
    }
}

}
