#pragma once
// A cut-out that stands in the world: it always faces the camera and casts a soft shadow.
#include "engine/stage/scenery.h"
#include "foundation/storage/archive.h"

namespace morvane::engine {

class Sprite : public Scenery {
 public:
  PictureRef sprite;
  bool shadow = true;
  // Which way its picture looks. It is mirrored when its object turns the other way; one that looks nowhere never is.
  enum class Looks : uint8_t { Nowhere, Left, Right };
  Looks looks = Looks::Nowhere;

  bool IsIn(Pass pass) const override;
  void Draw(const Sight& sight, const Seen& seen, Pass pass) const override;
  void Serialize(Archive& ar) override;

 private:
  void DrawShadow(const Sight& sight, const Seen& seen) const;
};
EnumNames NamesOf(Sprite::Looks);

}  // namespace morvane::engine
