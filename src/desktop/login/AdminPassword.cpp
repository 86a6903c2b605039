#include "desktop/login/AdminPassword.h"

namespace
{
QString Password;
}

void SetSAPassword(const QString &password)
{
    Password = password;
}

QString GetSAPassword()
{
    return Password;
}

void ResetSAPassword()
{
    Password.fill(u'*');
    Password.clear();
}
