#pragma once

#include "controls/layout/JexHoverLabel.h"
#include "screens/bases/BForm.h"

#include <QToolButton>
#include <array>

// The tab "Programs": starts the outside programs that the user has entered in the workstation setup.
class TfrmExternalPrograms : public TBForm
{
public:
    explicit TfrmExternalPrograms(QWidget *parent = nullptr);
    void Design() override;
    void FormShow() override;
    void RecordSaved(const QString &screenId, const QString &id) override;

private:
    void ShowPrograms();
    static constexpr int Count = 5;
    struct Program {
        QToolButton *Button;
        TJexHoverLabel *Label;
    };
    std::array<Program, Count> FPrograms;
    QLabel *lblNone = Own<QLabel>(
        "lblNone",
        "There are no programs yet. Name up to five of them under Setup, at the right of the main window: they are started here.");
};

void LoadExternalPrograms();
