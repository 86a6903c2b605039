#pragma once

#include <QByteArray>
#include <QString>

// Writes a file in one step: an older one stays until the new one is whole. Raises Exception with the reason when it
// cannot be written.
void SaveFile(const QString &fileName, const QByteArray &bytes);
