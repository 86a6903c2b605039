#include "screens/shared/SearchTips.h"

#include "foundation/services/Paths.h"
#include "foundation/user/User.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "platform/system/WordProcessor.h"

#include <QFileInfo>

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
    const QString own =
        GetReadWritePathUser() + QFileInfo(Document()).fileName(); // a word processor locks what it opens
    QFile::remove(own);
    if (!QFile::copy(Document(), own))
        throw Exception(own + " could not be saved.");
    QFile::setPermissions(own, QFile::ReadOwner | QFile::WriteOwner);
    EditWithWordProcessor(own);
}
