/*
 * Checks how pictures of promoted games are fetched from a server, kept on disk beside a list,
 * shared by several holders and found again after a restart. A test puts replies on the local
 * server, registers tags with Add and asks for them through ResourceUse objects. The answers are
 * appended as text to one string, which Told waits for, hands over and empties, so the order and
 * number of answers can be compared. A restart is played by destroying the manager once list and
 * files are written. One test turns to PMResourcesManager, which tells of its results through
 * events.
 */
#include "engine/base/Number.h"
#include "engine/render/PictureFile.h"
#include "engine/scene/Scene.h"
#include "pluginmanager/spare/PMResourcesManager.h"
#include "pluginmanager/toolkit/PMNewResourceManager.h"
#include "pluginmanager/toolkit/ResourceUse.h"
#include "tests/support/CoreTest.h"
#include "tests/support/TestServer.h"

namespace PM {
namespace {

using namespace engine;

// Pictures of promoted games on a server.
class PromotedPictures : public Nembrio::CoreTest {
protected:
    // The picture is 4 pixels wide, which is why a good answer reads "fox 4" further down.
    PromotedPictures() {
        Bytes png = WritePng(*Make<Texture>(4, 2));
        picture = std::string(reinterpret_cast<const char*>(png.data()), png.size());
    }

    // The path on the server is the tag behind a slash, so On("/fox") serves the tag "fox", and
    // RestartWith can look for the line "/fox" in the list.
    bool Add(const std::string& tag, bool reload = false) {
        return PMNewResourceManager::AddResourceFromInternet(PMNResourceType::Texture, tag,
                                                             server.Address("/" + tag), reload);
    }
    // An answer without a texture is noted as "none". The comma at the end closes one answer, and
    // Told counts these commas, so a name must not hold one.
    ResourceUse::Answer Noting(const std::string& name) {
        return [this, name](const Ref<Texture>& found) {
            told += name + (found ? " " + ToText(found->Width()) : " none") + ", ";
        };
    }
    // The next start of the game, once these are kept.
    void RestartWith(const std::vector<std::string>& kept) {
        // Both the entry in the list and the picture's own file have to be there, because after
        // the restart nothing but the disk can tell what was fetched.
        WaitUntil([&] {
            std::string list = ReadText(ResourceIndex::Folder() / "resourcesInfo").value_or("");
            return std::ranges::all_of(kept, [&](const std::string& tag) {
                return list.find("\n/" + tag + "\n") != std::string::npos &&
                       Exists(ResourceIndex::FileOf(tag));
            });
        });
        scenes.Find<PMNewResourceManager>()->Object().DestroyNow();
    }
    // Waits for at least this many answers but returns whatever has come by then. As the string is
    // emptied, the next call counts from zero, and a surplus answer shows up in a later
    // comparison.
    std::string Told(std::size_t answers) {
        WaitUntil([&] { return std::size_t(std::ranges::count(told, ',')) >= answers; });
        return std::exchange(told, "");
    }

