#include "platform/system/IniFile.h"

#include <QFile>
#include <QTemporaryDir>

namespace
{
class IniFile : public testing::Test
{
protected:
    void Write(const QByteArray &text)
    {
        QFile file(name);
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(text);
    }
    QByteArray Read()
    {
        QFile file(name);
        return file.open(QIODevice::ReadOnly) ? file.readAll() : "missing";
    }

    QTemporaryDir folder;
    const QString name = folder.filePath("WORK.ini");
};

} // namespace

TEST_F(IniFile, ReadsWhatOthersWrote)
{
    Write("; by hand\r\nstray=1\r\n[FileOpen]\r\nEM05 = C:\\My Files\\ \r\nem05=second\r\n\r\n[Zwei]\nQuoted=\" a \"\n"
          "Name=Jos\xE9\n;Off=1\nNoValue\nEquation=a=b");
    const TIniFile file(name);
    EXPECT_EQ(file.ReadString("fileopen", "Em05"), "C:\\My Files\\");
    EXPECT_EQ(file.ReadString("Zwei", "Quoted"), " a ");
    EXPECT_EQ(file.ReadString("Zwei", "Name"), QString::fromUtf8("José"));
    EXPECT_EQ(file.ReadString("Zwei", "Equation"), "a=b");
    EXPECT_EQ(file.ReadString("Zwei", "Off", "none"), "none");
    EXPECT_EQ(file.ReadSection("Zwei"), QStringList({"Quoted", "Name", "Equation"}));
    EXPECT_EQ(file.ReadSections(), QStringList({"FileOpen", "Zwei"}));
    EXPECT_EQ(TIniFile(folder.filePath("none.ini")).ReadInteger("A", "b", 7), 7);
}

TEST_F(IniFile, KeepsWhatItDoesNotChange)
{
    Write("; by hand\r\n[One]\r\na=1\r\n\r\n[Two]\r\nb=2\r\n");
    {
        TIniFile file(name);
        file.WriteString("one", "A", "first\r\n[Two]");
        file.WriteString("One", "c", " blank ");
        file.WriteInteger("Three", "d", 4);
        file.DeleteKey("Two", "b");
    }
    EXPECT_EQ(Read(), "; by hand\r\n[One]\r\nA=first [Two]\r\nc=\" blank \"\r\n\r\n[Two]\r\n[Three]\r\nd=4\r\n");
    {
        TIniFile file(name);
        EXPECT_EQ(file.ReadString("One", "c"), " blank ");
        file.EraseSection("One");
        EXPECT_EQ(file.ReadInteger("Three", "d"), 4);
    }
    EXPECT_EQ(Read(), "; by hand\r\n[Two]\r\n[Three]\r\nd=4\r\n");
}

TEST_F(IniFile, MergesWithOtherWriters)
{
    TIniFile mine(name);
    TIniFile theirs(name);
    mine.WriteString("A", "mine", "1");
    theirs.WriteString("A", "theirs", "2");
    EXPECT_TRUE(mine.Save());
    EXPECT_TRUE(theirs.Save());
    EXPECT_EQ(Read(), "[A]\r\nmine=1\r\ntheirs=2\r\n");
    const QString inNewFolder = folder.filePath("new/WORK.ini");
    SetIniFileValue(inNewFolder, "[A]", "b", "1");
    EXPECT_EQ(GetIniFileValue(inNewFolder, "A", "b"), "1");
}
