#include "foundation/services/OutgoingMail.h"

#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/user/User.h"
#include "platform/net/Mail.h"

void ReadMailServer()
{
    MailServer = {db1->ConfigSysReadString(Setting::MailServerAddress),
                  db1->ConfigSysReadString(Setting::MailServerUserName),
                  db1->ConfigSysReadString(Setting::MailServerPassword), User.InternetSMTPEmail};
}
