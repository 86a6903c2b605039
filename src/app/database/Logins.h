#pragma once

#include <QString>

class TJexDatabase;

// First passwords that the tool has made up, one line a login: name, tab, password. Only the owner can read the file.
class PasswordFile
{
public:
    explicit PasswordFile(const QString &path) : FPath(path) {}
    const QString &Path() const { return FPath; }
    QString Find(const QString &login) const; // empty when the file doesn't know it
    void Add(const QString &login, const QString &password) const;
    qint64 Length() const;
    void CutTo(qint64 length) const; // what was added since is forgotten

private:
    QString FPath;
};

// Gives every active user without one a login, a user of this database in the role KORVEL_USER and a first password.
// The answer is how many new passwords were made. Those for one login are changed by their owners at once.
int MakeLogins(TJexDatabase &database, const PasswordFile &passwords, bool forOneLogin);
