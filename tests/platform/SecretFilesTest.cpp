#include "platform/system/EncryptedIniFile.h"
#include "platform/system/SaveFile.h"
#include "platform/system/Secret.h"

#include <QFile>
#include <QTemporaryDir>

TEST(EncryptedIniFile, KeepsWhatWasWritten)
{
    QTemporaryDir folder;
    const QString name = folder.filePath("login.dat");
    const QString longValue(700, 'x');
    {
        TEncryptedIniFile file(name, "ann");
        file.WriteString("Master", "User", "ann");
        file.WriteString("Master", "Password", "a=b\rc");
        file.WriteString("Master", "Long", longValue);
        file.WriteString("master", "User", "bob"); // in its place
        EXPECT_EQ(file.ReadString("Skills", "none", "default"), "default");
        file.Flush();
    }
    TEncryptedIniFile file(name, "another key");
    EXPECT_EQ(file.ReadSectionValues("Master"), QStringList({"User=bob", "Password=a=b c", "Long=" + longValue}));
    EXPECT_EQ(file.ReadSection("Master"), QStringList({"User", "Password", "Long"}));
    EXPECT_EQ(file.ReadString("Master", "user", "exact"), "exact");
    EXPECT_EQ(file.ReadSections(), QStringList({"Master", "Skills"}));

    QFile stored(name);
    ASSERT_TRUE(stored.open(QIODevice::ReadOnly));
    const QByteArray bytes = stored.readAll();
    EXPECT_EQ(bytes.size(), qsizetype(strlen("[Master]\rUser=bob\rPassword=a=b c\rLong=\r[Skills]\r")) + 700);
    EXPECT_FALSE(bytes.contains("bob"));
    QByteArray damaged = bytes;
    damaged[2] = char(damaged[2] ^ 'a' ^ '\n'); // a line ends within the name of a section
    SaveFile(folder.filePath("damaged.dat"), damaged);
    EXPECT_EQ(TEncryptedIniFile(folder.filePath("damaged.dat"), {}).ReadSections(), QStringList({"M ster", "Skills"}));

    file.ExportFile(folder.filePath("plain.txt"));
    QFile plain(folder.filePath("plain.txt"));
    ASSERT_TRUE(plain.open(QIODevice::ReadOnly));
    EXPECT_TRUE(plain.readAll().startsWith("[Master]\nUser=bob\n"));
}

TEST(Secret, IsReadOnlyByItsOwner)
{
    QTemporaryDir mine, theirs;
    qputenv("XDG_CONFIG_HOME", mine.path().toLocal8Bit());
    const QString kept = ProtectSecret("pässword");
    EXPECT_NE(kept, ProtectSecret("pässword"));
    EXPECT_EQ(UnprotectSecret(kept), "pässword");

    QString changed = kept;
    changed[10] = changed[10] == 'A' ? 'B' : 'A';
    EXPECT_FALSE(UnprotectSecret(changed));
    EXPECT_FALSE(UnprotectSecret("pässword"));
    EXPECT_EQ(QFile::permissions(mine.filePath("Korvel/secret.key")) & (QFile::ReadGroup | QFile::ReadOther),
              QFile::Permissions());

    qputenv("XDG_CONFIG_HOME", theirs.path().toLocal8Bit());
    EXPECT_FALSE(UnprotectSecret(kept));
}
