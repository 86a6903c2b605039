#include "screens/shared/SearchTips.h"

#include "foundation/services/Paths.h"
#include "foundation/user/User.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "screens/shared/LentDocument.h"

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
    const auto tips = std::make_shared<TLentDocument>(QFileInfo(Document()).fileName());
    if (!QFile::copy(Document(), tips->File))
        throw Exception(tips->File + " could not be saved.");
    QFile::setPermissions(tips->File, QFile::ReadOwner | QFile::WriteOwner);
    tips->Edit();
}
