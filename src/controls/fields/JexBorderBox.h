#pragma once

#include <QColor>
#include <QWidget>
#include <functional>

class QLabel;

// A panel with a thin border and a title strip: caption and, if set, a picture. Its controls go on Workspace().
class TJexBorderBox : public QWidget
{
public:
    explicit TJexBorderBox(QWidget *parent = nullptr);

    QWidget *Workspace() const { return FWorkspace; }
    void SetCaption(const QString &caption);
    QString Caption() const;
    void SetIcon(const QPixmap &picture); // a null one: none
    void SetJexUseTitle(bool use);
    void SetJexFontTitle(const QFont &font);
    void SetColours(const QColor &background, const QColor &title, const QColor &border);
    std::function<void()> OnDblClick; // of the title

protected:
    void paintEvent(QPaintEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;

private:
    QWidget *FTitle, *FWorkspace;
    QLabel *FIcon, *FCaption;
    QColor FBackground{Qt::white}, FTitleColour{192, 192, 192}, FBorder{192, 192, 192};
};
