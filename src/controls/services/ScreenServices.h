#pragma once

#include <QString>

class QLabel;
class QPlainTextEdit;
class QWidget;

// Small services that screens of all areas use.

// --- Questions ---
bool MessageDelete(const QString &dependents = {}); // true: delete; also names what goes with the record
bool MessageDeleteAlone();                          // of a record that nothing depends on
void MessageMSG(const QString &text);
bool MessageMSG2(const QString &question); // Yes or No; No is the default
bool MessageMSG3(const QString &question); // Yes is the default
bool DisplayLookupWarningForAllRows();
// "Display all rows?" when the agency wants to be asked, or always when forced. True: go on.
bool DisplayLookupWarningForAllRowsPrompt(bool condition, bool force = false);

// --- Requests to the main window, done after the current screen has closed ---
enum TFormDestroyCommandFlag {
    fdUnknown,
    fdUnLock, // the text is SQL for its second connection
    VELMORA_LABEL_FLAG,
    LOAD_EMPLOYEE_MASTER_FLAG,
    CHECK_AUTO_UPDATE_FLAG,
    LOADINFO_FLAG
};
inline constexpr unsigned FormDestroyMessage =
    0xA05A; // WParam: a new QString, the receiver's to delete; LParam: the flag
void FormDestroyCommandWithFlag(const QString &command, TFormDestroyCommandFlag flag);

// --- Documents ---
bool IsOpenElsewhere(const QString &path);      // a file, or any of a folder, in another program
bool IsWrittenElsewhere(const QString &folder); // in an office program, not only shown
void HTMLHelp();                                // the manual for what is on the screen

// --- Texts and pictures ---
void FillMemoWithInformation(const QString &command, QPlainTextEdit &memo); // every value of a query on a line
void FillMemoWithInformation(const QString &command, QLabel &label);
void LoadScaledImage(const QString &fileName, QLabel &image, const QWidget &panel); // as large as the panel allows
QString EmployeeNameFromID(const QString &employee, bool withMiddleName = false);
