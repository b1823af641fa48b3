/*
 * Reads a creative with its list of pictures and picks the picture that suits a given screen.
 * CreativeRow::Read checks the type first, since the type decides which numbers the row and its
 * pictures must have. For then sends each type to one of three choosers and returns a copy of the
 * creative with the chosen link filled in. The stored row never changes, so it can be asked again
 * whenever the screen does.
 */
#include "pluginmanager/crosspromo/PMCrossPromoCreative.h"

#include "engine/base/Number.h"
#include "pluginmanager/common/Numbers.h"

namespace PM {

using namespace engine;

using Type = PMCrossPromoCreativeType;

namespace {

// Used for ratios and for pixel heights alike. A ratio written as 1.78 matches 1920 / 1080 =
// 1.7778, whereas for heights it practically demands equality.
constexpr float tolerance = 0.01f;

bool IsNear(float a, float b) {
    return std::abs(a - b) <= tolerance;
}

} // namespace

const JsonValue& ElementOf(const JsonValue& list, std::size_t place) {
    if (place < list.Items().size()) return list.Items()[place];
    // The list is quoted in the message, cut to 100 characters so that a large one doesn't flood
    // the log.
    throw std::runtime_error("a list with an element " + ToText(std::uint64_t(place)) +
                             " is needed in place of " + list.Write().substr(0, 100));
}

float NumberOf(const JsonValue& list, std::size_t place) {
    const JsonValue& element = ElementOf(list, place);
    if (std::optional<float> number = NumberIn(element.Text())) return *number;
    throw std::runtime_error("a number is needed in place of " + element.Write().substr(0, 100));
}

// Fullscreen and Rect both count as interstitials, and no type gives a video kind.
PromotionKind PMCrossPromoCreative::Kind() const {
    if (type == Type::Banner) return PromotionKind::Banner;
    return type == Type::ScreenAd ? PromotionKind::ScreenAd : PromotionKind::Interstitial;
}

std::optional<CreativeRow> CreativeRow::Read(const JsonValue& row, std::size_t place,
                                             const std::string& imageDomain) {
    CreativeRow read;
    PMCrossPromoCreative& creative = read.creative;
    creative.id = ToText(std::uint64_t(place));
    // The element must exist, but one that is no number counts as 100 percent, that is 1.
    creative.chance = NumberIn(ElementOf(row, 0).Text()).value_or(100) / 100;
    // An unreadable type becomes -1 and is refused by the range check like any unknown number.
    // That skips only this creative, whereas a missing element throws.
    int type = ParseInt(ElementOf(row, 2).Text()).value_or(-1);
    if (type < int(Type::Fullscreen) || type > int(Type::ScreenAd)) return std::nullopt;
    creative.type = Type(type);
    bool isScreenAd = creative.type == Type::ScreenAd;
    if (isScreenAd) {
        // Percentages become shares: 50 and 25 give (0.5, 0.25).
        creative.position = Vector2(NumberOf(row, 3), NumberOf(row, 4)) / 100;
        creative.screenAdHeight = NumberOf(row, 5) / 100;
        creative.alignment = PMCrossPromoCreativeAlignment(int(NumberOf(row, 6)));
    }
    const JsonValue& pictures = ElementOf(row, 1);
    if (pictures.Kind() != JsonKind::List) throw std::runtime_error("a creative has no list of pictures");
    for (const JsonValue& picture : pictures.Items()) {
        // Only what the chooser of this type compares is read; the rest stays 0 and may be
        // anything in the document. Screen ads go without a ratio, Rect and Banner without a
        // height.
        read.pictures.push_back(
            {.ratio = isScreenAd ? 0 : NumberOf(picture, 0),
             .width = NumberOf(picture, 1),
             .height = isScreenAd || creative.type == Type::Fullscreen ? NumberOf(picture, 2) : 0,
             .link = imageDomain + ElementOf(picture, 3).Text()});
    }
    return read;
}

std::optional<PMCrossPromoCreative> CreativeRow::For(IntVector2 size) const {
    Vector2 screen(size);
    const Picture* chosen = nullptr;
    switch (creative.type) {
    case Type::Fullscreen: chosen = ChooseFullscreen(screen); break;
    // Only its orientation counts: a wide screen has the ratio 0.
    case Type::Rect: chosen = ChooseNearest(screen, float(size.y / std::max(size.x, 1)), true); break;
    // A banner is taken to be as wide as the screen and a tenth as high: 1080 x 1920 asks for 192
    // / 1080, about 0.18.
    case Type::Banner: chosen = ChooseNearest(screen, 0.1f * screen.y / screen.x, false); break;
    case Type::ScreenAd: chosen = ChooseScreenAd(screen); break;
    }
    if (!chosen) return std::nullopt;
    // The copy keeps id, chance and placement.
    PMCrossPromoCreative fitting = creative;
    fitting.link = chosen->link;
    return fitting;
}

// One of exactly this size, or else the last of this shape.
const CreativeRow::Picture* CreativeRow::ChooseFullscreen(Vector2 screen) const {
    const Picture* chosen = nullptr;
    for (const Picture& picture : pictures) {
        if (picture.width == screen.x && picture.height == screen.y) return &picture;
        // No return here, since an exact size may still follow. On 1080 x 1920, of 720 x 1280 and
        // then 1440 x 2560 the later one wins.
        if (IsNear(picture.ratio, screen.y / screen.x)) chosen = &picture;
    }
    return chosen;
}

// The one whose shape comes nearest, and among those of this very shape the one whose width does.
const CreativeRow::Picture* CreativeRow::ChooseNearest(Vector2 screen, float ratio,
                                                       bool keepsOrientation) const {
    const Picture* chosen = nullptr;
    // Lies outside the ratios asked for, which are not negative, so nothing counts as matched at
    // the start. It also sets a limit: for a wanted 0.18, a picture of another shape must be less
    // than 1.18 away to be taken at all.
    float best = -1;
    for (const Picture& picture : pictures) {
        bool isOfShape = IsNear(picture.ratio, ratio);
        bool isBetter = isOfShape;
        // True only once a picture of the right shape was taken, so `chosen` is not null here.
        // From then on width decides: on a screen 1080 wide, a width of 1000 (80 off) replaces 640
        // (440 off).
        if (IsNear(best, ratio)) {
            isBetter = isOfShape && std::abs(screen.x - picture.width) < std::abs(screen.x - chosen->width);
        } else if (!isOfShape) {
            // Turned means that the two ratios lie on different sides of 1. For a wanted 0, a
            // picture of 1.33 is refused and one of 0.75 may be taken.
            bool isTurned = keepsOrientation && !(ratio >= 1 && picture.ratio >= 1) &&
                            !(ratio <= 1 && picture.ratio <= 1);
            isBetter = !isTurned && std::abs(ratio - picture.ratio) < std::abs(ratio - best);
        }
        if (!isBetter) continue;
        chosen = &picture;
        // Storing the wanted ratio itself marks the shape as found and switches the next rounds to
        // comparing widths.
        best = isOfShape ? ratio : picture.ratio;
    }
    return chosen;
}

// One of the right height, or else the first that is not wider than the screen once it is scaled to it.
const CreativeRow::Picture* CreativeRow::ChooseScreenAd(Vector2 screen) const {
    // On a screen 1920 high, a share of 0.25 asks for 480 pixels.
    float height = screen.y * creative.screenAdHeight;
    const Picture* chosen = nullptr;
    for (const Picture& picture : pictures) {
        if (IsNear(picture.height, height)) {
            // A picture of the right height that is too wide is dropped for good; the scaled
            // branch doesn't look at it again.
            if (picture.width <= screen.x) return &picture;
        } else if (!chosen && height * picture.width / picture.height <= screen.x) {
            // Kept while the loop goes on looking for the right height. For 480 pixels on a screen
            // 1080 wide, 300 x 100 would grow to 1440 and is refused, while 200 x 100 grows to 960
            // and fits.
            chosen = &picture;
        }
    }
    return chosen;
}

} // namespace PM
