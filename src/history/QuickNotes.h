#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxMemo.h"
#include "foundation/Context.h"
#include "screens/bases/BaseOKCancelForm.h"

#include <QPlainTextEdit>
#include <QRadioButton>

// "History Quick Notes": an event and a comment against one record, above what has happened with it lately.
class TfrmHistoryAddQuickNote : public TBaseOKCancelForm
{
public:
    TfrmHistoryAddQuickNote();
    void Open(TJexContext context, const QString &key);
    bool Shows(TJexContext context, const QString &key) const { return FContext == context && FContextID == key; }

    void Design() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexCombo *pdcbEvent = Own<TJexCombo>("pdcbEvent");
    TJexxMemo *pdmComment = Own<TJexxMemo>("pdmComment");
    TJexButton *btnClear = Own<TJexButton>("btnClear");
    QPlainTextEdit *memHistory = Own<QPlainTextEdit>("memHistory");
    QRadioButton *rbLast50 = Own<QRadioButton>("rbLast50"), *rbLast100 = Own<QRadioButton>("rbLast100"),
                 *rbAll = Own<QRadioButton>("rbAll");

protected:
    bool MayBeSaved() override;
    bool Save() override;

private:
    void ShowHistory();
    void EnableSave();
    TJexContext FContext = ctLink;
    QString FContextID, FFilterList; // "/RS/FU/"; empty: all events are listed
};
