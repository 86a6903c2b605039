#pragma once

void ShowAboutForm(); // build, database, server and folders of this workstation
