#pragma once

#include <QByteArray>
#include <QFile>
#include <QTemporaryDir>

// A shell script that is started in place of a program, as long as this lives.
class StandIn
{
public:
    StandIn(std::initializer_list<const char *> names, const QByteArray &script)
    {
        for (const char *name : names) {
            QFile program(Folder.filePath(name));
            if (program.open(QFile::WriteOnly))
                program.write("#!/bin/sh\n" + script);
            program.setPermissions(QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
        }
        qputenv("PATH", Folder.path().toUtf8() + ':' + FPath);
    }
    ~StandIn() { qputenv("PATH", FPath); }
    StandIn(const StandIn &) = delete;
    StandIn &operator=(const StandIn &) = delete;

    const QTemporaryDir Folder;

private:
    const QByteArray FPath = qgetenv("PATH");
};
