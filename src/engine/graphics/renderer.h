#pragma once
// The window, or a picture of the same size where there is no display, and what is drawn on it. Both ways draw alike.
#include <glm/vec2.hpp>
#include <memory>
#include <string>

#include "engine/graphics/draw_list.h"
#include "engine/graphics/pixels.h"

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

namespace morvane::engine {

// Points measure the interface: the stage is always this wide, however many pixels that takes.
inline constexpr float kStageWidth = 540;

// A texture of its own that can be drawn on, and then shown like any picture.
class Texture {
 public:
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;
  glm::ivec2 Size() const { return size_; }
  Patch Whole() const { return {texture_, size_, {0, 0}, {1, 1}}; }

 private:
  friend class Renderer;
  Texture(SDL_Texture* texture, glm::ivec2 size) : texture_(texture), size_(size) {}
  SDL_Texture* texture_;
  glm::ivec2 size_;
};

// The player's window. The size is the one that it has while it is not maximised.
struct WindowPlace {
  glm::ivec2 size{540, 960};
  bool isMaximised = false;
};

class Renderer {
 public:
  struct Settings {
    std::string title;
    glm::ivec2 size{540, 960};
    bool isMaximised = false;
    bool offScreen = false;  // needs no display and no graphics card
  };
  explicit Renderer(const Settings& settings);  // throws where there is no OpenGL
  ~Renderer();
  Renderer(const Renderer&) = delete;
  Renderer& operator=(const Renderer&) = delete;

  // The stage, in pixels. It fills the window, but for a wide one, where it stands in the middle.
  glm::ivec2 Size() const { return size_; }
  glm::ivec2 Corner() const { return corner_; }  // in the window
  WindowPlace Place() const;
  float Scale() const { return size_.x / kStageWidth; }  // pixels for a point
  int RefreshRate() const;                               // pictures a second that the display can show
  void Resize(glm::ivec2 window);                        // as if the player had done it

  void BeginFrame();  // learns the size of the window and clears it
  // On the stage, or on a texture, which is cleared. `scale` makes all of it smaller.
  void Draw(const DrawList& list, Texture* on = nullptr, float scale = 1);
  void DrawBeside(const DrawList& list);     // also beyond the edges of the stage, before anything stands on it
  Pixels Read() const;                       // the stage as it is drawn by now
  void EndFrame();                           // shows it
  double Waited() const { return waited_; }  // seconds that the last frame stood still for the display

  std::unique_ptr<Texture> MakeTexture(glm::ivec2 size, bool drawnOn);  // empty when the driver refuses
  void Write(Texture& texture, glm::ivec2 corner, const Pixels& pixels);

 private:
  void FindStage();
  void WatchWindow();
  void Submit(const DrawList& list);
  void Finish();

  SDL_Window* window_ = nullptr;
  SDL_Renderer* renderer_ = nullptr;
  glm::ivec2 size_{0}, corner_{0};
  bool isMaximised_ = false;
  glm::ivec2 wanted_{0};                // the size in which the player left the window last time
  glm::ivec2 fitted_{0};                // that size, or less where this desktop has no room for it
  glm::ivec2 windowed_{0}, before_{0};  // the window's last two sizes while it was not maximised
  bool isOffScreen_;
  bool isToBeMaximised_;
  double waited_ = 0;
};

}  // namespace morvane::engine
