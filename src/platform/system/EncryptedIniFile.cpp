#include "platform/system/EncryptedIniFile.h"

#include "platform/Exception.h"
#include "platform/forms/CodePage.h"
#include "platform/system/SaveFile.h"

#include <QFile>
#include <array>

namespace
{
// Every program that writes such files has the same mask.
constexpr std::array<char, 256> MakeMask()
{
    std::array<char, 256> mask{};
    unsigned state = 0x2F6E2B1;
    for (char &byte : mask) {
        state = state * 1103515245u + 12345u;
        byte = char(state >> 16);
    }
    return mask;
}

QByteArray Scramble(QByteArray bytes)
{
    static constexpr std::array<char, 256> mask = MakeMask();
    for (qsizetype i = 0; i < bytes.size(); ++i)
        bytes[i] = char(bytes[i] ^ mask[size_t(i) % mask.size()]);
    return bytes;
}

QString OneLine(QString text)
{
    return text.replace(u'\r', u' ').replace(u'\n', u' ');
}

} // namespace

TEncryptedIniFile::TEncryptedIniFile(const QString &fileName, const QString &) : FFileName(fileName)
{
    ReadEncryptedFile();
}

void TEncryptedIniFile::ReadEncryptedFile()
{
    QFile file(FFileName);
    if (!file.exists() || file.size() == 0)
        return;
    if (!file.open(QIODevice::ReadOnly))
        throw Exception(QStringLiteral("%1 could not be read: %2").arg(FFileName, file.errorString()));
    FSections.clear();
    QString section;
    for (const QString &line : DecodeCodePage(Scramble(file.readAll()), 0).split(u'\r', Qt::SkipEmptyParts)) {
        if (line.startsWith(u'[')) {
            section = line.mid(1, line.indexOf(u']') - 1);
            Require(section);
        } else {
            const qsizetype equals = line.indexOf(u'=');
            WriteString(section, line.left(std::max<qsizetype>(equals, 0)), line.mid(equals + 1));
        }
    }
}

const TEncryptedIniFile::Section *TEncryptedIniFile::Find(const QString &section) const
{
    for (const Section &place : FSections)
        if (place.name.compare(section, Qt::CaseInsensitive) == 0)
            return &place;
    return nullptr;
}

TEncryptedIniFile::Section &TEncryptedIniFile::Require(const QString &section)
{
    const QString name = OneLine(section); // a damaged file may have more
    if (!Find(name))
        FSections.push_back({name, {}});
    return const_cast<Section &>(*Find(name));
}

QString TEncryptedIniFile::ReadString(const QString &section, const QString &name, const QString &byDefault)
{
    const QString start = name + u'=';
    for (const QString &line : Require(section).lines)
        if (line.startsWith(start))
            return line.mid(start.size());
    return byDefault;
}

void TEncryptedIniFile::WriteString(const QString &section, const QString &name, const QString &value)
{
    const QString start = OneLine(name) + u'=';
    QStringList &lines = Require(section).lines;
    for (QString &line : lines)
        if (line.startsWith(start)) {
            line = start + OneLine(value);
            return;
        }
    lines.append(start + OneLine(value));
}

QStringList TEncryptedIniFile::ReadSections() const
{
    QStringList names;
    for (const Section &section : FSections)
        names.append(section.name);
    return names;
}

QStringList TEncryptedIniFile::ReadSection(const QString &section) const
{
    QStringList names;
    for (const QString &line : ReadSectionValues(section))
        names.append(line.section(u'=', 0, 0));
    return names;
}

QStringList TEncryptedIniFile::ReadSectionValues(const QString &section) const
{
    const Section *place = Find(section);
    return place ? place->lines : QStringList();
}

void TEncryptedIniFile::Flush() const
{
    QString text;
    for (const Section &section : FSections) {
        text += u'[' + section.name + QStringLiteral("]\r");
        for (const QString &line : section.lines)
            text += line + u'\r';
    }
    SaveFile(FFileName, Scramble(text.toUtf8()));
}

void TEncryptedIniFile::ExportFile(const QString &fileName)
{
    ReadEncryptedFile();
    QString text;
    for (const Section &section : FSections)
        text += u'[' + section.name + QStringLiteral("]\n") + section.lines.join(u'\n') +
                (section.lines.isEmpty() ? QString() : QStringLiteral("\n"));
    SaveFile(fileName, text.toUtf8());
}
