#include "controls/services/DatabaseReferences.h"

#include "controls/grids/JexGridSQL.h"
#include "controls/layout/ScreenFields.h"
#include "platform/forms/Form.h"

void SetAllDatabaseReferences(TJexDatabase *database)
{
    for (TForm *screen : OpenForms()) {
        SetJexPanelDatabase(screen, database);
        SetJexGridSQLDatabase(screen, database);
    }
}
