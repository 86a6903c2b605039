#include "platform/system/Digest.h"

#include <QCryptographicHash>
#include <QFile>

QString Md5ForFile(const QString &name)
{
    QFile file(name);
    QCryptographicHash digest(QCryptographicHash::Md5);
    if (!file.open(QIODevice::ReadOnly) || !digest.addData(&file))
        digest.reset();
    return QString::fromLatin1(digest.result().toHex()).toUpper();
}
