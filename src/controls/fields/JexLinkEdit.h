#pragma once

#include "controls/fields/JexLineField.h"

#include <QStringList>

struct TMail;

enum TEditType { edNavigate, edMail, edICQ };

// The field for a web or e-mail address. Its jump button opens the page, or a new message to the address.
class TJexLinkEdit : public TJexLineField
{
public:
    explicit TJexLinkEdit(QWidget *parent = nullptr);

    TEditType GetEditType() const { return FType; }
    void SetEditLEditType(TEditType type);
    void SetMailAddress() { SetEditLEditType(edMail); }

    QString GetEditText() const;
    void SetEditText(const QString &text);
    void setLEditText(const QString &text); // as loaded value
    QString GetLEditText() const { return FOrigText; }

    bool ValidDataValue() const override; // of a mail address
    QString InvalidDataMessage() const override;

    // What a message begins with.
    QString FSubject, FBody, FReplyTo, FAttach1, FAttach2, FAttach3;
    bool A_SendMail = false; // sent at once instead of shown
    void Doit();             // what the jump button does
    void SendMailWithAttachments(const QStringList &attachments);
    void SendMailToLists(const QStringList &addresses, const QStringList &copies, const QStringList &attachments);

    bool CheckChange() const override;
    void ClearChange() override { setLEditText(GetEditText()); }
    void Clear() override { SetEditText({}); }
    void LoadValue(const QString &text) override { setLEditText(text.trimmed()); }
    QString RequiredText() const override { return GetEditText(); }

protected:
    QString RawValue() const override { return GetEditText(); }
    void Restore() override { SetEditText(FOrigText); }
    void Exit() override;

private:
    void ShowType();
    QString WholeAddress() const; // of a page
    TEditType FType = edNavigate;
    QString FOrigText;
};

// Puts a plain message into the agency's page, and the user's signature below.
void DressMail(TMail &mail);

// Set at login and by the workstation setup. "NONE" means none.
extern QString EmailHTMLTemplate, EmailSignature;
extern QString EmailBackground[2];
extern bool GLOBAL_URLS_DISABLED;
extern QString MessengerProfilePage; // what a messenger number is appended to
