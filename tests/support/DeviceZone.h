#pragma once

#include <cstdlib>
#include <ctime>

/// As long as it lives, the device lies in another time zone. It is given by its rule, so that no files are needed.
class DeviceZone {
public:
    static constexpr const char* centralEurope = "CET-1CEST,M3.5.0,M10.5.0/3";

    explicit DeviceZone(const char* rule) { set(rule); }
    ~DeviceZone() { set("UTC"); }

private:
    static void set(const char* rule) {
        setenv("TZ", rule, 1);
        tzset();
    }
};
