#include "foundation/storage/typed_value.h"

namespace morvane::foundation {

// A default value of the type with this number; the unknown one when there is no such type.
template <size_t... I>
static auto Make(size_t type, std::index_sequence<I...>) {
  decltype(TypedValue::value) made;
  ((type == I ? void(made.emplace<I>()) : void()), ...);
  return made;
}

void TypedValue::Serialize(Archive& ar) {
  ar.OnlyVersion("com.morvanegames.customdatatypes.TypedValue");
  auto type = static_cast<int32_t>(value.index());
  ar("type", type);
  if (ar.Reading() && ar.Ok()) {
    value = Make(static_cast<size_t>(type), std::make_index_sequence<std::variant_size_v<decltype(value)>>());
    if (value.index() == 0) {
      return ar.Fail("Could not deserialize TypedValueType: " + (type == 0 ? "Unknown" : std::to_string(type)));
    }
  }
  std::visit(
      [&ar]<class T>(T& v) {
        if constexpr (!std::is_same_v<T, std::monostate>) ar("value", v);
      },
      value);
}

}  // namespace morvane::foundation
