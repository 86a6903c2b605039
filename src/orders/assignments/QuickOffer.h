#pragma once

#include "orders/orders.h"

TEligibility AskEligibility(const QString &employeeId, const QString &orderId);
// Why Quick Assign refuses; empty when nothing speaks against it. The first reason counts. The offer itself asks this
// only for what has changed since it was opened: what must hold for every assignment belongs in its WhyNotAccepted.
QString Refusal(const TEligibility &eligibility);
