#pragma once

#include <QString>
#include <optional>

// Small questions before something is done with the marked candidates. None: the user has changed his mind.

std::optional<QString> AskHowToSend(); // resumes: "FAX" or "EMAIL"
std::optional<QString> AskACAClassification();

struct TBenefitsPlan {
    QString Branch, PlanType, PlanCode; // "Sick" or "Vacation"
};
std::optional<TBenefitsPlan> AskBenefitsPlan();
