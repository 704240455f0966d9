#include "engine/graphics/renderer.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <glm/common.hpp>
#include <glm/vector_relational.hpp>
#include <stdexcept>
#include <utility>

#include "foundation/base/log.h"

namespace morvane::engine {

static const Logger kLog("Renderer");

// Width over height. The stage keeps this shape, so that all of a screen is in sight in any window.
static constexpr float kStageShape = 9.f / 16;

static constexpr glm::ivec2 kLeastWindow = {351, 624};  // here the smallest notes are 9 pixels high
static constexpr int kTitleBar = 30;

static_assert(sizeof(Ink) == sizeof(SDL_Color));

Texture::~Texture() { SDL_DestroyTexture(texture_); }

// Colours are multiplied by alpha: so light can be added, too.
static SDL_BlendMode Multiplied() {
  return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                    SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

// Small desktops get a smaller window of the same shape, or of the usual one where that would be too narrow or too low.
static glm::ivec2 FitDesktop(glm::ivec2 size) {
  SDL_Rect desktop{0, 0, 1920, 1080};
  SDL_GetDisplayUsableBounds(0, &desktop);
  const glm::vec2 room(std::max(desktop.w, 1), std::max(desktop.h - 2 * kTitleBar, 1));
  // On a desktop with many small pixels the usual window grows. A size that the player has chosen stays.
  if (size == WindowPlace().size) size = glm::vec2(size) * std::max(1.f, room.y * 2 / 3 / static_cast<float>(size.y));
  const auto fit = [room](glm::vec2 wanted) {
    return glm::ivec2(wanted * std::min({1.f, room.x / wanted.x, room.y / wanted.y}));
  };
  const glm::ivec2 fitted = fit(glm::max(size, kLeastWindow));
  return glm::all(glm::greaterThanEqual(fitted, kLeastWindow)) ? fitted : fit(WindowPlace().size);
}

static void DressWindow(SDL_Window* window, glm::ivec2 size) {
  const glm::ivec2 least = glm::min(kLeastWindow, size);
  SDL_SetWindowMinimumSize(window, least.x, least.y);
  SDL_Surface* const icon = IMG_Load("content/pictures/icons/places/crystal_fountain.svg");
  if (!icon) return kLog.Warn(std::string("The window has no icon: ") + SDL_GetError());
  SDL_SetWindowIcon(window, icon);
  SDL_FreeSurface(icon);
}

[[noreturn]] static void Refuse(const std::string& why) {
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  throw std::runtime_error(why);
}

// Xlib would end the game without a word when the X server refuses OpenGL, as it does where a driver is broken.
static void OutliveRefusals() {
  using Handler = int (*)(void* display, void* error);
  void* const xlib = SDL_LoadObject("libX11.so.6");  // the one that SDL has already loaded
  void* const set = xlib ? SDL_LoadFunction(xlib, "XSetErrorHandler") : nullptr;
  if (set) reinterpret_cast<Handler (*)(Handler)>(set)([](void*, void*) { return 0; });
}

Renderer::Renderer(const Settings& settings)
    : isOffScreen_(settings.offScreen), isToBeMaximised_(settings.isMaximised) {
  // The game stays open for hours, beside others and by itself: the desktop keeps its effects, and may rest.
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
  SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
  SDL_SetHintWithPriority(SDL_HINT_RENDER_DRIVER, "opengl", SDL_HINT_OVERRIDE);
  if (isOffScreen_) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Refuse(std::string("No window: ") + SDL_GetError());
  if (!isOffScreen_ && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
    Refuse("No window: there is no display");  // or the game would go on unseen
  }
  if (!isOffScreen_) OutliveRefusals();

  Uint32 look = isOffScreen_ ? SDL_WINDOW_HIDDEN : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  wanted_ = settings.size;
  const glm::ivec2 size = windowed_ = fitted_ = isOffScreen_ ? wanted_ : FitDesktop(wanted_);
  window_ =
      SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y, look);
  if (!window_) Refuse(std::string("No window: ") + SDL_GetError());
  // Never SDL's software renderer, which cannot add light.
  renderer_ =
      SDL_CreateRenderer(window_, -1, SDL_RENDERER_ACCELERATED | (isOffScreen_ ? 0 : SDL_RENDERER_PRESENTVSYNC));
  if (!renderer_) Refuse("The game draws with OpenGL, and finds none. Debian has it in the package libgl1.");
  if (!isOffScreen_) DressWindow(window_, windowed_);
  FindStage();
}

Renderer::~Renderer() {
  SDL_DestroyRenderer(renderer_);
  SDL_DestroyWindow(window_);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

int Renderer::RefreshRate() const {
  SDL_DisplayMode mode;
  const bool isKnown = SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window_), &mode) == 0;
  return isKnown && mode.refresh_rate > 0 ? mode.refresh_rate : 60;
}

