#include "controls/DatabaseReferences.h"

#include "controls/JexGridSQL.h"
#include "controls/ScreenFields.h"
#include "platform/forms/Form.h"

void SetAllDatabaseReferences(TJexDatabase *database)
{
    for (TForm *screen : OpenForms()) {
        SetJexPanelDatabase(screen, database);
        SetJexGridSQLDatabase(screen, database);
    }
}
