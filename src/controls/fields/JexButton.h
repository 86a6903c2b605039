#pragma once

#include <QPushButton>
#include <functional>

// The push button of every screen.
class TJexButton : public QPushButton
{
public:
    explicit TJexButton(QWidget *parent = nullptr);
    void SetOnClick(std::function<void()> click);

protected:
    QSize sizeHint() const override;
};
