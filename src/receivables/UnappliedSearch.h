#pragma once

class QString;

// Finds a payment or a credit memo with cash that was not applied; empty when none was chosen.
QString FindUnappliedDocument(const QString &document);
