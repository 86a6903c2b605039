#pragma once

#include <QString>

// The MD5 digest of a whole file: 32 digits in upper case; that of nothing when the file can't be read.
QString Md5ForFile(const QString &file);
