#pragma once

#include <QColor>
#include <QLabel>
#include <functional>

class TJexPanel;

// The caption of a field. While captions are being customised it is red, a blank one shows "(xx)", and a right click
// opens the "Customize Label" dialog.
class TJexCustomLabel : public QLabel
{
public:
    explicit TJexCustomLabel(TJexPanel *panel);

    QString Caption() const { return text(); }
    void SetCaption(const QString &caption);
    QColor Colour() const;
    void SetColour(const QColor &colour); // an invalid one: the parent's
    void ChangeColor();
    bool Bold() const { return font().bold(); }
    void SetBold(bool bold);

    QColor LastColour; // outside of customising; invalid: the parent's

protected:
    void mousePressEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;

private:
    TJexPanel *FPanel;
    QPoint FPressed;
};

// The editing of user-defined fields, which works on the captions of the open screen.
struct TCustomFieldEditing {
    bool Active = false;
    std::function<void(TJexPanel &)> Edit;  // a right or middle click on a field
    std::function<void(TJexPanel &)> Moved; // it was dragged to another place
};
extern TCustomFieldEditing CustomMode;
