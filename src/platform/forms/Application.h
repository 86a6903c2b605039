#pragma once
#include <QApplication>

// The application object of the program and of the tests: the look, no end by itself while the main window lives, and a
// last net under the event loop.
class Application : public QApplication
{
public:
    Application(int &argc, char **argv);
    ~Application() override; // frees all open forms
    bool notify(QObject *receiver, QEvent *event) override;
};
