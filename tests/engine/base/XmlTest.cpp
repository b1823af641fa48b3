/*
 * Reads XML text into a tree of XmlNode and writes trees back as text, checking kinds, line
 * numbers, errors and escaping. Read returns a document node whose children are the top elements,
 * and Root gives the first of them. Broken text or a bad name ends in an XmlError instead of a
 * partial result.
 */
#include "engine/base/Xml.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Xml, ReadsNodesInOrderWithTheirKind) {
    XmlNode document = XmlNode::Read("<?xml version=\"1.0\"?>\n<!DOCTYPE t>\n"
                                     "<t>a<b>c</b><!-- x --><![CDATA[d]]></t>\n<u k='&lt;1'>\n  <v/> </u>");
    const XmlNode& t = *document.Root();
    // The children are the text "a", the element b, the comment and the CDATA section. InnerText
    // goes down into b and leaves out the comment, hence "acd".
    ASSERT_EQ(t.children.size(), 4u);
    EXPECT_EQ(t.children[2].kind, XmlKind::Comment);
    EXPECT_EQ(t.InnerText(), "acd");
    ASSERT_EQ(document.children.size(), 2u);
    const XmlNode& u = document.children[1];
    EXPECT_EQ(*u.Attribute("k"), "<1");
    ASSERT_EQ(u.children.size(), 1u) << "blanks alone are no child";
    EXPECT_EQ(t.line, 3);
    EXPECT_EQ(u.Child("v")->line, 5);
}

TEST(Xml, BrokenTextGivesTheLineAndNoDocument) {
    std::string deep;
    // Nesting this deep could exhaust the stack of a recursive reader; it has to end in an
    // ordinary XmlError.
    for (int i = 0; i < 100'000; ++i) deep += "<a>";
    for (int i = 0; i < 100'000; ++i) deep += "</a>";
    struct {
        std::string text;
        int line;
    } cases[] = {
        {"<a>\n<b></a>", 2}, {"", 1},  {"<!-- only -->", 1}, {"<a/>\nx", 1}, {"\n<a k='1' k='2'/>", 2},
        {"<a", 1},           {deep, 1}};
    for (auto& [text, line] : cases) {
        try {
            XmlNode::Read(text);
            ADD_FAILURE() << text.substr(0, 40);
        } catch (const XmlError& error) {
            EXPECT_EQ(error.line, line) << text.substr(0, 40) << ": " << error.what();
        }
    }
}

TEST(Xml, WritesWhatItReadsBack) {
    XmlNode root(XmlKind::Element, "config");
    root.SetAttribute("type", "a \"b\"\n<c> & d");
    root.Add("key", " ");
    root.Add("text", "1 < 2 && 3 > 2 \r\n");
    // "]]>" would end a CDATA section early, so the writer can't copy it as it stands. Comparing
    // InnerText below shows that the content survives.
    root.children.emplace_back(XmlKind::CData, "x]]>y");
    root.Add("empty");
    std::string text = root.Write();
    XmlNode again = XmlNode::Read(text);
    EXPECT_EQ(*again.Root()->Attribute("type"), "a \"b\"\n<c> & d");
    EXPECT_EQ(again.Root()->Child("key")->InnerText(), " ");
    EXPECT_EQ(again.Root()->InnerText(), root.InnerText());
    EXPECT_EQ(again.Write(), text);

    // Leaves just the key element with its single blank, a value that indented output could easily
    // swallow or widen.
    root.children.resize(1);
    EXPECT_EQ(XmlNode::Read(root.Write(true)).Write(), root.Write())
        << "indenting adds nothing to the content";
    EXPECT_EQ(XmlNode::Read("<a><b><c/></b></a>").Write(true), "<a>\n  <b>\n    <c/>\n  </b>\n</a>\n");
}

TEST(Xml, RefusesNamesThatXmlDoesNotAllow) {
    for (const char* name : {"", "two words", "1st", "a&b", "a<", "-a"}) {
        EXPECT_FALSE(IsXmlName(name)) << name;
        EXPECT_THROW(XmlNode(XmlKind::Element, name).Write(), XmlError) << name;
    }
    EXPECT_TRUE(IsXmlName("PM_LOG-1.a"));
}

} // namespace engine
