#include "foundation/services/OutgoingMail.h"

#include "foundation/database/Database.h"
#include "foundation/user/User.h"
#include "platform/net/Mail.h"

void ReadMailServer()
{
    const auto setting = [](const char *name) {
        return db1->ConfigSysReadString(QStringLiteral("Korvel\\System\\MailServer\\") + QLatin1String(name));
    };
    MailServer = {setting("Address"), setting("UserName"), setting("Password"), User.InternetSMTPEmail};
}
