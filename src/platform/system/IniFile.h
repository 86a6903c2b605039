#pragma once

#include <QHash>
#include <QList>
#include <QStringList>

// A settings file: sections of names and values, names in any letter case. Comments and order are kept.
//
//     TIniFile("...WORK.ini").ReadString("Export", "DefaultSaveFolder", folder);
//
// The file is read when the object is made; a missing one reads as empty. Changes are written by Save(), or at the
// latest when the object goes: together, in one step, and on top of what others have written meanwhile.
class TIniFile
{
public:
    explicit TIniFile(const QString &fileName);
    TIniFile(const TIniFile &) = delete;
    TIniFile &operator=(const TIniFile &) = delete;
    ~TIniFile();

    const QString &FileName() const { return FFileName; }

    QString ReadString(const QString &section, const QString &name, const QString &byDefault = {}) const;
    int ReadInteger(const QString &section, const QString &name, int byDefault = 0) const;
    bool ReadBool(const QString &section, const QString &name, bool byDefault = false) const; // 0 is false

    bool SectionExists(const QString &section) const;
    bool ValueExists(const QString &section, const QString &name) const;
    QStringList ReadSections() const;
    QStringList ReadSection(const QString &section) const;       // the names
    QStringList ReadSectionValues(const QString &section) const; // "name=value"

    // A value cannot hold a line break: a blank takes its place.
    void WriteString(const QString &section, const QString &name, const QString &value);
    void WriteInteger(const QString &section, const QString &name, int value);
    void WriteBool(const QString &section, const QString &name, bool value); // "1" or "0"
    void DeleteKey(const QString &section, const QString &name);
    void EraseSection(const QString &section);

    [[nodiscard]] bool Save(); // false: the changes could not be written, and are kept

private:
    struct Line {
        QString text; // as it stands in the file
        QString name; // empty for comments and blank lines
        QString value;
    };
    struct Section {
        QString name; // empty for what stands before the first one
        QList<Line> lines;
        QHash<QString, qsizetype> index; // of the lower-case name
        void Reindex();
    };
    struct Change {
        enum Kind { Write, Delete, Erase } kind;
        QString section, name, value;
    };

    void Load();
    void Parse();
    void Do(const Change &change);
    void Apply(const Change &change);
    bool Store() const;
    const Section *Find(const QString &section) const;
    const Line *Find(const QString &section, const QString &name) const;

    QString FFileName;
    QList<Section> FSections;
    QHash<QString, qsizetype> FSectionIndex;
    QList<Change> FChanges;
};

// One value at a time; the section's name may stand in brackets.
QString GetIniFileValue(const QString &file, const QString &section, const QString &name,
                        const QString &byDefault = {});
void SetIniFileValue(const QString &file, const QString &section, const QString &name, const QString &value);
