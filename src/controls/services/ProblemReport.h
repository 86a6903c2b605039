#pragma once

#include <QStringList>
#include <functional>

// Collects what support needs to understand a failure: LASTSPR.LOG (the error, the last SQL commands, the machine, the
// server, the configuration; passwords and keys masked) and LASTSPR.JPG (a picture of the screen), both in the
// connection's local folder. They go by e-mail to the support address, when the user may use e-mail.
enum TSendMethod {
    smShow,     // the e-mail is shown to the user, who sends it
    smSend,     // it is sent at once
    smWriteOnly // the two files alone
};
void BugReport(const QString &message, int sendMethod, const QStringList &exceptionLines = {},
               const QStringList &userDescription = {});

// The text of the report. Collecting it takes a while: `progress` is told what comes next.
QStringList ProblemReportText(const QStringList &exceptionLines, const QStringList &userDescription,
                              const std::function<void(const QString &status)> &progress);
