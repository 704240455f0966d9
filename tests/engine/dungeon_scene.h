#pragma once
// A dungeon with five areas and its fountain, put together by hand: to look at the drawing, and to time it.
#include <cmath>
#include <map>
#include <memory>
#include <string>

#include "engine/scene/group.h"
#include "engine/scene/world.h"
#include "engine/stage/camera.h"
#include "engine/stage/ground.h"
#include "engine/stage/lamplight.h"
#include "engine/stage/sprite.h"

namespace morvane::engine {

class DungeonScene {
 public:
  explicit DungeonScene(World& world) : root(world.AddScene("dungeon")) {
    MakeCamera();
    MakeGround();
    for (const Area& area : kAreas) MakeArea(area);
    MakeFountain();
    Fill();
  }

  const Picture& Get(const std::string& path) {
    std::unique_ptr<Picture>& picture = pictures_[path];
    if (!picture) {
      picture = std::make_unique<Picture>();
      picture->path = "content/pictures/" + path + ".svg";
    }
    return *picture;
  }

  SceneObject& root;
  Camera* camera = nullptr;

 private:
  struct Area {
    glm::vec2 at;
    bool isOpen;
  };
  static constexpr Area kAreas[] = {{{-3.5f, 8.65f}, true},
                                    {{3.56f, 9.67f}, false},
                                    {{-3.5f, -2.8f}, true},
                                    {{3.56f, -1.65f}, true},
                                    {{0.06f, -9.8f}, true}};
  static constexpr glm::vec2 kFountain{0.06f, 4.07f};

  SceneObject& Add(SceneObject& parent, glm::vec3 at, float scale = 1) {
    SceneObject& object = parent.AddChild("part");
    object.place.position = at;
    object.place.scale = glm::vec3(scale);
    return object;
  }
  Sprite& AddSprite(SceneObject& parent, const std::string& path, glm::vec2 at, float scale = 1, float height = 0) {
    Sprite& sprite = Add(parent, {at.x, height, at.y}, scale).Add<Sprite>();
    sprite.sprite = &Get(path);
    return sprite;
  }
  void Pose(Sprite& sprite, const char* joint, float turn, float lean = 0) {
    sprite.Object().motion.limbs = {{joint, turn}};
    sprite.Object().motion.turn = lean;
  }
  void Mirror(Sprite& sprite) {
    sprite.looks = Sprite::Looks::Left;
    sprite.Object().place.rotation = Turned(0, 90);
  }
  void AddLight(SceneObject& parent, glm::vec3 at, Color color, float radius, float strength, bool flat, bool covers) {
    Lamplight& light = Add(parent, at).Add<Lamplight>();
    light.color = color;
    light.radius = radius;
    light.strength = strength;
    light.flat = flat;
    light.covers = covers;
  }

  void MakeCamera() {
    SceneObject& object = root.AddChild("camera");
    object.place.rotation = Turned(40, 0);
    object.place.position = object.place.Forward() * -44.5f;
    camera = &object.Add<Camera>();
    camera->lensShift = {0, -0.07f};
    camera->fogStart = 47;
    camera->fogEnd = 86;
    camera->haze = 0.8f;
    camera->vignette = 0.85f;
  }

  void MakeGround() {
    Ground& ground = Add(root, {0, 0, 15.3f}, 2.29f).Add<Ground>();
    ground.sprite = &Get("world/cellar/cellar_ground");
    ground.repeat = {3, 5};
    for (const Area& area : kAreas) {
      const glm::vec2 way = kFountain - area.at;
      const float length = glm::length(way), step = 4.45f;
      for (float along = 3.15f; along < length - 1.9f; along += step) {
        const glm::vec2 at = area.at + way / length * (along + step / 2);
        SceneObject& object = Add(root, {at.x, 0, at.y}, 2.2f);
        object.place.rotation = Turned(0, glm::degrees(std::atan2(-way.y, way.x)));
        Ground& path = object.Add<Ground>();
        path.sprite = &Get("world/cellar/cellar_path");
        path.color = area.isOpen ? Color{255, 240, 250, 255} : Color{130, 140, 190, 255};
      }
    }
  }

  void AddFloor(SceneObject& parent, glm::vec2 at, float radius) {
    Ground& floor = Add(parent, {at.x, 0, at.y}, 2 * radius / (200 / kPictureUnits)).Add<Ground>();
    floor.sprite = &Get("world/cellar/cellar_floor");
    floor.cardboard = true;
  }

  void MakeArea(const Area& area) {
    SceneObject& object = root.AddChild("area");
    if (!area.isOpen) object.Add<Group>().color = {0x78, 0x87, 0xcd, 255};
    constexpr float kRadius = 3.02f;
    AddFloor(object, area.at, kRadius);
    AddSprite(object, "world/cellar/cellar_wall", area.at + glm::vec2(0, 2.35f), 1.06f).shadow = false;
    if (!area.isOpen) return;
    const glm::vec3 lit(area.at.x - 0.25f, 0, area.at.y + 0.25f);
    AddLight(object, lit, {0xff, 0xd0, 0x88, 255}, kRadius * 1.15f, 0.4f, true, true);
    AddLight(object, lit, {0xff, 0x7a, 0x2c, 255}, kRadius * 1.25f, 0.2f, true, false);
  }

