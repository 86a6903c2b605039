#pragma once

#include <QString>

class QFileDialog;

// The folders of this machine and of the program. Every folder ends in "/"; one that the system does not have is empty.
class TSysInfoFiles
{
public:
    static QString PathApplicationEXE(); // where the program lies, with what is shipped beside it
    static QString PathTemporary();
    static QString PathDocuments();
    static QString PathDesktop();
    static QString PathProgramFiles();
    static QString PathAppDataLocal();

    // The user's own folder of the program, below a forced folder when there is one: settings, logs, local copies.
    static QString GetPathKorvelWriteable();
    static void SetForcedPath(const QString &folder);
    // Where dialogs begin that save a file: as the workstation is set up, else in the user's documents.
    static QString PathToSave();

    static QString PathFixup(const QString &path); // with a "/" at its end, unless it is empty
    static bool BrowseForPath(QString &path);      // the user picks a folder
    // The file that the user names in a dialog to save it, with the dialog's ending. Empty: none.
    static QString AskFileToSave(QFileDialog &dialog);
    // For a name that was typed or proposed: there is no such file yet, or the user has it replaced.
    static bool MayReplace(const QString &file);

    // Versions that compare as texts: "9.00.1399" is 00009.00000.01399.00000. Raises std::out_of_range for a fifth
    // part.
    static QString VersionNormalize(const QString &version);
    static QString FileVersion(const QString &file); // of this program's own file; others tell none: zeros
};
