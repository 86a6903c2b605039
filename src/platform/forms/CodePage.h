#pragma once
#include <QByteArray>
#include <QString>

// Text of a Windows code page. 0: a file of unknown origin, in what its first bytes say, in UTF-8 when it reads as
// such, else in 1252.
QString DecodeCodePage(const QByteArray &bytes, int codePage);
QString ReadTextFile(const QString &name); // whatever program wrote it; lines end with \n. Raises Exception
int CodePageOfCharset(int charset);        // of a font; 0 for the usual one
QString
AsTyped(QString text); // "fi" as one sign, as it is printed, and blanks without width: nobody types them in a search
