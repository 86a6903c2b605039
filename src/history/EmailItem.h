#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "controls/layout/JexGroupBox.h"
#include "foundation/Context.h"
#include "foundation/values/DateTime.h"
#include "platform/net/Mail.h"
#include "screens/bases/BaseOKCancelForm.h"

struct TRecipient {
    TJexContext Context;
    QString Key, Address;
    bool operator==(const TRecipient &) const = default;
};

// Writes one e-mail or text message to one or many people. Each gets an own copy, filled from his own record; what was
// sent is kept in the history.
class TfrmEmailItem : public TBaseOKCancelForm
{
public:
    // With an order the history entries belong to it too. Recipients without an address are left out, and it says so.
    TfrmEmailItem(bool byMail, const std::vector<TRecipient> &recipients, const QString &orderId);

    void Design() override;
    void FormShow() override;
    void SetAttachment(const QString &file, bool isResume);

    TJexxEdit *notesubject = Own<TJexxEdit>("notesubject");
    TJexxMemo *noteBody = Own<TJexxMemo>("noteBody");
    TJexCheckbox *cbAddToHistory = Own<TJexCheckbox>("cbAddToHistory"), *cbIsResume = Own<TJexCheckbox>("cbIsResume"),
                 *pdckSatisfiesAutoPlanning = Own<TJexCheckbox>("pdckSatisfiesAutoPlanning"),
                 *pdckIsContactCallReport = Own<TJexCheckbox>("pdckIsContactCallReport");
    TJexCombo *pdcbEvent = Own<TJexCombo>("pdcbEvent"), *jexcmbEmailTemplate = Own<TJexCombo>("jexcmbEmailTemplate"),
              *pdcbClassification = Own<TJexCombo>("pdcbClassification");
    TJexGroupBox *gbContactCategorization = Own<TJexGroupBox>("gbContactCategorization");
    TJexButton *btnAttach = Own<TJexButton>("btnAttach");
    QLabel *lblLength = Own<QLabel>("lblLength"), *lblAttachment = Own<QLabel>("lblAttachment"),
           *LabelMissingEmailAddress = Own<QLabel>("LabelMissingEmailAddress");

protected:
    bool MayBeSaved() override;
    bool Finish() override; // sends

private:
    struct TCopy {
        TRecipient To;
        TMail Mail;
    };
    void ShowRecipients();
    void ShowLength();
    void TemplateChosen();
    void HistoryChanged();
    void SalesCallChanged();
    void ChooseAttachment();
    bool ToContacts() const;

    std::vector<TCopy> Copies(QStringList &missing, QStringList &tooLong) const;
    QStringList Send(const std::vector<TCopy> &copies); // why each was refused
    void Sent(const TCopy &copy);
    void KeepInHistory(const TCopy &copy);

    const bool FByMail;
    std::vector<TRecipient> FRecipients;
    const QString FOrderID;
    QString FAttachment;
    QString FEntryWithFile; // of the same messages; the others copy its file
    int FMaxLength = 4096;
    const DateTime FOpened = DateTime::Now();
};
