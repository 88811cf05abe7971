/*
 * Checks Value, which holds nothing, a truth value, a number, a text, a list or a map keyed by
 * texts or whole numbers. Reading converts between kinds and gives an empty result for what is
 * missing, while writing along a path makes the lists and maps it needs. Copies share their
 * content until one of them is changed, and a change copies only what lies on its path. Several
 * tests compare addresses, since equal content alone would not show whether something is shared.
 */
#include "engine/data/Value.h"

#include "engine/data/Format.h"
#include "tests/support/PrintValue.h"

#include <gtest/gtest.h>

#include <limits>
#include <map>
#include <random>
#include <thread>

namespace {

TEST(ValueTest, NumbersAndTextsConvertIntoEachOther) {
    constexpr int32_t intMax = std::numeric_limits<int32_t>::max(), intMin = std::numeric_limits<int32_t>::min();
    constexpr int64_t longMax = std::numeric_limits<int64_t>::max(), longMin = std::numeric_limits<int64_t>::min();
    // Whole numbers are clamped to the range asked for, so 4,000,000,000 as an int is the largest
    // int. From a text, the leading number counts: for 1e999 the whole-number readings stop at the
    // e and give 1, while the real one is clamped to the largest double. Lists and maps convert to
    // nothing, even when they have content.
    struct {
        Value value;
        bool asBool;
        int32_t asInt;
        int64_t asInt64;
        double asDouble;
        std::string asText;
    } const cases[] = {
        {Value(), false, 0, 0, 0, ""},
        {true, true, 1, 1, 1, "true"},
        {uint8_t{200}, true, 200, 200, 200, "200"},
        {7, true, 7, 7, 7, "7"},
        {4'000'000'000u, true, intMax, 4'000'000'000, 4e9, "4000000000"},
        {longMin, true, intMin, longMin, -0x1p63, "-9223372036854775808"},
        {~uint64_t{0}, true, intMax, longMax, 0x1p64, "18446744073709551615"},
        {0.1f, true, 0, 0, 0.1f, "0.1"},
        {-100000.0, true, -100000, -100000, -100000, "-100000"},
        {1e20, true, intMax, longMax, 1e20, "100000000000000000000"},
        {"42", true, 42, 42, 42, "42"},
        {" +42.9 gold", true, 42, 42, 42.9, " +42.9 gold"},
        {"-99999999999999999999", true, intMin, longMin, -1e20, "-99999999999999999999"},
        {".5", true, 0, 0, 0.5, ".5"},
        {"1e999", true, 1, 1, std::numeric_limits<double>::max(), "1e999"},
        {"-0.001e999", true, 0, 0, -std::numeric_limits<double>::max(), "-0.001e999"},
        {"1e-999", false, 1, 1, 0, "1e-999"},
        {"0", false, 0, 0, 0, "0"},
        {"true", true, 0, 0, 0, "true"},
        {"infantry", false, 0, 0, 0, "infantry"},
        {"", false, 0, 0, 0, ""},
        {"-", false, 0, 0, 0, "-"},
        {Value::list({1, 2}), false, 0, 0, 0, ""},
        {Value::map({{"a", 1}}), false, 0, 0, 0, ""},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(c.value.toBool(), c.asBool) << c.asText;
        EXPECT_EQ(c.value.toInt(), c.asInt) << c.asText;
        EXPECT_EQ(c.value.toInt64(), c.asInt64) << c.asText;
        EXPECT_DOUBLE_EQ(c.value.toDouble(), c.asDouble) << c.asText;
        EXPECT_EQ(c.value.toText(), c.asText);
    }
    // Narrowing stops at the largest float instead of becoming infinite.
    EXPECT_EQ(Value(1e300).toFloat(), std::numeric_limits<float>::max());
    // Converting a NaN to an int directly would be undefined in C++, so it needs a case of its
    // own.
    EXPECT_EQ(Value(std::numeric_limits<double>::quiet_NaN()).toInt(), 0);
}

TEST(ValueTest, MissingThingsAreEmpty) {
    const Value value = Value::map({{"list", Value::list({1, "two"})}, {"text", "x"}, {"none", Value()}});
    EXPECT_EQ(value["list"][1].text(), "two");
    EXPECT_TRUE(value["list"][2].isNone());
    EXPECT_TRUE(value["list"][-1].isNone());
    // Looking into an empty result gives an empty one again, so a path can be followed without a
    // check at each step.
    EXPECT_TRUE(value["missing"]["deeper"][3].isNone());
    EXPECT_TRUE(value["text"]["x"].isNone());
    EXPECT_TRUE(value[0].isNone());
    // A key may hold an empty value; only has tells that from a missing key.
    EXPECT_TRUE(value.has("none"));
    EXPECT_FALSE(value.has("missing"));
    EXPECT_EQ(value.size(), 3);
    EXPECT_TRUE(value["text"].items().empty() && value["text"].entries().empty() && value["text"].empty());
    EXPECT_EQ(value["missing"].text(), "");
}

TEST(ValueTest, CopiesAreIndependentAtAnyDepth) {
    Value table = Value::map({{"a", Value::map({{"rank", 1}, {"skills", Value::list({1, 2})}})}, {"b", Value::map()}});
    const Value before = table;
    Value record = table["a"];
    // The list [1, 2] becomes [1, 7] and then [1, 7, 8] in table alone; the copies taken before
    // keep their old content.
    table.set({"a", "skills", 1}, 7);
    table.add({"a", "skills"}, 8);
    record.set("rank", 5);
    EXPECT_EQ(table["a"]["skills"], Value::list({1, 7, 8}));
    EXPECT_EQ(before["a"]["skills"], Value::list({1, 2}));
    EXPECT_EQ(record["rank"].toInt(), 5);
    EXPECT_EQ(table["a"]["rank"].toInt(), 1);
    // Reading through a Value that is not const must not give it a copy of its own, so both ways
    // lead to the same place.
    EXPECT_EQ(&table["a"]["rank"], &std::as_const(table)["a"]["rank"]);

    // What lies beside the path is still shared.
    Value first = Value::map({{"big", Value::list({1, 2, 3})}, {"small", 0}});
    Value second = first;
    second.set("small", 1);
    EXPECT_EQ(&first["big"].items(), &second["big"].items());
}

TEST(ValueTest, WritingMakesWhatIsMissing) {
    Value value;
    // The number 2 in the path makes teams a list, and the places 0 and 1 before it are filled
    // with empty values.
    value.set({"teams", 2, "hero"}, "Arthur");
    value.add({"log", "lines"}, "first");
    // A text key does not fit the list made above, so a map takes its place and the line in it is
    // lost.
    value.set({"log", "lines", "now a map"}, 1);
    EXPECT_EQ(value["teams"].size(), 3);
    EXPECT_TRUE(value["teams"][1].isNone());
    EXPECT_EQ(value["teams"][2]["hero"].text(), "Arthur");
    EXPECT_EQ(value["log"]["lines"], Value::map({{"now a map", 1}}));
    value.erase("log");
    value.erase("missing");
    EXPECT_EQ(value.size(), 1);
    // An empty path means the value itself.
    value.set({}, 5);
    EXPECT_EQ(value, Value(5));

    Value list = Value::list({1, 2, 3});
    list.erase(1);
    list.erase(5);
    // Neither erasing behind the end nor writing at a negative index changes the list.
    list.set(-1, 9);
    EXPECT_EQ(list, Value::list({1, 3}));
}

TEST(ValueTest, AMapMayHaveWholeNumbersAsKeys) {
    Value map = Value::intMap({{30, "c"}, {-1, "a"}});
    map.set(7, "b");
    // The text b gives way to a map, since the path leads through it.
    map.set({7, "deeper"}, 1);
    map.set(30, "d");
    map.erase(-1);
    ASSERT_EQ(map.size(), 2);
    // Entries are sorted by number: with -1 gone, 7 comes before 30.
    EXPECT_EQ(map.intEntries()[0].key, 7);
    EXPECT_EQ(map[7]["deeper"].toInt(), 1);
    EXPECT_EQ(map[30].text(), "d");
    EXPECT_TRUE(map[-1].isNone());
    // A map with number keys is a kind of its own and is read through intEntries.
    EXPECT_FALSE(map.isMap());
}

TEST(ValueTest, KeysAndValuesMayComeFromTheValueItself) {
    Value value = Value::map({{"name", "a text that is too long to be kept in place"}, {"k", "j"}});
    // The path and the new content both refer to the value being changed. The first entry is k, as
    // entries are sorted, and the content is the value as it was before the change, hence its two
    // entries below.
    value.set({"made", value.entries()[0].key, value["name"].text()}, value);
    EXPECT_EQ(value["made"]["k"]["a text that is too long to be kept in place"].size(), 2);
    Value text = "another text that is too long to be kept in place";
    // The text serves as both keys of the path and is replaced by a map on the way, so the keys
    // must not be lost with it. These texts are long enough to lie outside the string object,
    // where a dangling reference would show.
    text.set({text.text(), text.text()}, 1);
    EXPECT_EQ(text.entries()[0].value.entries()[0].key, "another text that is too long to be kept in place");
    // Assigns a value from inside itself: the part must outlive the whole that held it.
    value = value["made"]["k"];
    EXPECT_EQ(value.size(), 1);
}

/// Random changes and look-ups give what an ordinary map gives, whatever a large map does to find its keys fast.
TEST(ValueTest, StaysSortedAndFindsEverything) {
    // A fixed seed makes a failure come up again in the same way.
    std::mt19937 random(1);
    Value value = Value::map();
    std::map<std::string, int> model;
    for (int i = 0; i < 20'000; ++i) {
        std::string key = formatted("%d", random() % 300);
        // One step in 16 sets a key and one erases a key, so about half of the 300 keys are there
        // at a time; the others look keys up between changes.
        switch (random() % 16) {
            case 0:
                value.set(key, i);
                model[key] = i;
                break;
            case 1:
                value.erase(key);
                model.erase(key);
                break;
            default:
                ASSERT_EQ(value.has(key), model.contains(key));
                // Asking contains first keeps model[key] from adding the missing key to the model.
                ASSERT_EQ(value[key].toInt(), model.contains(key) ? model[key] : 0);
        }
    }
    // Equal sizes are required first, so that the iterator below cannot run past the end of the
    // model.
    ASSERT_EQ(value.size(), static_cast<int>(model.size()));
    auto expected = model.begin();
    for (const auto& [key, item] : value.entries()) EXPECT_EQ(key, (expected++)->first);
}

TEST(ValueTest, ALargeMapIsMadeInOneGo) {
    // The last value of a repeated key wins, as if they were set one after the other: b goes from
    // 1 over 3 to 6.
    Value map = Value::mapOf({{"b", 1}, {"a", 2}, {"b", 3}, {"c", 4}, {"a", 5}, {"b", 6}});
    EXPECT_EQ(map, Value::map({{"a", 5}, {"b", 6}, {"c", 4}}));
}

TEST(ValueTest, ChangesTextsAtAnyDepth) {
    Value table = Value::map({{"name", "x"}, {"count", 3}, {"lines", Value::list({"y", Value::map({{"z", "z"}})})}});
    const Value before = table;
    // The flag tells whether the text lies directly in a list: z sits in a map inside a list and
    // so counts as a map's. Keys and numbers stay as they are.
    table.changeTexts([](const std::string& text, bool inList) { return text + (inList ? "-list" : "-map"); });
    EXPECT_EQ(table,
              Value::map(
                  {{"name", "x-map"}, {"count", 3}, {"lines", Value::list({"y-list", Value::map({{"z", "z-map"}})})}}));
    EXPECT_EQ(before["name"].text(), "x");
}

TEST(ValueTest, ChangingTextsCopiesOnlyWhatChanges) {
    Value table = Value::map({{"name", "key"}, {"prices", Value::list({1, 2, "free"})}});
    const Value before = table;
    table.changeTexts([](const std::string& text, bool) { return text == "key" ? "Name" : text; });
    EXPECT_EQ(table["name"].text(), "Name");
    // The texts in prices came back unchanged, so the list is still the one that before holds.
    EXPECT_EQ(&table["prices"].items(), &before["prices"].items());
}

TEST(ValueTest, IsEqualWhenKindAndContentAre) {
    // Signed or unsigned makes no difference to a whole number, but a whole and a real number are
    // of different kinds.
    EXPECT_EQ(Value(5), Value(5u));
    EXPECT_NE(Value(5), Value(5.0));
    EXPECT_NE(Value("5"), Value(5));
    EXPECT_NE(Value::list(), Value::map());
    EXPECT_NE(Value::list({1}), Value::list({1, 2}));
}

TEST(ValueTest, CopiesMayLieOnSeveralThreads) {
    Value table = Value::map();
    for (int i = 0; i < 100; ++i) table.set(formatted("%d", i), formatted("value %d", i));
    std::vector<std::thread> threads;
    // Each copy is taken on this thread before the new one starts, so clearing the table below
    // cannot reach it.
    for (int t = 0; t < 4; ++t)
        threads.emplace_back([copy = table, t]() mutable {
            for (int i = 0; i < 2000; ++i) {
                std::string key = formatted("%d", i % 100);
                // Taken and dropped 2000 times per thread, so that the threads keep changing at
                // once whatever counts the shares.
                Value passing = copy;
                EXPECT_EQ(passing[key].text(), "value " + key);
                // Writes while passing still shares the content, so copy has to part from it
                // first. No thread may see the number of another, as the check after the loop
                // shows.
                if (i % 500 == 0) copy.set("own", t);
            }
            EXPECT_EQ(copy["own"].toInt(), t);
        });
    table.clear();
    for (std::thread& thread : threads) thread.join();
}

}  // namespace
