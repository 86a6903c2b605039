#pragma once

#include <QFile>
#include <gtest/gtest.h>

// What the database tool has given a user of the sample agency in a folder.
inline QString FirstPassword(const QString &folder, const QString &user)
{
    QFile file(folder + "/first-passwords.txt");
    EXPECT_TRUE(file.open(QFile::ReadOnly));
    for (const QString &line : QString::fromUtf8(file.readAll()).split('\n'))
        if (line.section('\t', 0, 0) == user)
            return line.section('\t', 1);
    return {};
}
