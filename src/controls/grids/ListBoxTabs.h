#pragma once

#include <QListWidget>

// A list whose items are made of parts with tab characters between them, which stand in columns. Long items can be
// scrolled into view.
class TListBoxTabs : public QListWidget
{
public:
    explicit TListBoxTabs(QWidget *parent = nullptr);
    void SetTabsPix(const QList<int> &tabs); // where the columns behind the first one begin
    const QList<int> &Tabs() const { return FTabs; }

private:
    QList<int> FTabs;
};
