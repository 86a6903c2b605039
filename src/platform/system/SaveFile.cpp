#include "platform/system/SaveFile.h"

#include "platform/Exception.h"

#include <QSaveFile>

void SaveFile(const QString &fileName, const QByteArray &bytes)
{
    QSaveFile file(fileName);
    if (!file.open(QIODevice::WriteOnly) || file.write(bytes) != bytes.size() || !file.commit())
        throw Exception(QStringLiteral("The file \"%1\" could not be saved: %2").arg(fileName, file.errorString()));
}
