#pragma once

#include <QSet>
#include <QString>
#include <functional>

class QWidget;

// Asks for the name of a file to write; empty when the user gives up. The kind is a filter: "Text files (*.txt)".
QString AskExportFile(QWidget *parent, const QString &title, const QString &kind, const QString &proposed = {});
// Asks for a file to read.
QString AskImportFile(QWidget *parent, const QString &title, const QString &kind);
// Some of a file's lines were imported before, as the text says. True: the file is imported without those that are left
// in the set; false: nothing is.
bool AskAboutEarlier(QSet<int> &earlier, qsizetype allLines, const QString &text);
// Tests answer here.
extern std::function<QString(const QString &title, const QString &proposed)> ExportFileHook;
