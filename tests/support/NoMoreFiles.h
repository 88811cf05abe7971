#pragma once

#include <sys/resource.h>
#include <unistd.h>

#include <barrier>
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
        std::unique_ptr<NoMoreFiles> soon;
        std::barrier together(2);
        std::thread other([&] {
            together.arrive_and_wait();
            together.arrive_and_wait();
            usleep(30'000);
            soon = nullptr;
        });
        // The thread runs before: the sanitizers check its beginning through a file.
        together.arrive_and_wait();
        soon = std::make_unique<NoMoreFiles>();
        together.arrive_and_wait();
        work();
        other.join();
    }

private:
    rlimit usual_{};
};
