#include "platform/forms/Picture.h"

#include <QImageReader>

QImage ReadPicture(QIODevice &source)
{
    QImageReader reader(&source);
    reader.setAutoTransform(true);
    constexpr int longest = 4096; // telephones make photos that are too large to be read whole
    constexpr qint64 most = 30'000'000;
    if (const QSize size = reader.size(); qint64(size.width()) * size.height() > most)
        reader.setScaledSize(size.scaled(longest, longest, Qt::KeepAspectRatio));
    return reader.read();
}
