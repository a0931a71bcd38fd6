// What a build of the app is called and which store it is made for. The content build needs the same facts: they stand
// in the addresses of downloads.
#pragma once

#ifndef APP_NAME
#define APP_NAME "Playroom"
#endif
#ifndef APP_IDENTIFIER
#define APP_IDENTIFIER "app.playroom"
#endif
#ifndef APP_VERSION
#define APP_VERSION "1.0.0"
#endif
#ifndef APP_BUILD
#define APP_BUILD "1"
#endif
#ifndef APP_STORE
#define APP_STORE "android"
#endif
