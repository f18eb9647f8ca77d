#pragma once

namespace server
{

class Database;

/// Makes the tables of a new file and brings those of an older one up to date.
/// Throws when the file comes from a newer server.
void PrepareTables(Database& database);

}
