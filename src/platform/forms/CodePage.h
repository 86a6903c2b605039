#pragma once
#include <QByteArray>
#include <QString>

// Text of a Windows code page. 0: a file of unknown origin, in what its first bytes say, in UTF-8 when it reads as
// such, else in 1252.
QString DecodeCodePage(const QByteArray &bytes, int codePage);
QString ReadTextFile(const QString &name); // whatever program wrote it; lines end with \n. Raises Exception
int CodePageOfCharset(int charset);        // of a font; 0 for the usual one

// What is printed as one sign ("fi") becomes letters, and blanks without width go: nobody types them in a search.
QString AsTyped(QString text);
