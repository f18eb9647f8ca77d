#pragma once

namespace server
{

class Database;

/// Creates or migrates the schema. Throws when the file comes from a newer server.
void PrepareTables(Database& database);

}
