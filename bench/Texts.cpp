/*
 * Times labels and rich text, from creating and measuring a single one to drawing many. The first
 * three benchmarks make a new object each round and give it up in the same round. draw() keeps its
 * labels and its renderer over all rounds, so it shows what a frame costs once the texts exist.
 */
#include <benchmark/benchmark.h>

#include "engine/draw/Renderer.h"
#include "engine/text/RichText.h"

#include <string>

// What a screen does with its texts: make them, measure them, change them, draw them.

static void makeAndMeasure(benchmark::State& state) {
    for (auto _ : state) {
        auto label = Label::create("Level 12 castle", "RixHeadGulimEB.ttf", 24);
        benchmark::DoNotOptimize(label->width());
        // The reference has to go before releaseUnowned(), so that the label has no owner here
        // when that runs. Otherwise labels would pile up from round to round.
        label = nullptr;
        Ref::releaseUnowned();
    }
}
BENCHMARK(makeAndMeasure);

static void wrapAndShrink(benchmark::State& state) {
    for (auto _ : state) {
        auto label =
            Label::create("The northern gate has fallen, my lord. Shall we send the knights?", "", 32, {240, 80});
        label->setShrinksToFit(true);
        benchmark::DoNotOptimize(label->lineCount());
        label = nullptr;
        Ref::releaseUnowned();
    }
}
BENCHMARK(wrapAndShrink);

/// A talk that is typed out letter by letter makes one of these for each.
static void makeRichText(benchmark::State& state) {
    for (auto _ : state) {
        auto text =
            RichText::create("Upgrade the <color=ff8040ff>castle</color> to level <size=40>12</size> now, my lord!", "",
                             24, {255, 255, 255}, {420, 0});
        benchmark::DoNotOptimize(text->height());
        text = nullptr;
        Ref::releaseUnowned();
    }
}
BENCHMARK(makeRichText);

/// 200 labels a round, as in a full village.
static void draw(benchmark::State& state, bool changes) {
    std::vector<RefPtr<Label>> labels;
    for (int i = 0; i < 200; ++i) {
        labels.push_back(Label::create("12:34:56", "", 20));
        labels.back()->setOutline({0, 0, 0}, 2);
        labels.back()->setPosition(static_cast<float>(i * 6), static_cast<float>(i * 3));
    }
    Renderer renderer;
    int seconds = 0;
    for (auto _ : state) {
        renderer.clear();
        if (changes) {
            ++seconds;
            // Gives 100001 in the first round and 100000 again in the thousandth: always six
            // digits, and never the text of the round before.
            for (Label* label : labels) label->setText(std::to_string(100000 + seconds % 1000));
        }
        for (Label* label : labels) label->visit(renderer, {}, false);
        benchmark::DoNotOptimize(renderer.finish());
    }
}
// The two differ only in setText(), so the gap between their times is what changing the texts
// costs.
BENCHMARK_CAPTURE(draw, same, false);
BENCHMARK_CAPTURE(draw, changing, true);

BENCHMARK_MAIN();
