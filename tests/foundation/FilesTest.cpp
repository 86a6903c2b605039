#include "foundation/services/Files.h"

#include <QDir>
#include <QRegularExpression>
#include <QTemporaryDir>

namespace
{
void Touch(const QString &name)
{
    QFile file(name);
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write("first\r\nsecond");
}

} // namespace

TEST(Files, TakesNamesApart)
{
    EXPECT_EQ(JustFileName("C:\\Reports.old\\PROOF.v2.RPT"), "PROOF.v2");
    EXPECT_EQ(JustFileName("/etc.d/hosts"), "hosts");
    const std::tuple<const char *, const char *, const char *> cases[] = {
        {" /a/b.txt ", "RPT", "/a/b.RPT"}, {"/a.d/b", ".RPT", "/a.d/b.RPT"}, {"/a/b.txt", "", "/a/b"}};
    for (const auto &[path, extension, expected] : cases)
        EXPECT_EQ(ChangeExtension(path, extension), expected) << path;
    EXPECT_EQ(AppendToFileName("/a/b.txt", "-1"), "/a/b-1.txt");
    EXPECT_EQ(AppendToFileName("/a/b.txt", "-1.bak"), "/a/b-1.bak");
    EXPECT_EQ(AddBackSlash(" /a "), "/a/");
    EXPECT_EQ(AddBackSlash("C:\\a\\"), "C:\\a\\");
    EXPECT_EQ(AddBackSlash(""), "");
    EXPECT_EQ(RemoveBackSlash("/a/"), "/a");
}

TEST(Files, FindsAndDeletes)
{
    QTemporaryDir folder, other;
    Touch(other.filePath("precious"));
    const QString name = folder.filePath("b.RPT");
    EXPECT_EQ(NonExistingFileName(name), name);
    Touch(name);
    Touch(folder.filePath("a.RPT"));
    QDir(folder.path()).mkpath("0sub.RPT/deep");
    Touch(folder.filePath("0sub.RPT/deep/c"));
    QFile::link(other.path(), folder.filePath("link"));
    QFile::setPermissions(name, QFile::ReadOwner);

    EXPECT_EQ(FillListOfFiles(folder.filePath("*.RPT")), QStringList({folder.filePath("a.RPT"), name}));
    EXPECT_EQ(FileFirstLine(name), "first");
    EXPECT_EQ(GetFileSize(name), 13);
    EXPECT_EQ(GetFileSize(folder.path()), 0);
    const QString free = NonExistingFileName(name);
    EXPECT_TRUE(free.startsWith(folder.filePath("b-")) && free.endsWith(".RPT")) << free.toStdString();
    DelOldFiles(folder.path(), "*.RPT", 1);
    EXPECT_TRUE(FileExists(name));
}

TEST(Files, ShowsWhenAFileWasChanged)
{
    EXPECT_EQ(FileModifiedDate("/missing", true), "");
    const QString date = ApplicationDate(true);
    EXPECT_TRUE(QRegularExpression("^\\d\\d-\\d\\d-20\\d\\d \\d\\d:\\d\\d \\[ \\w+day \\]$").match(date).hasMatch())
        << date.toStdString();
    EXPECT_EQ(ReplaceApplicationDate("(c) 2019", "2019"), "(c) " + date.mid(6, 4));
}
