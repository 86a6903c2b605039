#pragma once

// Sets the server for outgoing mail from the configuration, and the user's own address as its sender. Called by the
// login once the user's profile is read. Without an address under Korvel\System\MailServer\Address messages are shown
// to the user instead of being sent.
void ReadMailServer();
