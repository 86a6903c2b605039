#include "platform/system/IniFile.h"

#include "platform/forms/CodePage.h"

#include <QDateTime>
#include <QDir>
#include <QFileInfo>
#include <QLockFile>
#include <QSaveFile>

namespace
{
// A value that begins or ends with a blank or a quote stands in quotes.
QString Unquoted(const QString &value)
{
    const bool isQuoted = value.size() >= 2 && (value[0] == u'"' || value[0] == u'\'') && value.back() == value[0];
    return isQuoted ? value.mid(1, value.size() - 2) : value;
}

QString Quoted(const QString &value)
{
    return value != value.trimmed() || value != Unquoted(value) ? u'"' + value + u'"' : value;
}

QString OneLine(QString text)
{
    return text.replace(QLatin1String("\r\n"), QLatin1String(" ")).replace(u'\r', u' ').replace(u'\n', u' ');
}

} // namespace

void TIniFile::Section::Reindex()
{
    index.clear();
    for (qsizetype i = 0; i < lines.size(); ++i)
        if (!lines[i].name.isEmpty() && !index.contains(lines[i].name.toLower()))
            index.insert(lines[i].name.toLower(), i);
}

TIniFile::TIniFile(const QString &fileName) : FFileName(fileName)
{
    Load();
}

TIniFile::~TIniFile()
{
    if (!Save())
        qWarning("%s could not be saved.", qUtf8Printable(FFileName));
}

// The layouts of all grids stand in one file, which every grid opens: an unchanged file is parsed once.
void TIniFile::Load()
{
    struct Parsed {
        QDateTime modified;
        qint64 size = -1;
        QList<Section> sections;
        QHash<QString, qsizetype> index;
    };
    static thread_local QHash<QString, Parsed> known;
    const QFileInfo file(FFileName);
    const QDateTime modified = file.lastModified();
    // A fresh file may change once more within the precision of its time.
    if (!modified.isValid() || modified.msecsTo(QDateTime::currentDateTime()) < 2000)
        return Parse();
    Parsed &parsed = known[FFileName];
    if (parsed.modified != modified || parsed.size != file.size()) {
        Parse();
        parsed = {modified, file.size(), FSections, FSectionIndex};
    }
    FSections = parsed.sections;
    FSectionIndex = parsed.index;
}

void TIniFile::Parse()
{
    FSections = {Section()};
    QFile file(FFileName);
    if (!FFileName.isEmpty() && file.open(QIODevice::ReadOnly)) {
        const QString text = DecodeCodePage(file.readAll(), 0);
        for (QStringView line : QStringTokenizer(text, u'\n')) {
            line = line.trimmed();
            if (line.startsWith(u'[')) {
                const qsizetype end = line.indexOf(u']');
                FSections.append(Section());
                FSections.back().name = line.mid(1, end < 0 ? -1 : end - 1).trimmed().toString();
                continue;
            }
            const qsizetype equals = line.startsWith(u';') ? -1 : line.indexOf(u'=');
            FSections.back().lines.append(
                {line.toString(), line.left(std::max<qsizetype>(equals, 0)).trimmed().toString(),
                 equals < 0 ? QString() : Unquoted(line.mid(equals + 1).trimmed().toString())});
        }
        while (!FSections.back().lines.isEmpty() && FSections.back().lines.back().text.isEmpty())
            FSections.back().lines.removeLast();
    }
    FSectionIndex.clear();
    for (qsizetype i = FSections.size() - 1; i >= 0; --i) { // of sections of one name the first one counts
        FSections[i].Reindex();
        if (i > 0)
            FSectionIndex.insert(FSections[i].name.toLower(), i);
    }
}

const TIniFile::Section *TIniFile::Find(const QString &section) const
{
    const auto found = FSectionIndex.find(section.trimmed().toLower());
    return found == FSectionIndex.end() ? nullptr : &FSections[*found];
}

const TIniFile::Line *TIniFile::Find(const QString &section, const QString &name) const
{
    const Section *place = Find(section);
    if (!place)
        return nullptr;
    const auto found = place->index.find(name.trimmed().toLower());
    return found == place->index.end() ? nullptr : &place->lines[*found];
}

QString TIniFile::ReadString(const QString &section, const QString &name, const QString &byDefault) const
{
    const Line *line = Find(section, name);
    return line ? line->value : byDefault;
}

int TIniFile::ReadInteger(const QString &section, const QString &name, int byDefault) const
{
    bool isNumber = false;
    const int value = ReadString(section, name).toInt(&isNumber);
    return isNumber ? value : byDefault;
}

