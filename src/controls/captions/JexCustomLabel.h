#pragma once

#include <QColor>
#include <QLabel>
#include <functional>

// The caption of a field. While captions are being customised it is red, a blank one shows "(xx)", and a right click
// opens the "Customize Label" dialog.
class TJexCustomLabel : public QLabel
{
public:
    explicit TJexCustomLabel(QWidget *field);
    std::function<void()> OnClick, OnCustomise;

    const QString &Caption() const { return FCaption; }
    void SetCaption(const QString &caption);
    QColor Colour() const;
    void SetColour(const QColor &colour); // an invalid one: the parent's
    void ChangeColor();
    bool Bold() const { return font().bold(); }
    void SetBold(bool bold);

    QColor LastColour; // outside of customising; invalid: the parent's

protected:
    void mousePressEvent(QMouseEvent *event) override;

private:
    QString FCaption;
};
