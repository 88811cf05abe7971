#pragma once

#include <benchmark/benchmark.h>

#include <cstdio>
#include <map>
#include <string>

/// Prints the benchmarks' times and remembers them, so that the ratios that matter can stand below:
///
///     Ratios ratios;
///     benchmark::RunSpecifiedBenchmarks(&ratios);
///     ratios.print("copyTable/1000", "copyTable/1");
class Ratios : public benchmark::ConsoleReporter {
public:
    Ratios() : ConsoleReporter(OO_None) {}

    /// Says nothing when one of the two did not run.
    void print(const std::string& what, const std::string& comparedTo) const {
        auto first = times_.find(what);
        auto second = times_.find(comparedTo);
        if (first == times_.end() || second == times_.end()) return;
        std::printf("%s takes %.2f times as long as %s\n", what.c_str(), first->second / second->second,
                    comparedTo.c_str());
    }

    void ReportRuns(const std::vector<Run>& runs) override {
        for (const Run& run : runs) {
            std::string name = run.benchmark_name();
            times_[name] = name.ends_with("/real_time") ? run.GetAdjustedRealTime() : run.GetAdjustedCPUTime();
        }
        ConsoleReporter::ReportRuns(runs);
    }

private:
    std::map<std::string, double> times_;
};