  void AddLantern(glm::vec2 at, bool mirrored = false) {
    Sprite& lantern = AddSprite(root, "world/cellar/lantern", at);
    if (mirrored) Mirror(lantern);
    AddLight(root, {at.x + (mirrored ? -0.13f : 0.13f), 1.53f, at.y - 0.01f}, {0xff, 0xa2, 0x3c, 255}, 1.5f, 0.45f,
             false, false);
  }

  void MakeFountain() {
    AddFloor(root, kFountain, 2.35f);
    AddLight(root, {kFountain.x, 0, kFountain.y}, {0x8f, 0xe8, 0xff, 255}, 3, 0.6f, true, true);
    AddSprite(root, "world/fountain", kFountain - glm::vec2(0, 0.2f), 1.08f);
    AddLight(root, {kFountain.x, 2.8f, kFountain.y - 0.3f}, {0x4f, 0xb8, 0xff, 255}, 2.6f, 0.4f, false, false);
  }

  void Fill() {
    const auto at = [](int area, float x, float z) { return kAreas[area].at + glm::vec2(x, z) / 1.572f; };
    Pose(AddSprite(root, "heroes/guardian", at(0, -1.9f, 0.2f)), "arm", -14);
    AddSprite(root, "enemies/rat", at(0, 1.2f, 1.5f));
    Pose(AddSprite(root, "enemies/rat", at(0, 2.1f, -0.7f)), "arm", 12);
    AddSprite(root, "world/pile_middle", at(0, 0.6f, -3.1f));
    AddLantern(at(0, -4.2f, 0.9f));

    const Color dim{0x78, 0x87, 0xcd, 255};
    AddSprite(root, "world/cellar/barrels", at(1, -2.1f, 1.2f)).color = dim;
    AddSprite(root, "world/cellar/broken_pillar", at(1, 2.2f, 1)).color = dim;

    AddSprite(root, "heroes/mage", at(3, -2.1f, 0.3f));
    AddSprite(root, "enemies/bat", at(3, 0.9f, 2), 1, 0.76f);
    AddSprite(root, "enemies/candle_imp", at(3, 1.9f, -0.9f));
    AddSprite(root, "world/pile_small", at(3, -0.5f, -3.3f), 1.1f);
    AddLantern(at(3, 3.7f, 2.6f), true);

    Pose(AddSprite(root, "heroes/warrior", at(2, -1.7f, 0.5f)), "arm", 24, 5);
    AddSprite(root, "enemies/cup_crab", at(2, 1.7f, 1.6f));
    Pose(AddSprite(root, "enemies/cup_crab", at(2, 2.2f, -1.3f)), "weapon", -14);
    AddSprite(root, "world/pile_large", at(2, -0.9f, -3.1f), 0.95f);
    AddLantern(at(2, 4.3f, 0.6f), true);

    AddSprite(root, "heroes/thief", at(4, -1.9f, 0.4f));
    AddSprite(root, "enemies/rat", at(4, 1.6f, 0.2f));
    Pose(AddSprite(root, "enemies/rat", at(4, 2.6f, 1.9f)), "arm", 10);
    AddSprite(root, "world/pile_middle", at(4, -0.4f, -2.9f));
    AddSprite(root, "world/cellar/barrels", at(4, 4.4f, 0.3f), 0.95f);
    AddLantern(at(4, -4.3f, 0.8f));

    AddSprite(root, "world/cellar/mushrooms", {-5.98f, 2.93f}, 0.9f);
    AddSprite(root, "world/cellar/mushrooms", {5.92f, 4.33f}, 0.9f);
    AddSprite(root, "world/cellar/mushrooms", {-4.2f, -8.27f});
    AddSprite(root, "world/pile_small", {4.58f, -7.3f}, 0.8f);
    for (int i = -1; i <= 1; ++i) {
      Sprite& wall = AddSprite(root, "world/cellar/cellar_wall", {i * 5.34f, 15.6f}, 1.35f);
      wall.shadow = false;
      wall.Object().Add<Group>().flash = {0.35f, 0.47f, 0.72f, 0.4f};  // lost in the fog
    }
    for (const float t : {0.47f, 0.72f}) {
      const glm::vec2 from = at(4, -0.4f, -2.9f), way = kFountain - from;
      const glm::vec2 spot = from + way * t;
      AddSprite(root, "world/wisp", spot, 0.6f, 1.5f);
    }
  }

  std::map<std::string, std::unique_ptr<Picture>> pictures_;
};

}  // namespace morvane::engine
