#pragma once

#include <QString>

class QFileDialog;
class TIniFile;

// Where the program reads and writes its files. Every folder ends in "/".

QString GetReadWritePathUser();                                 // the user's own settings and files
QString WorkFile();                                             // WORK.ini there: what screens remember for the user
QString SectionOf(const QString &user, const QString &section); // of that file: colleagues may share a computer's login
QString OwnSection(TIniFile &file, const QString &section); // takes over what has no user: an older version has left it
QString GetReadOnlyPathApplication();                       // what is shipped with the program
QString PathDocuments();
QString PathProgramFiles();
void SetForcedPath(const QString &path); // the user's folder lies below this one instead
bool BrowseForPath(QString &path);       // the user picks a folder

// File dialogs begin in the folder that was used last: open dialogs remember one for each screen.
void PrepStandardSaveDlg(QFileDialog &dialog);
void PrepStandardOpenDlg(QFileDialog &dialog, const QString &screen);
void RememberFileOpenDlgFolder(const QFileDialog &dialog, const QString &screen);

QString MajorBuildNumberFromIni(); // of the shipped grid layouts
QString CustomLabelINIFileName();  // the texts that the agency has changed, as this workstation has them
