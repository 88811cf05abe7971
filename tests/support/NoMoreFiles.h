#pragma once

#include <sys/resource.h>
#include <unistd.h>

#include <functional>
#include <memory>
#include <thread>

/// While it lives, the program can open no file.
class NoMoreFiles {
public:
    NoMoreFiles() {
        getrlimit(RLIMIT_NOFILE, &usual_);
        const rlimit none{0, usual_.rlim_max};
        setrlimit(RLIMIT_NOFILE, &none);
    }
    ~NoMoreFiles() { setrlimit(RLIMIT_NOFILE, &usual_); }

    /// Does something that begins without them.
    static void atFirst(const std::function<void()>& work) {
        auto soon = std::make_unique<NoMoreFiles>();
        std::thread other([&] {
            usleep(30'000);
            soon = nullptr;
        });
        work();
        other.join();
    }

private:
    rlimit usual_{};
};
