#pragma once

#include <QByteArray>
#include <QString>
#include <vector>

// One file of the folder "database".
struct Script {
    QString Path; // below that folder: "tables/History.sql"
    QString Text;

    QString Name() const; // "History"
    QString Digest() const;
    bool IsData() const { return Path.endsWith(u".txt"); }
};

// The scripts of a folder and the folders below it, each behind those that it needs: a table behind those that its keys
// refer to, a view behind the views and functions that it reads. Otherwise by name.
std::vector<Script> ReadScripts(const QString &root, const QString &folder);

// A column as a table's script writes it.
struct ColumnLine {
    QString Name;
    QString Definition; // "nvarchar(50) NOT NULL DEFAULT ''"
};
std::vector<ColumnLine> Columns(const Script &table);
