#pragma once

#include <QSplitter>

// Two halves beside each other, with a border that can be dragged. It clings to where it was designed; a double click
// on it, or its menu, brings it back there.
class TSplitter : public QSplitter
{
public:
    explicit TSplitter(QWidget *parent = nullptr);
    void SetOriginalWidth(int left); // once both halves are there; in pixels as they are
    void Restore();

protected:
    QSplitterHandle *createHandle() override;

private:
    int FOriginal = 0;
};
