#pragma once

#include <QString>
#include <optional>

// Protects a short secret, such as a stored password, for the person who is logged on to this machine: nobody else can
// read it, not even with the file that holds it. The key lies in the person's own settings folder.
QString ProtectSecret(const QString &secret);
std::optional<QString> UnprotectSecret(const QString &text); // nothing when it was not protected here, or was changed
bool IsProtected(const QString &text);                       // by anybody, on any machine

// A password that is only compared is kept as a digest of 45 characters that can't be turned back.
QString PasswordDigest(const QString &password);
bool MatchesDigest(const QString &password, const QString &digest);