void Renderer::FindStage() {
  glm::ivec2 window{0};
  SDL_GetRendererOutputSize(renderer_, &window.x, &window.y);
  window = {std::max(window.x, 1), std::max(window.y, 1)};
  const glm::ivec2 most(std::lround(window.y * kStageShape), std::lround(window.x / kStageShape));
  size_ = {std::min(window.x, most.x), std::min(window.y, most.y)};
  corner_ = (window - size_) / 2;
}

// Some desktops tell a maximised window its size first, and later that it is maximised. When the desktop gives it the
// full screen, SDL only hears of the size.
void Renderer::WatchWindow() {
  const Uint32 flags = SDL_GetWindowFlags(window_);
  if (flags & SDL_WINDOW_MINIMIZED) return;
  glm::ivec2 size{0};
  SDL_GetWindowSize(window_, &size.x, &size.y);
  SDL_Rect display{};
  SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(window_), &display);
  isMaximised_ = flags & SDL_WINDOW_MAXIMIZED || size == glm::ivec2(display.w, display.h);
  if (!isMaximised_ && size != windowed_) before_ = std::exchange(windowed_, size);
}

WindowPlace Renderer::Place() const {
  glm::ivec2 size{0};
  SDL_GetWindowSize(window_, &size.x, &size.y);
  const glm::ivec2 last = isMaximised_ && size == windowed_ && before_.x > 0 ? before_ : windowed_;
  // What this desktop made of the size is no choice of the player's: the next one may have other room.
  return {last == fitted_ ? wanted_ : last, isMaximised_};
}

void Renderer::Resize(glm::ivec2 window) {
  SDL_SetWindowSize(window_, window.x, window.y);
  FindStage();
}

static double SecondsSince(std::chrono::steady_clock::time_point begun) {
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - begun).count();
}

void Renderer::BeginFrame() {
  WatchWindow();
  FindStage();
  const auto begun = std::chrono::steady_clock::now();
  Finish();  // here some drivers wait for the display
  waited_ = SecondsSince(begun);
  SDL_SetRenderDrawColor(renderer_, 0x14, 0x1a, 0x2e, 255);
  SDL_RenderClear(renderer_);
}

void Renderer::Draw(const DrawList& list, Texture* on, float scale) {
  SDL_SetRenderTarget(renderer_, on ? on->texture_ : nullptr);
  if (on) {
    SDL_SetRenderDrawColor(renderer_, 0, 0, 0, 0);
    SDL_RenderClear(renderer_);
  }
  const SDL_Rect stage{corner_.x, corner_.y, size_.x, size_.y};
  SDL_RenderSetViewport(renderer_, on ? nullptr : &stage);
  SDL_RenderSetScale(renderer_, scale, scale);
  Submit(list);
  SDL_RenderSetScale(renderer_, 1, 1);
}