    TestServer server;
    std::string picture;
    std::string told;
};

TEST_F(PromotedPictures, EachIsFetchedOnceAndSharedByAll) {
    server.On("/fox", picture);
    ResourceUse one, other, impatient;
    EXPECT_TRUE(Add("fox"));
    one.Load("fox", Noting("one"));
    impatient.Load("fox", Noting("impatient"));
    other.Load("fox", Noting("other"));
    // Released before the picture has come, this one gets no answer at all, so two answers are
    // awaited and not three.
    impatient.Release();
    EXPECT_EQ(Told(2), "one 4, other 4, ");
    EXPECT_FALSE(Add("fox", true)) << "it is on screen";
    one.Release();
    // One holder is left, and that keeps the picture loaded. The release of the last one unloads
    // it.
    EXPECT_TRUE(PMNewResourceManager::IsResourceLoaded("fox"));
    other.Release();
    EXPECT_FALSE(PMNewResourceManager::IsResourceLoaded("fox"));

    RestartWith({"fox"});
    EXPECT_TRUE(Add("fox"));
    one.Load("fox", Noting("one"));
    EXPECT_EQ(Told(1), "one 4, ");
    // Still the one request from before the restart, so the second answer came from the file.
    EXPECT_EQ(server.Requests().size(), 1u);
}

TEST_F(PromotedPictures, WhatIsDamagedOrMissingIsFetchedAnew) {
    server.On("/fox", picture);
    server.On("/owl", picture);
    ResourceUse fox, owl;
    Add("fox");
    Add("owl");
    fox.Load("fox", Noting("fox"));
    owl.Load("owl", Noting("owl"));
    Told(2);
    fox.Release();
    owl.Release();
    RestartWith({"fox", "owl"});
    // Twenty bytes hold the PNG signature (8), the length and type of the first chunk (8) and 4 of
    // its 13 bytes of data, so the file exists but can't be read as a picture.
    ASSERT_TRUE(WriteText(ResourceIndex::FileOf("fox"), picture.substr(0, 20)));
    ASSERT_TRUE(Delete(ResourceIndex::FileOf("owl")));
    EXPECT_FALSE(PMNewResourceManager::IsResourceExist("owl"));
    fox.Load("fox", Noting("fox"));
    // The damaged file costs one answer of "none". Once the tag has been added again, the next
    // request brings the picture from the server.
    EXPECT_EQ(Told(1), "fox none, ");
    Add("fox");
    fox.Load("fox", Noting("fox"));
    EXPECT_EQ(Told(1), "fox 4, ");
}

TEST_F(PromotedPictures, OneThatCannotBeHadHoldsUpNoOther) {
    server.On("/fox", picture);
    // This reply arrives in good order but is no picture, unlike "/gone", for which the server has
    // been given no reply yet.
    server.On("/page", TestReply("<html>Log in</html>"));
    ResourceUse gone, page, unknown, fox;
    for (const char* tag : {"gone", "page", "fox"}) Add(tag);
    unknown.Load("unknown", Noting("unknown"));
    EXPECT_EQ(told, "unknown none, ") << "answered inside the call";
    gone.Load("gone", Noting("gone"));
    page.Load("page", Noting("page"));
    fox.Load("fox", Noting("fox"));
    // Four answers, since "unknown none" was compared above without being taken out. Their order
    // is left open, hence the search for each text.
    std::string all = Told(4);
    for (const char* one : {"gone none", "page none", "fox 4"})
        EXPECT_NE(all.find(one), std::string::npos) << one;
    server.On("/gone", picture);
    gone.Load("gone", Noting("gone"));
    EXPECT_EQ(Told(1), "gone 4, ") << "who asks again need not wait for the queue";
}

// Three pictures are wanted from a server that keeps silent and one from a server that replies.
// The three are given up after a single request, and the fourth still arrives.
TEST_F(PromotedPictures, ASilentServerIsWaitedForOnce) {
    TestReply never;
    never.delay = 60;
    TestServer silent;
    std::vector<ResourceUse> uses(3);
    server.On("/fox", picture);
    for (std::size_t i = 0; i < uses.size(); ++i) {
        const std::string tag = "late" + ToText(i);
        silent.On("/" + tag, never);
        PMNewResourceManager::AddResourceFromInternet(PMNResourceType::Texture, tag,
                                                      silent.Address("/" + tag), false);
        uses[i].Load(tag, Noting("late"));
    }
    RunFrames(1); // the first of them is asked for
    Add("fox");
    ResourceUse fox;
    fox.Load("fox", Noting("fox"));
    EXPECT_EQ(Told(4), "late none, late none, late none, fox 4, ");
    EXPECT_EQ(silent.Requests().size(), 1u);
}

TEST_F(PromotedPictures, OneThatIsAddedAgainWhileItComesIsFetchedOnce) {
    server.On("/kart", picture);
    // With this off, "kart" is fetched although no ResourceUse in this test asks for it. It is
    // also the "0" in the first line of the list.
    PMNewResourceManager::SetCacheOnlyOnDemand(false);
    PMNewResourceManager::AddResourceFromOrvane(PMNResourceType::Texture, "logo", "Signs/logo");
    Add("kart");
    RunFrames(1);
    Add("kart"); // as each new configuration does
    const Path list = ResourceIndex::Folder() / "resourcesInfo";
    // After the flag, the version and the number of entries, an entry takes four lines, from the
    // tag to the path. Of the server's address just "/kart" is kept, and the tag that was added
    // twice stands there once.
    const std::string all = "0\nversion 2\n2\nlogo\n0\n0\nSigns/logo\nkart\n0\n1\n/kart\n";
    WaitUntil([&] { return ReadText(list) == all; });
    // A second request would need some frames to go out, so they are granted before counting.
    RunFrames(5);
    EXPECT_EQ(server.Requests().size(), 1u);
}

TEST_F(PromotedPictures, TheirNamesStayInTheirFolder) {
    // In turn: a name that climbs out of the folder, one that needs a subfolder, the name of the
    // list itself, one that would break the list's lines, and an empty one.
    for (std::string tag : {"../saves", "a/b", "resourcesInfo", "a\nb", ""}) {
        Expect("a promoted picture can't be called");
        EXPECT_FALSE(Add(tag)) << tag;
    }
}

TEST_F(PromotedPictures, TheListIsReadToItsLastLine) {
    struct Case {
        const char* text;
        bool onlyOnDemand;
        std::size_t resources;
    };
    // After the good list come another version, a count of 2 with one entry, a count that is no
    // number, and an empty file. A list that fails is dropped whole: the third and fourth begin
    // with "1", yet the flag stays false.
    for (const Case& each : {Case{"1\nversion 2\n1\nfox\n0\n0\nPictures/fox\n", true, 1},
                             {"0\nversion 1\n1\nfox\n0\n0\nPictures/fox\n", false, 0},
                             {"1\nversion 2\n2\nfox\n0\n0\nPictures/fox\n", false, 0},
                             {"1\nversion 2\nmany\n", false, 0},
                             {"", false, 0}}) {
        ASSERT_TRUE(WriteText(ResourceIndex::Folder() / "resourcesInfo", each.text));
        ResourceIndex index = ResourceIndex::Load();
        EXPECT_EQ(index.cacheOnlyOnDemand, each.onlyOnDemand) << each.text;
        EXPECT_EQ(index.resources.Size(), each.resources) << each.text;
    }
}

TEST_F(PromotedPictures, ForThisRunAloneEachIsFetchedOnceToo) {
    server.On("/fox", picture);
    auto noting = [this](const std::string& word) {
        return [this, word](PMResourceType type, const std::string& tag) {
            told += word + " " + tag + " " + ToText(int(type)) + ", ";
        };
    };
    Subscription loaded = PMResourcesManager::PMResourcesLoadedEvent.Add(noting("loaded"));
    Subscription failed = PMResourcesManager::FailToLoadUrlPMResourceEvent.Add(noting("failed"));
    Subscription missing = PMResourcesManager::FailToLoadPMResourceEvent.Add(noting("missing"));
    // The second call comes while the first is still loading and adds neither a request nor an
    // event.
    for (int i = 0; i < 2; ++i) PMResourcesManager::TryLoadResourceFromUrl("fox", server.Address("/fox"));
    EXPECT_EQ(Told(1), "loaded fox 1, ");
    PMResourcesManager::TryLoadResourceFromUrl("fox", server.Address("/fox"));
    EXPECT_EQ(std::exchange(told, ""), "loaded fox 1, ") << "answered inside the call";
    EXPECT_EQ(server.Requests().size(), 1u);
    // A tag counts within its type, so "fox" is not found under Bubbles.
    EXPECT_FALSE(PMResourcesManager::HaveResource(PMResourceType::Bubbles, "fox"));

    Expect("problem with connections");
    PMResourcesManager::TryLoadResourceFromUrl(PMResourceType::Bubbles, "owl", server.Address("/owl"));
    EXPECT_EQ(Told(1), "failed owl 0, ");
    PMResourcesManager::TryLoadResourceFromPath("cat", "Nowhere/cat");
    EXPECT_EQ(Told(1), "missing cat 1, ");
    // A call that names no type files its picture under Resources, so clearing that type takes
    // "fox" away.
    PMResourcesManager::ClearResources(PMResourceType::Resources);
    EXPECT_FALSE(PMResourcesManager::GetResource("fox"));
}

} // namespace
} // namespace PM
