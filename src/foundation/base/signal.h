#pragma once
// A signal calls its listeners in the order in which they were connected. A listener holds a `Connection`, which ends
// when it is destroyed.
//
//   Connection c = button.Clicked.Connect([this] { Buy(); });            // each call adds one more
//   Connection d = timer.NextFrame.ConnectOnce<&Screen::Refresh>(this);  // one method of one object counts once
//
// A call reaches those who were connected when it began and still are.
#include <algorithm>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "foundation/base/namespaces.h"

namespace morvane::foundation {

class Connection {
 public:
  using Cut = void (*)(void* list, int id);

  Connection() = default;
  Connection(std::weak_ptr<void> list, int id, Cut cut) : list_(std::move(list)), id_(id), cut_(cut) {}
  Connection(Connection&& other) noexcept { *this = std::move(other); }
  Connection& operator=(Connection&& other) noexcept {
    if (this == &other) return *this;
    End();
    list_ = std::move(other.list_);
    id_ = std::exchange(other.id_, 0);
    cut_ = other.cut_;
    return *this;
  }
  ~Connection() { End(); }

  void End() {
    const int id = std::exchange(id_, 0);
    if (id == 0) return;
    if (const auto list = list_.lock()) cut_(list.get(), id);
  }
  explicit operator bool() const { return id_ != 0 && !list_.expired(); }

 private:
  std::weak_ptr<void> list_;
  int id_ = 0;
  Cut cut_ = nullptr;
};

// Its address stands for the method, whose own may be shared with an equal function. Not const, for the same reason.
template <auto Method>
inline char methodTag;

template <class... Args>
class Signal {
 public:
  using Function = std::function<void(Args...)>;

  // With `Join`, a call also reaches those who connect while it runs. Events and `EveryFrame` need that.
  enum class Newcomers { Wait, Join };
  explicit Signal(Newcomers newcomers = Newcomers::Wait) : newcomers_(newcomers) {}
  Signal(Signal&&) = default;  // never copied: both would call the same listeners
  Signal& operator=(Signal&&) = default;

  [[nodiscard]] Connection Connect(Function call) { return Add(nullptr, nullptr, std::move(call)); }

  // Empty when that method of that object is connected already.
  template <auto Method, class T>
  [[nodiscard]] Connection ConnectOnce(T* owner) {
    for (const Entry& e : Get().entries) {
      if (e.id && e.owner == owner && e.method == &methodTag<Method>) return {};
    }
    return Add(owner, &methodTag<Method>, [owner](Args... args) { (owner->*Method)(args...); });
  }

  void operator()(Args... args) const {
    CallEach([&](const Function& listener) { listener(args...); });
  }

  // Lets the caller guard each call: a listener that throws ends the walk otherwise.
  template <class Call>
  void CallEach(Call call) const {
    if (!list_) return;
    const std::shared_ptr<List> list = list_;  // a listener may destroy the signal
    const Walk walk(*list);
    const Newcomers newcomers = newcomers_;
    const size_t end = list->entries.size();
    for (size_t i = 0; i < (newcomers == Newcomers::Join ? list->entries.size() : end); ++i) {
      if (!list->entries[i].id) continue;
      const std::shared_ptr<Function> listener = list->entries[i].call;  // it may end itself while it runs
      call(*listener);
    }
  }

  bool Empty() const {
    return !list_ || std::none_of(list_->entries.begin(), list_->entries.end(), [](const Entry& e) { return e.id; });
  }

 private:
  struct Entry {
    int id;  // 0: ended during a walk
    const void* owner;
    const void* method;
    std::shared_ptr<Function> call;
  };
  struct List {
    std::vector<Entry> entries;
    int lastId = 0;
    int walks = 0;
    bool hasGaps = false;
  };
  // The outermost walk closes the gaps, also when a listener throws.
  struct Walk {
    explicit Walk(List& l) : list(l) { ++list.walks; }
    ~Walk() {
      if (--list.walks > 0 || !list.hasGaps) return;
      std::erase_if(list.entries, [](const Entry& e) { return !e.id; });
      list.hasGaps = false;
    }
    Walk(const Walk&) = delete;
    Walk& operator=(const Walk&) = delete;
    List& list;
  };

  List& Get() {
    if (!list_) list_ = std::make_shared<List>();
    return *list_;
  }

  Connection Add(const void* owner, const void* method, Function call) {
    List& list = Get();
    const int id = ++list.lastId;
    list.entries.push_back({id, owner, method, std::make_shared<Function>(std::move(call))});
    return Connection(list_, id, &Remove);
  }

  static void Remove(void* from, int id) {
    List& list = *static_cast<List*>(from);
    const auto entry =
        std::find_if(list.entries.begin(), list.entries.end(), [id](const Entry& e) { return e.id == id; });
    if (entry == list.entries.end()) return;
    if (list.walks == 0) {
      list.entries.erase(entry);
    } else {
      entry->id = 0;
      list.hasGaps = true;
    }
  }

  Newcomers newcomers_;
  std::shared_ptr<List> list_;
};

}  // namespace morvane::foundation
