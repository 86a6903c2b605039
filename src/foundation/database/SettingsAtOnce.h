#pragma once

#include <QHash>
#include <QString>

class TJexDatabase;

// While this lives, the settings whose names begin so ("TimeCardManager\\") come from one reading: on a slow line each
// question counts. Passwords and keys of services are asked for all the same.
class SettingsAtOnce
{
public:
    SettingsAtOnce(TJexDatabase &database, const QString &beginning);
    ~SettingsAtOnce();
    SettingsAtOnce(const SettingsAtOnce &) = delete;
    SettingsAtOnce &operator=(const SettingsAtOnce &) = delete;

private:
    friend class TJexDatabase;
    static const SettingsAtOnce *Alive;
    const TJexDatabase &FDatabase;
    const SettingsAtOnce *FOuter;
    QHash<QString, QString> FValues; // by names in upper case
};
