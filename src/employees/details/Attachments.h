#pragma once

#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/DetailForm.h"

// Files that belong to a record: they are stored in the database and opened in their own programs.
enum TAttachmentType { atEmployeeCredentials, atEmailedInvoice, atEmailedInvoiceHist };

// The context is the record's key within its type; a credential's is "employee*code". With `addFirst` the list asks for
// a file at once when there is none.
void LoadAttachmentForm(TAttachmentType type, const QString &contextId, bool addFirst = false);
int CountAttachmentsOf(TAttachmentType type, const QString &contextId);

// The number of a record's files, a click on which opens their list. In the Options menu too.
void DesignAttachments(TDetailForm &form, Page &page, TAttachmentType type);

class TfrmAttachments : public TBaseOKCancelForm
{
public:
    TfrmAttachments();
    void Open(TAttachmentType type, const QString &contextId, bool addFirst);
    const QString &AttachedTo() const { return FAttachedTo; }

    void Design() override;
    void FormShow() override;
    void CalledAgain() override { RefreshGrid(); }

    TJexxEdit *pdeEmployeeID = Own<TJexxEdit>("pdeEmployeeID");
    QLabel *lblEmployeeName = Own<QLabel>("lblEmployeeName"), *lblCredential = Own<QLabel>("lblCredential");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");

private:
    void RefreshGrid();
    void Add();
    void View();
    void Delete();
    QString CurrentID() const { return viewGridSQL->CellText("Attachment ID"); }

    TMenuItem *FAdd, *FView, *FDelete;
    TAttachmentType FType = atEmployeeCredentials;
    QString FAttachedTo;
    bool FAddFirst = false;
};

// "New Attachment": a file and what it is called.
class TfrmAttachmentTitle : public TBaseOKCancelForm
{
public:
    TfrmAttachmentTitle();
    void Initialize(TAttachmentType type, const QString &contextId);
    void SetFile(const QString &path);

    void Design() override;

    TJexxEdit *pdeAttachmentTitle = Own<TJexxEdit>("pdeAttachmentTitle");
    TJexxEdit *pdeFileName = Own<TJexxEdit>("pdeFileName");

protected:
    bool MayBeSaved() override;
    bool Save() override;

private:
    void ChooseFile();
    TAttachmentType FType = atEmployeeCredentials;
    QString FAttachedTo, FPath;
};
