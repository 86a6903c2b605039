#pragma once

#include <QString>

// How users may log in to the database: the configuration key Security\LoginMode.
enum TEnumLoginMode { lmUnknown, lmSQL, lmTrusted, lmMixed, lmEncrypted };
TEnumLoginMode StringToLoginMode(const QString &text);

// The digest that the database keeps in place of a password when passwords are encrypted.
QString ComputeMD5(const QString &text);
QString EncryptPassword(const QString &password);

// A login by the operating system's own user.
class TTrustedLogin
{
public:
    bool FActive = false;
    QString FServer, FDatabase, FRole;

    void SetActive(bool active);               // off empties the three texts
    void ParseParameters(const QString &text); // "name = server : database : role", the name may be missing
    bool ValidData() const;
    QString DSN() const;
};

extern TTrustedLogin Trusted;
