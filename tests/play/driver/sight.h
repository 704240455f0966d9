#pragma once
// What a player sees on the screen, by the names that designers and tutorials know it by.
#include <glm/vec2.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/engine.h"

namespace morvane::app {

// Null when it is not shown, and why not.
SceneObject* Find(const Engine& engine, std::string_view name, std::string& why);

// Where a finger can touch it. Else what is in the way.
glm::vec2 Reach(const Engine& engine, SceneObject& thing, std::string& obstacle);

// The texts that are read on it, without their little pictures.
std::vector<std::string> TextsOn(SceneObject& thing);

// Everything that a finger can touch now, and where.
struct Reachable {
  SceneObject* thing;
  glm::vec2 at;
};
std::vector<Reachable> FindReachable(const Engine& engine);
// Under which `Find` finds it again.
std::string NameOf(const Engine& engine, const SceneObject& thing);
// The same by name, with the texts that are read there.
std::vector<std::string> ListReachable(const Engine& engine);

}  // namespace morvane::app
