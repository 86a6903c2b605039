#pragma once
#include <QByteArray>
#include <QString>

// Text of a Windows code page. 0: a file of unknown origin, UTF-8 when it reads as such, else 1252.
QString DecodeCodePage(const QByteArray &bytes, int codePage);
int CodePageOfCharset(int charset); // of a font; 0 for the usual one
