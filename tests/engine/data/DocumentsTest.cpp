/*
 * Reads property lists, JSON and XML from text and, for the first two, writes them again. Property
 * lists and JSON become a Value, XML becomes a tree of elements that keeps order, texts and
 * attributes. A malformed document gives an empty result and exactly one log line, which starts
 * with the name the caller passed. The malformed cases include every shorter beginning of a good
 * document and nesting deep enough to exhaust the stack of a careless recursive reader.
 */
#include "engine/data/Documents.h"
#include "tests/support/CaughtLog.h"
#include "tests/support/PrintValue.h"

#include <gtest/gtest.h>

namespace {

std::string repeated(std::string_view text, int count) {
    std::string all;
    while (count-- > 0) all += text;
    return all;
}

TEST(PropertyListTest, ReadsEveryKind) {
    // The declaration hides a > and a ] inside quotes, and a comment holds a tag; a reader that
    // looked for the next bracket would stop too early at each of them.
    Value value = readPropertyList(R"(<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "a > b" "c" [ <!ENTITY unused "]"> ]>
<!-- <plist> -->
<plist version="1.0">
<dict>
    <key>text</key><string>  a &lt;b&gt; &amp; &#65;&#xAC00; </string>
    <key>parts</key><string>one<!-- two --> <![CDATA[<&amp;>]]></string>
    <key>whole</key><integer>42</integer>
    <key>large</key><integer>-5000000000</integer>
    <key>largest</key><integer>18446744073709551615</integer>
    <key>sloppy</key><integer> 12 </integer>
    <key>real</key><real>-1.5e2</real>
    <key>yes</key><true/>
    <key>no</key><false></false>
    <key>when</key><date>2024-02-29T00:00:00Z</date>
    <key>bytes</key><data>AAEC</data>
    <key>nothing</key><string/>
    <key>list</key><array><integer>1</integer><dict/><array/></array>
    <key>whole</key><integer>43</integer>
</dict>
</plist>
)");
    // The later of two equal keys wins, so whole is 43. Dates and data stay as their text, and an
    // entity inside CDATA is not decoded. The largest integer fits only an unsigned 64-bit number.
    EXPECT_EQ(value, Value::map({{"text", "  a <b> & A\uAC00 "},
                                 {"parts", "one <&amp;>"},
                                 {"whole", 43},
                                 {"large", int64_t{-5'000'000'000}},
                                 {"largest", ~uint64_t{0}},
                                 {"sloppy", 12},
                                 {"real", -150.0},
                                 {"yes", true},
                                 {"no", false},
                                 {"when", "2024-02-29T00:00:00Z"},
                                 {"bytes", "AAEC"},
                                 {"nothing", ""},
                                 {"list", Value::list({1, Value::map(), Value::list()})}}));
    // The byte order mark is skipped, and both \r\n and a lone \r become \n, as XML asks of line
    // ends.
    EXPECT_EQ(readPropertyList("\xEF\xBB\xBF<plist><string>a\r\nb\rc</string></plist>").text(), "a\nb\nc");
}

TEST(PropertyListTest, MalformedOnesAreEmptyAndLoggedOnce) {
    const std::string good = "<plist><dict><key>a</key><string>b&amp;</string></dict></plist>";
    // Makes sure that the whole document is read, so that its beginnings below fail because they
    // are cut and not for another reason.
    ASSERT_EQ(readPropertyList(good).size(), 1);
    std::vector<std::string> cases = {
        "<plist></plist>",
        "<plist/>",
        "<dict></dict>",
        "<plist><dict></dict></plist>x",
        "<plist><dict></dict><dict></dict></plist>",
        "<plist><dict><string>no key</string></dict></plist>",
        "<plist><dict><key>no value</key></dict></plist>",
        "<plist><dict></array></plist>",
        "<plist><dict>text</dict></plist>",
        "<plist><string>&unknown;</string></plist>",
        "<plist><string>&#xZZ;</string></plist>",
        "<plist><string>& </string></plist>",
        "<plist><string><b>bold</b></string></plist>",
        "<plist><number>1</number></plist>",
        "<plist><string>" + std::string(1, '\0'),
        "<plist>" + repeated("<array>", 100'000) + repeated("</array>", 100'000) + "</plist>",
        "<plist>" + repeated("<dict><key/>", 100'000),
    };
    // Starts with the empty document and stops one byte short of the whole.
    for (size_t length = 0; length < good.size(); ++length) cases.push_back(good.substr(0, length));
    for (const std::string& document : cases) {
        // A fresh catcher for each document, so that the count of one below belongs to this
        // document alone.
        CaughtLog log;
        EXPECT_TRUE(readPropertyList(document, "table.plist").isNone()) << document.substr(0, 100);
        ASSERT_EQ(log.lines.size(), 1u);
        EXPECT_TRUE(log.lines[0].starts_with("table.plist: ")) << log.lines[0];
    }
}

TEST(PropertyListTest, ReadsWhatItWrote) {
    // A bare \r would come back as \n, so the writer has to escape it; the same goes for the < and
    // & in the key.
    Value value = Value::map({{"<&>\r\n\"", " \r\n\x01 ]]> "},
                              {"list", Value::list({1, Value(), true, 0.1, int64_t{1} << 40})},
                              {"map", Value::map({{"", false}})}});
    Value expected = value;
    // A property list has no empty value: in a list it is written as an empty text, which keeps
    // the later items at their indices, and in a map its key is left out.
    expected.set({"list", 1}, "");
    value.set("none", Value());
    EXPECT_EQ(readPropertyList(writePropertyList(value)), expected);
    // Whole-number keys come back as texts. The float is written as 0.1 and not as its widened
    // value 0.10000000149, so it reads back as the double 0.1.
    EXPECT_EQ(readPropertyList(writePropertyList(Value::intMap({{12, 0.1f}}))), Value::map({{"12", 0.1}}));
}

TEST(JsonTest, ReadsAndWrites) {
    // Without spaces and with its keys in sorted order, so that writing can give the very same
    // text.
    const std::string text =
        R"({"a":[1,-5000000000,18446744073709551615,1.5,true,null,"\"\\\n/"],"b":{},"c":[],"list":[[],{"x":1}]})";
    Value value = readJson(text);
    EXPECT_EQ(value["a"][1].toInt64(), -5'000'000'000);
    EXPECT_EQ(value["a"][2], Value(~uint64_t{0}));
    EXPECT_TRUE(value["a"][5].isNone());
    EXPECT_EQ(writeJson(value), text);
    // JSON knows no infinity, so the overflowing product becomes null, and number keys are put in
    // quotes. The uint8_t is written as a number, not as a character.
    EXPECT_EQ(writeJson(Value::list({0.1f, 1e300 * 1e300, Value::intMap({{3, uint8_t{4}}})})), R"([0.1,null,{"3":4}])");
    EXPECT_EQ(readJson("\xEF\xBB\xBF {\"a\" : 1, \"a\" : 2} \n"), Value::map({{"a", 2}}));
    EXPECT_EQ(readJson(" 5 "), Value(5));
    // An exponent or a point makes a real number: 0e94 is 0.0 but -0 is the whole number 0.
    // 2147483648 no longer fits 32 bits and must not wrap.
    EXPECT_EQ(readJson("[0e94, -0, 0.1, 2147483648, 1E3]"), Value::list({0.0, 0, 0.1, int64_t{1} << 31, 1000.0}));
}

TEST(JsonTest, MalformedOnesAreEmptyAndLoggedOnce) {
    const std::string good = R"({"a":[1,"\u00e9"]})";
    // Among these are a number beyond the range of double, half a surrogate pair, and 300 nested
    // lists that are closed correctly and are refused only for their depth.
    std::vector<std::string> cases = {"[1] 2",
                                      "[1,]",
                                      "{1:2}",
                                      "nul",
                                      "[1e999]",
                                      R"("\ud800")",
                                      repeated("[", 1'000'000),
                                      repeated("{\"\":", 1'000'000),
                                      repeated("[", 300) + repeated("]", 300)};
    for (size_t length = 0; length < good.size(); ++length) cases.push_back(good.substr(0, length));
    for (const std::string& document : cases) {
        CaughtLog log;
        EXPECT_TRUE(readJson(document, "reply").isNone()) << document.substr(0, 100);
        // A valid null would give an empty value as well; only the log line tells the two apart.
        ASSERT_EQ(log.lines.size(), 1u);
        EXPECT_TRUE(log.lines[0].starts_with("reply: ")) << log.lines[0];
    }
}

TEST(XmlTest, KeepsOrderTextsAndAttributes) {
    XmlElement root = readXml(R"(<?xml version="1.0"?>
<!-- terms -->
<resources version="2">
  <string name="title">  Terms &amp; rules
 </string>
  <other/>
  <string name="body"><![CDATA[<b>]]>&#xAC00;</string>
</resources>)");
    EXPECT_EQ(root.name, "resources");
    EXPECT_EQ(root.attribute("version"), "2");
    EXPECT_EQ(root.attribute("missing"), "");
    ASSERT_EQ(root.children.size(), 3u);
    EXPECT_EQ(root.children[0].attribute("name"), "title");
    // Spaces and line breaks inside an element are kept, unlike those between the elements, which
    // make no children.
    EXPECT_EQ(root.children[0].text, "  Terms & rules\n ");
    EXPECT_EQ(root.children[2].text, "<b>\uAC00");
    // The result points into the children themselves, so it is good only as long as that vector is
    // left unchanged.
    EXPECT_EQ(root.child("other"), &root.children[1]);
    EXPECT_EQ(root.child("missing"), nullptr);
}

TEST(XmlTest, MalformedOnesAreEmptyAndLoggedOnce) {
    for (const std::string& document : {std::string(), std::string("<a>"), std::string("<a></b>"), std::string("text"),
                                        std::string("<a b></a>"), repeated("<a>", 100'000)}) {
        CaughtLog log;
        // An element has no empty kind as a Value has, so an empty name is the sign of failure.
        EXPECT_EQ(readXml(document, "terms.xml").name, "") << document.substr(0, 100);
        ASSERT_EQ(log.lines.size(), 1u);
        EXPECT_TRUE(log.lines[0].starts_with("terms.xml: ")) << log.lines[0];
    }
}

}  // namespace
