#pragma once

#include <QString>
#include <functional>

class QWidget;

// Asks for the name of a file to write; empty when the user gives up. The kind is a filter: "Text files (*.txt)".
QString AskExportFile(QWidget *parent, const QString &title, const QString &kind, const QString &proposed = {});
// Asks for a file to read.
QString AskImportFile(QWidget *parent, const QString &title, const QString &kind);
// Tests answer here.
extern std::function<QString(const QString &title, const QString &proposed)> ExportFileHook;
