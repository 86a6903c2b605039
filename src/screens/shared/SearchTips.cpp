#include "screens/shared/SearchTips.h"

#include "foundation/services/Paths.h"
#include "foundation/user/User.h"
#include "platform/forms/Cursor.h"
#include "platform/system/AppExec.h"
#include "platform/system/SysInfoApps.h"

#include <QFile>

static QString Document()
{
    return GetReadOnlyPathApplication() + "SearchTips.doc";
}

bool HasSearchTips()
{
    return User.MSWordAccessOK && QFile::exists(Document());
}

void ShowSearchTips()
{
    const WaitCursor hourglass;
    TAppExec program;
    program.ExeName = TSysInfoApps::WordProcessor();
    program.ExeParams = {Document()};
    program.Execute();
}
