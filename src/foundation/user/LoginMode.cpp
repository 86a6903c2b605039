#include "foundation/user/LoginMode.h"

#include "foundation/values/TextLib.h"

#include <QCryptographicHash>

TTrustedLogin Trusted;

TEnumLoginMode StringToLoginMode(const QString &text)
{
    static constexpr const char16_t *texts[] = {u"unknown", u"SQL", u"TRUSTED", u"MIXED", u"ENCRYPTED"};
    for (int mode = lmUnknown; mode <= lmEncrypted; ++mode)
        if (text.compare(texts[mode], Qt::CaseInsensitive) == 0)
            return TEnumLoginMode(mode);
    return lmUnknown;
}

QString ComputeMD5(const QString &text)
{
    const QByteArray latin1 = text.toLatin1();
    const QByteArray bytes = QString::fromLatin1(latin1) == text ? latin1 : text.toUtf8();
    return QString::fromLatin1(QCryptographicHash::hash(bytes, QCryptographicHash::Md5).toHex().toUpper());
}

QString EncryptPassword(const QString &password)
{
    return ComputeMD5(password);
}

void TTrustedLogin::SetActive(bool active)
{
    FActive = active;
    if (!active) {
        FServer.clear();
        FDatabase.clear();
        FRole.clear();
    }
}

void TTrustedLogin::ParseParameters(const QString &text)
{
    QString rest = text.mid(text.indexOf(u'=') + 1);
    FServer = GetToken(rest, QStringLiteral(":"));
    FDatabase = GetToken(rest, QStringLiteral(":"));
    FRole = rest.trimmed();
}

bool TTrustedLogin::ValidData() const
{
    return !FServer.isEmpty() && !FDatabase.isEmpty() && !FRole.isEmpty();
}

QString TTrustedLogin::DSN() const
{
    return FServer + QStringLiteral(" : ") + FDatabase + QStringLiteral(" : ") + FRole;
}
