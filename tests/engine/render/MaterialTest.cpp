/*
 * Checks that materials keep their values when the shader changes, that pictures survive being
 * written and read while oversized or damaged ones are refused, and that quality steps change the
 * right settings. Refusals show as empty references or false, not as exceptions.
 */
#include "engine/render/Material.h"
#include "engine/render/PictureFile.h"
#include "engine/render/Quality.h"
#include "tests/support/EngineTest.h"

namespace engine {
namespace {

class MaterialTest : public EngineTest {};

TEST_F(MaterialTest, KeepsValuesThroughAnotherShader) {
    PropertyId color = PropertyId::Of("_Color"), tint = PropertyId::Of("_TintColor"),
               snow = PropertyId::Of("_Snow");
    Ref<Material> material = resources.Load<Material>("Materials/Main");
    ASSERT_TRUE(material);
    Ref<Material> own = material->Copy();
    EXPECT_TRUE(own->name.starts_with(material->name));
    EXPECT_NE(own->Id(), material->Id());
    own->SetColor(Color::Red());
    own->Set(tint, Color::Blue()); // lit has none
    EXPECT_FALSE(own->Has(tint));
    // A property the shader lacks reads as clear instead of failing.
    EXPECT_EQ(own->GetColor(tint), Color::Clear());
    EXPECT_EQ(own->GetFloat(snow), 1);
    Ref<Shader> before = own->GetShader();
    own->SetShader(Shader::Find("Custom/TransparentColor"));
    EXPECT_EQ(own->GetShader()->Name(), "ghost");
    // The red is out of reach under this shader but not lost: it returns with the old shader
    // below.
    EXPECT_EQ(own->GetColor(color), Color::Clear());
    own->SetShader(before);
    EXPECT_EQ(own->Color(), Color::Red());
    EXPECT_EQ(material->Color(), Color::White());
    EXPECT_FALSE(Shader::Find("Custom/Nothing"));
}

TEST_F(MaterialTest, PicturesSurviveTheirFileAndTooLargeOnesAreRefused) {
    Texture picture(3, 2, {10, 20, 30, 255});
    picture.SetPixel(2, 1, {255, 0, 0, 128});
    Bytes png = WritePng(picture);
    Ref<Texture> back = ReadPictureNow(png);
    ASSERT_TRUE(back);
    EXPECT_TRUE(std::ranges::equal(back->Pixels(), picture.Pixels()));
    Ref<Texture> small = ReadPictureNow(WriteJpeg(picture, 88));
    ASSERT_TRUE(small);
    // JPEG loses detail, so the size is compared and not the pixels.
    EXPECT_EQ(small->Width(), 3);

    // A width of 2 billion in the head of a file of a few bytes.
    png[16] = 0x7f;
    EXPECT_FALSE(ReadPictureNow(png));
    // The picture has 3 * 2 = 6 pixels, one more than the limit of 5.
    EXPECT_FALSE(ReadPictureNow(WritePng(picture), {true, 5}));
    EXPECT_FALSE(ReadPictureNow(AsBytes("<html>")));
}

TEST_F(MaterialTest, APictureThatHoldsMoreThanItsHeadClaimsIsRefused) {
    Bytes png = WritePng(Texture(1024, 1024, {0, 0, 0, 0}));
    ASSERT_TRUE(ReadPictureNow(png, {true, 1024 * 1024}));
    // Width and height now both read 1, which is within the limit, while the packed data still
    // hold 1024 rows.
    for (std::size_t side : {16, 20}) std::ranges::copy(Bytes{0, 0, 0, 1}, png.begin() + side);
    EXPECT_FALSE(ReadPictureNow(png, {true, 1024 * 1024}));
}

TEST_F(MaterialTest, QualityIsChosenByNameOrStep) {
    EXPECT_EQ(Quality::Names(), (std::vector<std::string>{"Lowest", "Low", "Medium", "High", "Ultra"}));
    EXPECT_EQ(Quality::Level(), 2);
    EXPECT_TRUE(Quality::Set("High"));
    EXPECT_FALSE(Quality::Set("Best"));
    EXPECT_EQ(Quality::Read("ShadowDistance"), "120");
    EXPECT_EQ(Quality::Read("AntiAliasing"), "4");
    Quality::Increase(false);
    // High is step 3, so the first call reaches 4, the last step, and this one must stay there.
    Quality::Increase(false);
    EXPECT_EQ(Quality::Level(), 4);
    EXPECT_EQ(Quality::Read("AntiAliasing"), "4"); // expensive to change
    EXPECT_EQ(Quality::Read("Colour"), "");
}

} // namespace
} // namespace engine