void Renderer::DrawBeside(const DrawList& list) {
  SDL_SetRenderTarget(renderer_, nullptr);
  SDL_RenderSetViewport(renderer_, nullptr);
  Submit(list);
}

void Renderer::Submit(const DrawList& list) {
  for (const DrawList::Call& call : list.Calls()) {
    if (call.clip) {
      const int x = static_cast<int>(std::lround(call.clip->x)), y = static_cast<int>(std::lround(call.clip->y));
      const SDL_Rect clip{x, y, static_cast<int>(std::lround(call.clip->Right())) - x,
                          static_cast<int>(std::lround(call.clip->Bottom())) - y};
      SDL_RenderSetClipRect(renderer_, &clip);
    }
    const Vertex& first = list.Vertices()[call.firstVertex];
    SDL_RenderGeometryRaw(renderer_, call.texture, &first.place.x, sizeof(Vertex),
                          reinterpret_cast<const SDL_Color*>(&first.ink), sizeof(Vertex), &first.onTexture.x,
                          sizeof(Vertex), call.endVertex - call.firstVertex, list.Indices().data() + call.firstIndex,
                          call.endIndex - call.firstIndex, sizeof(int));
    if (call.clip) SDL_RenderSetClipRect(renderer_, nullptr);
  }
}

Pixels Renderer::Read() const {
  Pixels pixels(size_);
  const SDL_Rect stage{corner_.x, corner_.y, size_.x, size_.y};
  SDL_SetRenderTarget(renderer_, nullptr);
  SDL_RenderSetViewport(renderer_, &stage);
  if (SDL_RenderReadPixels(renderer_, nullptr, SDL_PIXELFORMAT_ARGB8888, pixels.argb.data(), size_.x * 4) != 0) {
    kLog.Error(std::string("Cannot read the picture: ") + SDL_GetError());
    return {};
  }
  for (uint32_t& p : pixels.argb) p |= 0xff000000u;
  return pixels;
}

// Drivers draw when they like, unless somebody asks for a pixel.
void Renderer::Finish() {
  SDL_SetRenderTarget(renderer_, nullptr);
  SDL_RenderSetViewport(renderer_, nullptr);
  if (isOffScreen_) return;
  // The lowest one, where OpenGL begins to count: while the window grows, the driver may not have the upper ones yet.
  SDL_Rect corner{0, 0, 1, 1};
  SDL_GetRendererOutputSize(renderer_, nullptr, &corner.y);
  corner.y = std::max(corner.y - 1, 0);
  uint32_t pixel = 0;
  SDL_RenderReadPixels(renderer_, &corner, SDL_PIXELFORMAT_ARGB8888, &pixel, sizeof pixel);
}

void Renderer::EndFrame() {
  Finish();
  const auto drawn = std::chrono::steady_clock::now();
  SDL_RenderPresent(renderer_);
  waited_ += SecondsSince(drawn);
  // Not at once: under Wayland the window would stay without a height.
  if (std::exchange(isToBeMaximised_, false)) SDL_MaximizeWindow(window_);
}

std::unique_ptr<Texture> Renderer::MakeTexture(glm::ivec2 size, bool drawnOn) {
  SDL_Texture* const texture =
      SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ARGB8888,
                        drawnOn ? SDL_TEXTUREACCESS_TARGET : SDL_TEXTUREACCESS_STATIC, size.x, size.y);
  if (!texture) {
    kLog.Error(std::string("Cannot make a texture: ") + SDL_GetError());
    return nullptr;
  }
  SDL_SetTextureBlendMode(texture, Multiplied());
  return std::unique_ptr<Texture>(new Texture(texture, size));
}

void Renderer::Write(Texture& texture, glm::ivec2 corner, const Pixels& pixels) {
  const SDL_Rect place{corner.x, corner.y, pixels.size.x, pixels.size.y};
  SDL_UpdateTexture(texture.texture_, &place, pixels.argb.data(), pixels.size.x * 4);
}

}  // namespace morvane::engine