bool TIniFile::ReadBool(const QString &section, const QString &name, bool byDefault) const
{
    return ReadInteger(section, name, byDefault) != 0;
}

bool TIniFile::SectionExists(const QString &section) const
{
    return Find(section) != nullptr;
}

bool TIniFile::ValueExists(const QString &section, const QString &name) const
{
    return Find(section, name) != nullptr;
}

QStringList TIniFile::ReadSections() const
{
    QStringList names;
    for (const Section &section : FSections)
        if (&section != &FSections.front())
            names.append(section.name);
    return names;
}

QStringList TIniFile::ReadSection(const QString &section) const
{
    QStringList names;
    if (const Section *place = Find(section))
        for (const Line &line : place->lines)
            if (!line.name.isEmpty())
                names.append(line.name);
    return names;
}

QStringList TIniFile::ReadSectionValues(const QString &section) const
{
    QStringList values;
    if (const Section *place = Find(section))
        for (const Line &line : place->lines)
            if (!line.name.isEmpty())
                values.append(line.name + u'=' + line.value);
    return values;
}

void TIniFile::WriteString(const QString &section, const QString &name, const QString &value)
{
    const Line *line = Find(section, name);
    if (!line || line->value != value)
        Do({Change::Write, OneLine(section).trimmed(), OneLine(name).trimmed(), OneLine(value)});
}

void TIniFile::WriteInteger(const QString &section, const QString &name, int value)
{
    WriteString(section, name, QString::number(value));
}

void TIniFile::WriteBool(const QString &section, const QString &name, bool value)
{
    WriteInteger(section, name, value);
}

void TIniFile::DeleteKey(const QString &section, const QString &name)
{
    if (ValueExists(section, name))
        Do({Change::Delete, section, name, {}});
}

void TIniFile::EraseSection(const QString &section)
{
    if (SectionExists(section))
        Do({Change::Erase, section, {}, {}});
}

void TIniFile::Do(const Change &change)
{
    Apply(change);
    FChanges.append(change);
}

void TIniFile::Apply(const Change &change)
{
    qsizetype place = FSectionIndex.value(change.section.toLower(), -1);
    if (change.kind == Change::Erase) {
        if (place < 0)
            return;
        FSections.removeAt(place);
        FSectionIndex.clear();
        for (qsizetype i = FSections.size() - 1; i > 0; --i)
            FSectionIndex.insert(FSections[i].name.toLower(), i);
        return;
    }
    if (place < 0) {
        if (change.kind == Change::Delete)
            return;
        place = FSections.size();
        FSectionIndex.insert(change.section.toLower(), place);
        FSections.append(Section());
        FSections.back().name = change.section;
    }
    Section &section = FSections[place];
    const qsizetype line = section.index.value(change.name.toLower(), -1);
    if (change.kind == Change::Delete) {
        if (line >= 0) {
            section.lines.removeAt(line);
            section.Reindex();
        }
        return;
    }
    const Line written{change.name + u'=' + Quoted(change.value), change.name, change.value};
    if (line >= 0) {
        section.lines[line] = written;
        return;
    }
    qsizetype end = section.lines.size(); // in front of the blank lines that part it from the next section
    while (end > 0 && section.lines[end - 1].text.isEmpty())
        --end;
    section.lines.insert(end, written);
    section.index.insert(change.name.toLower(), end);
}

bool TIniFile::Save()
{
    if (FChanges.isEmpty())
        return true;
    QDir().mkpath(QFileInfo(FFileName).absolutePath());
    QLockFile lock(FFileName + QStringLiteral(".lock"));
    if (!lock.tryLock(5000))
        return false;
    Load(); // others may have written since
    for (const Change &change : FChanges)
        Apply(change);
    if (!Store())
        return false;
    FChanges.clear();
    return true;
}

bool TIniFile::Store() const
{
    QString text;
    for (const Section &section : FSections) {
        if (&section != &FSections.front())
            text += u'[' + section.name + QStringLiteral("]\r\n");
        for (const Line &line : section.lines)
            text += line.text + QStringLiteral("\r\n");
    }
    QSaveFile file(FFileName);
    return file.open(QIODevice::WriteOnly) && file.write(text.toUtf8()) >= 0 && file.commit();
}

QString GetIniFileValue(const QString &file, const QString &section, const QString &name, const QString &byDefault)
{
    QString plain = section;
    return TIniFile(file).ReadString(plain.remove(u'[').remove(u']'), name, byDefault);
}

void SetIniFileValue(const QString &file, const QString &section, const QString &name, const QString &value)
{
    QString plain = section;
    TIniFile(file).WriteString(plain.remove(u'[').remove(u']'), name, value);
}
