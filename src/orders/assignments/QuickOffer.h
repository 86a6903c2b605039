#pragma once

#include "orders/orders.h"

// May this employee work on this order?
TEligibility AskEligibility(const QString &employeeId, const QString &orderId);
// Why not; empty when nothing speaks against it. The first reason counts.
QString Refusal(const TEligibility &eligibility);
