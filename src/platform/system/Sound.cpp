#include "platform/system/Sound.h"

#include <QFile>
#include <QProcess>
#include <QStandardPaths>

bool PlaySoundFile(const QString &fileName)
{
    if (!QFile::exists(fileName))
        return false;
    for (const char *player : {"pw-play", "paplay", "aplay"})
        if (const QString program = QStandardPaths::findExecutable(player); !program.isEmpty())
            return QProcess::startDetached(program, {fileName});
    return false;
}
