#include "engine/render/PictureAtlas.h"

#include "engine/base/InParallel.h"
#include "engine/render/Curtain.h"
#include "engine/render/Screen.h"
#include "engine/render/drawing/GpuTextures.h"

namespace engine {
namespace {

constexpr int margin = 4;    // clear or repeated pixels around a picture, for its smaller copies
constexpr int largest = 512; // pixels of a side; larger pictures stay alone
constexpr Color32 clear = {255, 255, 255, 0};
constexpr int mostPages = 4;  // before everything is drawn anew
constexpr int shelfStep = 16; // heights of shelves, so that pictures of like height share one

int generation = 1;

// A row of pictures side by side.
struct AtlasShelf {
    int y = 0;
    int height = 0;
    int used = 0;
};

struct Page {
    Ref<PaintedTexture> texture;
    std::vector<AtlasShelf> shelves;
    int used = 0; // height of all shelves
};

struct AtlasCopy {
    Handle<Texture> source;
    std::uint32_t version = 0;
    PictureAtlas::Place place;
};

std::vector<Page>& Pages() {
    static auto& pages = *new std::vector<Page>;
    return pages;
}

std::unordered_map<Identity, AtlasCopy>& Copies() {
    static auto& copies = *new std::unordered_map<Identity, AtlasCopy>;
    return copies;
}

// By a hash of size and pixels: a picture that is loaded again with its scene finds its old place.
std::unordered_map<std::size_t, PictureAtlas::Place>& PlacesByPixels() {
    static auto& places = *new std::unordered_map<std::size_t, PictureAtlas::Place>;
    return places;
}

PictureAtlas::Place PlaceOfPixels(const Texture& texture) {
    std::span<const Color32> pixels = texture.Pixels();
    std::string_view bytes(reinterpret_cast<const char*>(pixels.data()), pixels.size_bytes());
    std::size_t hash = std::hash<std::string_view>()(bytes) * 31 + std::size_t(texture.Width());
    auto [entry, isNew] = PlacesByPixels().try_emplace(hash);
    if (isNew) entry->second = PictureAtlas::Add(texture.Width(), texture.Height(), pixels, true);
    texture.ForgetPixels();
    return entry->second;
}

AtlasShelf* FindShelf(Page& page, int width, int height) {
    int shelfHeight = (height + shelfStep - 1) / shelfStep * shelfStep;
    for (AtlasShelf& shelf : page.shelves) {
        if (shelf.height == shelfHeight && shelf.used + width <= PictureAtlas::pageSize) return &shelf;
    }
    if (page.used + shelfHeight > PictureAtlas::pageSize) return nullptr;
    page.shelves.push_back({page.used, shelfHeight, 0});
    page.used += shelfHeight;
    return &page.shelves.back();
}

Page& AddPage() {
    Page& added = Pages().emplace_back();
    added.texture = Make<PaintedTexture>(PictureAtlas::pageSize, PictureAtlas::pageSize);
    added.texture->name = "Shared pictures";
    added.texture->SetWrap(TextureWrap::Clamp);
    return added;
}

// Two at once: the second would soon cost a frame some 35 ms, and now there is no picture yet that could
// stand still.
void AddFirstPages() {
    AddPage();
    Texture& second = *AddPage().texture;
    if (Screen::IsOpen()) GpuTextures::Prepare(second, true);
}

std::pair<int, AtlasShelf*> FindRoom(int width, int height) {
    std::vector<Page>& pages = Pages();
    if (pages.empty() && generation == 1) AddFirstPages();
    for (std::size_t i = 0; i < pages.size(); ++i) {
        if (AtlasShelf* shelf = FindShelf(pages[i], width, height)) return {int(i), shelf};
    }
    return {int(pages.size()), FindShelf(AddPage(), width, height)};
}

// The next page costs a frame some 35 ms, so it is begun early where nobody sees that: behind a curtain.
void PrepareNextPage() {
    std::vector<Page>& pages = Pages();
    bool isWanted = !pages.empty() && pages.back().used > PictureAtlas::pageSize / 2;
    if (!isWanted || int(pages.size()) >= mostPages || !Curtain::IsClosed()) return;
    Texture& texture = *AddPage().texture;
    if (Screen::IsOpen()) GpuTextures::Prepare(texture, true);
}

} // namespace

PictureAtlas::Place PictureAtlas::Add(int width, int height, std::span<const Color32> pixels,
                                      bool spreadsEdge) {
    if (width <= 0 || height <= 0 || width > pageSize - 2 * margin || height > pageSize - 2 * margin)
        return {};
    auto onGrid = [](int size) {
        return (size + GpuTextures::paintGrid - 1) / GpuTextures::paintGrid * GpuTextures::paintGrid;
    };
    int fullWidth = onGrid(width + 2 * margin);
    int fullHeight = onGrid(height + 2 * margin);
    auto [index, shelf] = FindRoom(fullWidth, fullHeight);
    PaintedTexture& texture = *Pages()[std::size_t(index)].texture;
    int left = shelf->used;
    int bottom = shelf->y;
    shelf->used += fullWidth;
    std::vector<Color32> cell;
    cell.reserve(std::size_t(fullWidth) * fullHeight);
    for (int y = -margin; y < fullHeight - margin; ++y) {
        auto row = pixels.begin() + std::ptrdiff_t(std::clamp(y, 0, height - 1)) * width;
        for (int x = -margin; x < fullWidth - margin; ++x) {
            bool isInside = x >= 0 && x < width && y >= 0 && y < height;
            cell.push_back(isInside || spreadsEdge ? row[std::clamp(x, 0, width - 1)] : clear);
        }
    }
    texture.Paint(left, bottom, fullWidth, fullHeight, std::move(cell));
    constexpr float unit = 1.0f / pageSize;
    return {index,
            {float(left + margin) * unit, float(bottom + margin) * unit, float(width) * unit,
             float(height) * unit}};
}

PictureAtlas::Place PictureAtlas::Find(const Texture& texture) {
    bool isSmall = texture.Width() <= largest && texture.Height() <= largest;
    if (!isSmall || !texture.HasPixels() || texture.Filter() == TextureFilter::Nearest) return {};
    if (texture.Wrap() != TextureWrap::Clamp && &texture != Texture::White().Get()) return {};
    if (auto known = Copies().find(texture.Identity()); known != Copies().end()) {
        // One that changes while it is shown stays alone from then on.
        return known->second.version == texture.Version() ? known->second.place : Place();
    }
    std::erase_if(Copies(), [](const auto& copy) { return !copy.second.source; });
    Place place = PlaceOfPixels(texture);
    Copies()[texture.Identity()] = {const_cast<Texture*>(&texture), texture.Version(), place};
    return place;
}

void PictureAtlas::ReadTogether(std::span<const Ref<Texture>> textures) {
    std::vector<Ref<Texture>> unread;
    for (const Ref<Texture>& texture : textures) {
        bool isKnown = Copies().contains(texture->Identity()) || GpuTextures::IsUploaded(*texture);
        if (!isKnown && std::ranges::find(unread, texture) == unread.end()) unread.push_back(texture);
    }
    if (!unread.empty()) InParallel(unread.size(), [&](std::size_t i) { unread[i]->Pixels(); });
}

Ref<Texture> PictureAtlas::Page(int index) {
    bool isThere = index >= 0 && index < int(Pages().size()); // not one from before the renewal
    return isThere ? Pages()[std::size_t(index)].texture : Texture::White();
}

void PictureAtlas::RenewIfFull() {
    if (int(Pages().size()) <= mostPages) return PrepareNextPage();
    Pages().clear();
    Copies().clear();
    PlacesByPixels().clear();
    ++generation;
}

int PictureAtlas::Generation() {
    return generation;
}

} // namespace engine
