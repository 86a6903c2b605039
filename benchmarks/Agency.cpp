#include "Agency.h"
#include "foundation/database/Database.h"

#include <QProcess>
#include <QTemporaryDir>

void ConnectToAgency(TJexDatabase &database)
{
    static const QTemporaryDir folder;
    static const QString server = [] {
        const QString build = QStringLiteral(KORVEL_BUILD_DIR),
                      text =
                          QStringLiteral("Driver=%1/lib/libkorvelsql.so;Server=%2;UID=sa;PWD=Try-0ut;Database=korvel;")
                              .arg(build, folder.path());
        QProcess::execute(
            build + QStringLiteral("/bin/korvel-database"),
            {text, QStringLiteral("--sample"), QStringLiteral("--passwords"), folder.filePath("passwords")});
        return text;
    }();
    database.DriverConnect(server);
}
