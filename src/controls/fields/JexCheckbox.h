#pragma once

#include "controls/fields/JexPanel.h"

class QAbstractButton;
class QCheckBox;
class QRadioButton;

// What the check box field and the radio button field share: a yes/no value, and a caption that acts like the box.
class TJexToggle : public TJexPanel
{
public:
    bool GetChecked() const;
    virtual void SetChecked(bool checked); // calls the click handler of a visible screen
    virtual void SetStateWithNoEvent(bool checked);
    void SetLChecked(bool checked); // as loaded value
    bool getLchecked() const { return FOrigChecked; }
    void SetOrigChecked(bool checked) { FOrigChecked = checked; }
    void SetOnClick(Event click) { FOnClick = std::move(click); }

    bool CheckChange() const override { return GetChecked() != FOrigChecked; }
    void ClearChange() override { FOrigChecked = GetChecked(); }
    void Clear() override { SetChecked(false); }
    QString RequiredText() const override { return QStringLiteral("1"); } // either state is an answer
    void SetBoxIsReadOnly(bool readOnly) override;
    void CaptionClicked() override;
    virtual void LabelClick() = 0; // a click on the caption of a field that takes it

protected:
    TJexToggle(TJexFieldType type, QAbstractButton *box, QWidget *parent);
    int BoxHeight() const override { return fontMetrics().height() + 2; }
    QString RawValue() const override { return GetChecked() ? QStringLiteral("1") : QStringLiteral("0"); }
    bool MayBeEnabled() const override { return TakesInput() && !BoxIsReadOnly(); }
    bool KeyDown(QKeyEvent &key) override;
    void paintEvent(QPaintEvent *event) override;
    QAbstractButton *FBox;
    Event FOnClick;

private:
    bool FOrigChecked = false;
};

class TJexCheckbox : public TJexToggle
{
public:
    explicit TJexCheckbox(QWidget *parent = nullptr);
    void LoadValue(const QString &text) override { SetLChecked(text == "1"); }
    void LoadNoRecord() override;
    void LabelClick() override;
};

// Radio buttons of the same group index on the same parent exclude one another.
class TJexRadioButton : public TJexToggle
{
public:
    explicit TJexRadioButton(QWidget *parent = nullptr);
    int GroupIndex = 0;
    int A_SelectValue = 1;                           // the stored value that selects this button
    void SetStateWithNoEvent(bool checked) override; // a button that goes in lets the others of its group out
    void LoadValue(const QString &text) override;
    void LoadNoRecord() override {}
    void LabelClick() override { SetChecked(true); }

protected:
    bool KeyDown(QKeyEvent &key) override; // the arrow keys choose within the group

private:
    std::vector<TJexRadioButton *> Group() const; // this one included, in order
};

// Has each radio button of a group report a change, so that the next save includes them all.
void SetRadioButtonsChanged(QWidget *group);
