#pragma once

#include "controls/fields/JexCheckbox.h"
#include "platform/forms/RichEdit.h"

#include <QPixmap>
#include <QPlainTextEdit>

class QLabel;
class TForm;
class TTabSheet;

// The biography page of an employee: a picture, a summary of the record by subjects, and a text about the person. With
// both publish boxes the agency says what its web portal may show.
class TBiographyPage
{
public:
    TBiographyPage(TForm &screen, TTabSheet *page);

    void Load(const QString &employeeId); // empty for a new employee
    void Save(const QString &employeeId); // within the record's transaction; raises when it fails
    bool Changed() const;
    void ClearChange(); // once the transaction is committed
    bool IsPresent() const;
    QString Rtf() const;              // as it is on the page
    void Replace(const QString &rtf); // by a text made elsewhere
    void AllowChanges(bool allowed) { FMayChange = allowed; }
    bool HasPicture() const { return !FPicture.isEmpty(); }
    void ShowQuickView(const QString &subject);

    std::function<QString()> EmployeeName; // for titles

private:
    void Design(TTabSheet *page);
    void MakeMenus();
    void Edit();
    void CheckSpelling();
    void LoadPicture();
    void SavePicture();
    void ClearPicture();
    void ShowPicture(const QByteArray &picture, const QString &name);
    void EnablePublishing();

    TForm &FScreen;
    QString FEmployeeID;
    QLabel *FImage, *FPictureName;
    TJexCheckbox *FPublishPicture, *FPublishBio;
    QPlainTextEdit *FQuickView;
    TRichEdit *FText;
    QByteArray FPicture; // as it is stored
    bool FTextChanged = false, FPictureChanged = false, FMayChange = true;
};
