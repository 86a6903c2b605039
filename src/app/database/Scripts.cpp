#include "app/database/Scripts.h"

#include "platform/Exception.h"

#include <QCryptographicHash>
#include <QDirIterator>
#include <QFile>
#include <QFileInfo>
#include <QHash>
#include <QRegularExpression>
#include <algorithm>
#include <functional>

QString Script::Name() const
{
    return QFileInfo(Path).completeBaseName();
}

QString Script::Digest() const
{
    return QString::fromLatin1(QCryptographicHash::hash(Text.toUtf8(), QCryptographicHash::Md5).toHex());
}

std::vector<Script> ReadScripts(const QString &root, const QString &folder)
{
    std::vector<Script> scripts;
    QDirIterator files(root + u'/' + folder, {"*.sql", "*.txt"}, QDir::Files, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        QFile file(files.next());
        if (!file.open(QIODevice::ReadOnly | QIODevice::Text))
            throw Exception(QString("%1 could not be read: %2").arg(file.fileName(), file.errorString()));
        scripts.push_back({file.fileName().mid(root.size() + 1), QString::fromUtf8(file.readAll())});
    }
    std::ranges::sort(scripts, {}, &Script::Path);

    QHash<QString, size_t> places;
    for (size_t place = 0; place < scripts.size(); ++place)
        places.insert(scripts[place].Name().toLower(), place);

    static const QRegularExpression references(R"(\bREFERENCES dbo\.(\w+))"), objects(R"(\bdbo\.(\w+))");
    static const QRegularExpression comments("--.*");
    const QRegularExpression &needs = folder == u"tables" ? references : objects;
    std::vector<Script> ordered;
    std::vector<bool> done(scripts.size());
    const std::function<void(size_t)> add = [&](size_t place) {
        if (done[place])
            return;
        done[place] = true;
        for (const QRegularExpressionMatch &match : needs.globalMatch(QString(scripts[place].Text).remove(comments)))
            if (const auto other = places.constFind(match.captured(1).toLower()); other != places.constEnd())
                add(*other);
        ordered.push_back(scripts[place]);
    };
    for (size_t place = 0; place < scripts.size(); ++place)
        add(place);
    return ordered;
}

std::vector<ColumnLine> Columns(const Script &table)
{
    static const QRegularExpression line(R"(^    (?!CONSTRAINT\b)(\w+) +(\S.*?),?(?: *--.*)?$)",
                                         QRegularExpression::MultilineOption);
    std::vector<ColumnLine> columns;
    for (const QRegularExpressionMatch &match : line.globalMatch(table.Text))
        columns.push_back({match.captured(1), match.captured(2)});
    return columns;
}
