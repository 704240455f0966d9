#include "engine/sound/sound_stream.h"

#include <SDL_mixer.h>
#include <vorbis/vorbisfile.h>

#include <atomic>
#include <map>
#include <memory>

namespace morvane::engine {

namespace {

constexpr int kRate = 44100, kSides = 2, kBytes = 2;  // as the device plays

using Position = std::atomic<ogg_int64_t>;

struct Stream {
  OggVorbis_File file{};
  Position& position;
  Stream(const std::string& path, Position& at) : position(at), isOpen_(ov_fopen(path.c_str(), &file) == 0) {}
  ~Stream() {
    if (isOpen_) ov_clear(&file);
  }
  bool CanPlay() {
    const vorbis_info* info = isOpen_ ? ov_info(&file, -1) : nullptr;
    return info && info->rate == kRate && info->channels == kSides && ov_pcm_total(&file, -1) > 0;
  }

 private:
  bool isOpen_;
};

// Called by the device, on its own thread, in place of the silence that the channel plays.
void Fill(int, void* to, int length, void* self) {
  Stream& stream = *static_cast<Stream*>(self);
  OggVorbis_File& file = stream.file;
  char* at = static_cast<char*>(to);
  while (length > 0) {
    int section = 0;
    const long read = ov_read(&file, at, length, SDL_BYTEORDER == SDL_BIG_ENDIAN, kBytes, true, &section);
    if (read > 0) {
      at += read;
      length -= static_cast<int>(read);
    } else if (read < 0 || ov_pcm_seek(&file, 0) != 0) {
      return;  // the rest stays silent
    }
  }
  stream.position = ov_pcm_tell(&file);
}

void End(int, void* stream) { delete static_cast<Stream*>(stream); }

}  // namespace

bool PlayStream(const std::string& path, int channel) {
  static uint8_t nothing[16384] = {};
  static Mix_Chunk silence{0, nothing, sizeof nothing, MIX_MAX_VOLUME};
  static std::map<std::string, Position> positions;
  auto stream = std::make_unique<Stream>(path, positions[path]);
  if (!stream->CanPlay() || Mix_PlayChannel(channel, &silence, -1) < 0) return false;
  ov_pcm_seek(&stream->file, stream->position);
  if (Mix_RegisterEffect(channel, Fill, End, stream.get())) stream.release();  // the channel ends it
  return true;
}

}  // namespace morvane::engine
