#include "platform/forms/CodePage.h"

#include <QDirIterator>
#include <QRegularExpression>
#include <gtest/gtest.h>

namespace
{
// Lower layers don't know higher ones, and areas know each other by their front doors.
TEST(Source, IncludesFollowTheMap)
{
    const QStringList layers{"platform", "foundation", "controls", "screens", "desktop"},
        areas{"employees", "customers",   "orders", "matching", "history", "backoffice",
              "payroll",   "receivables", "ledger", "reports",  "admin",   "integrations"};
    const auto height = [&](const QString &folder) {
        return areas.contains(folder) ? layers.size() : layers.indexOf(folder);
    };
    static const QRegularExpression include("^#include \"((\\w+)/[^\"]+)\"", QRegularExpression::MultilineOption);
    const QString source = KORVEL_SOURCE_DIR "/src/";
    QStringList wrong;
    for (const QString &folder : layers + areas) {
        QDirIterator files(source + folder, {"*.h", "*.cpp"}, QDir::Files, QDirIterator::Subdirectories);
        while (files.hasNext()) {
            const QString file = files.next();
            for (const auto &match : include.globalMatch(ReadTextFile(file))) {
                const QString name = match.captured(1), other = match.captured(2);
                const bool isDoor = name == other + '/' + other + ".h" || name == other + "/Hooks.h";
                if (other != folder && (height(other) > height(folder) || (areas.contains(other) && !isDoor)))
                    wrong << file.mid(source.size()) + " includes " + name;
            }
        }
    }
    EXPECT_EQ(wrong, QStringList());
}

TEST(Source, EverySettingHasADefault)
{
    const QString defaults = ReadTextFile(KORVEL_SOURCE_DIR "/database/data/Configuration.sql");
    static const QRegularExpression setting("TSetting \\w+\\{\\s*\"([^\"]+)\"");
    QStringList missing;
    int count = 0;
    for (const auto &match :
         setting.globalMatch(ReadTextFile(KORVEL_SOURCE_DIR "/src/foundation/database/Settings.h"))) {
        ++count;
        if (const QString name = match.captured(1).replace("\\\\", "\\"); !defaults.contains("('" + name + "',"))
            missing << name;
    }
    EXPECT_GT(count, 200);
    EXPECT_EQ(missing, QStringList());
}
} // namespace
