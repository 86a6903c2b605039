#pragma once

#include <QListWidget>
#include <functional>

class TJexCheckbox;

// A list with a check mark in front of every item. An item may stand for a check box field: the two always agree, so
// that a screen can show many fields as one list and save them as fields.
class TJexCheckListBox : public QListWidget
{
public:
    explicit TJexCheckListBox(QWidget *parent = nullptr);

    // Takes the place of the check box fields of a container: hides them and lists those that were visible.
    void InitializeCheckboxObjects(QWidget *container);
    void CheckboxesToListbox(); // after the fields were loaded or changed
    void AddItem(const QString &text, bool checked = false);

    bool GetChecked(int index) const;
    void SetChecked(int index, bool checked);
    TJexCheckbox *GetJexCheckboxAtIndex(int index) const; // none for a plain item
    int CheckedCount() const;
    QString CheckedItems(QChar delimiter) const;
    QString GetCurrentItem() const; // empty when nothing is selected
    int IndexOf(const QString &text) const;

    std::function<void()> OnClickCheck; // the user has set or cleared a mark
    bool AllowChecking = true;

protected:
    void keyPressEvent(QKeyEvent *event) override;

private:
    void MarkChanged(QListWidgetItem *item);
    void ShowState(int index);
};

// A context menu with keys that checks many items of a list at once. "Recipients" is what they are called.
void AddCheckMenu(QListWidget &list, const QString &items);
