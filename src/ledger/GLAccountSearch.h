#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/JexStatusBar.h"
#include "screens/bases/BForm.h"

#include <QListWidget>

// The accounts found. The wheel moves the selection; Delete takes a line off the list.
class TGLAccountResults : public QListWidget
{
public:
    using QListWidget::QListWidget;
    void Select(int row); // kept within the list
    std::function<void()> OnEnter;

protected:
    void focusInEvent(QFocusEvent *event) override;
    void wheelEvent(QWheelEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
};

// "General Ledger Account Search". The next one remembers what was searched for and chosen.
class TfrmGLAccountSearch : public TBForm
{
public:
    explicit TfrmGLAccountSearch(QWidget *parent = nullptr);
    const QString &SearchResult() const { return FSearchResult; } // after OK; empty: the default is to be taken

    void Design() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexCombo *cbSearchFor = Own<TJexCombo>("cbSearchFor");
    TJexButton *bSearch = Own<TJexButton>("bSearch");
    TJexRadioButton *rbDescription = Own<TJexRadioButton>("rbDescription");
    TJexRadioButton *rbNumber = Own<TJexRadioButton>("rbNumber");
    TJexRadioButton *rbCategory = Own<TJexRadioButton>("rbCategory");
    TGLAccountResults *lbResults = Own<TGLAccountResults>("lbResults");
    TJexCombo *cbFind = Own<TJexCombo>("cbFind");
    TJexButton *bNext = Own<TJexButton>("bNext");
    TJexCombo *cbRecentAccounts = Own<TJexCombo>("cbRecentAccounts");
    TJexButton *bOK = Own<TJexButton>("bOK");
    TJexButton *bClear = Own<TJexButton>("bClear");
    TJexButton *bCancel = Own<TJexButton>("bCancel");
    TJexStatusBar *StatusBar1 = Own<TJexStatusBar>("StatusBar1");

private:
    void Search();
    void FindNext();
    static void Remember(TJexCombo &field, QStringList &earlier);
    void Choose();
    void EnableDisable();
    QString SearchedColumn() const;
    QString FSearchResult;
    int FOldSearchResultsIndex = 0;
};
