#pragma once

class TJexDatabase;

// Points every field and every grid of all open screens at another connection.
void SetAllDatabaseReferences(TJexDatabase *database);
