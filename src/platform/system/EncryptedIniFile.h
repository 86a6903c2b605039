#pragma once

#include <QStringList>
#include <vector>

// A small settings file that no editor shows: sections of "name=value" lines, scrambled by a fixed mask. The
// online-application system writes such files too. The mask hides, it does not protect: secrets go through Secret.h
// first.
class TEncryptedIniFile
{
public:
    explicit TEncryptedIniFile(const QString &fileName,
                               const QString &keyText = {}); // the mask is the same for all keys

    // Sections are found in any letter case, names as they are written. A section that is asked for exists from then
    // on.
    QString ReadString(const QString &section, const QString &name, const QString &byDefault = {});
    void WriteString(const QString &section, const QString &name, const QString &value);
    QStringList ReadSections() const;
    QStringList ReadSection(const QString &section) const;       // the names
    QStringList ReadSectionValues(const QString &section) const; // the lines

    void Flush() const;                       // writes the file; raises Exception when that fails
    void ExportFile(const QString &fileName); // reads the file again and writes it in plain text

private:
    struct Section {
        QString name;
        QStringList lines;
    };
    void ReadEncryptedFile();
    const Section *Find(const QString &section) const;
    Section &Require(const QString &section);

    QString FFileName;
    std::vector<Section> FSections;
};
