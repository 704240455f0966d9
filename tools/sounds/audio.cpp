/*
 * Writes stereo sound to Ogg Vorbis files and reads it back. On the way out, samples pass through
 * the encoder as blocks, then packets, then pages, and pages are what reaches the file. Both
 * directions hold the whole sound in memory.
 */
#include "audio.h"

#include <vorbis/vorbisenc.h>
#include <vorbis/vorbisfile.h>

#include <fstream>
#include <stdexcept>

namespace {

constexpr float kQuality = 0.2f;  // about 96 kbit/s at most
constexpr int kSerial = 1;        // always the same, so that the same sound gives the same file

}  // namespace

void WriteOgg(const std::filesystem::path& path, const Audio& audio) {
  std::ofstream file(path, std::ios::binary);
  const auto write = [&](const ogg_page& page) {
    file.write(reinterpret_cast<const char*>(page.header), page.header_len);
    file.write(reinterpret_cast<const char*>(page.body), page.body_len);
  };

  vorbis_info info;
  vorbis_info_init(&info);
  if (vorbis_encode_init_vbr(&info, 2, kRate, kQuality) != 0) throw std::runtime_error("the encoder refuses");
  vorbis_comment comment;
  vorbis_comment_init(&comment);
  vorbis_dsp_state encoder;
  vorbis_analysis_init(&encoder, &info);
  vorbis_block block;
  vorbis_block_init(&encoder, &block);
  ogg_stream_state stream;
  ogg_stream_init(&stream, kSerial);

  ogg_packet headers[3];
  vorbis_analysis_headerout(&encoder, &comment, &headers[0], &headers[1], &headers[2]);
  // The three headers come first, and the flush below ends their page, as Vorbis wants the sound
  // to begin on a fresh one.
  for (ogg_packet& header : headers) ogg_stream_packetin(&stream, &header);
  ogg_page page;
  while (ogg_stream_flush(&stream, &page) != 0) write(page);

  constexpr size_t kChunk = 1024;
  // The `<=` gives an extra pass with a count of 0 when the length is a multiple of the chunk, and
  // writing 0 samples tells the encoder that the sound is over. 2048 frames make passes of 1024,
  // 1024 and 0; 2500 end with 452, where the extra call below says so.
  for (size_t start = 0; start <= audio.size(); start += kChunk) {
    const size_t count = std::min(kChunk, audio.size() - start);
    float** channels = vorbis_analysis_buffer(&encoder, kChunk);
    for (size_t i = 0; i < count; ++i) {
      for (int side : {0, 1}) channels[side][i] = audio[start + i][side];
    }
    vorbis_analysis_wrote(&encoder, static_cast<int>(count));
    if (count > 0 && count < kChunk) vorbis_analysis_wrote(&encoder, 0);  // nothing follows
    while (vorbis_analysis_blockout(&encoder, &block) == 1) {
      vorbis_analysis(&block, nullptr);
      vorbis_bitrate_addblock(&block);
      ogg_packet packet;
      while (vorbis_bitrate_flushpacket(&encoder, &packet) != 0) {
        ogg_stream_packetin(&stream, &packet);
        while (ogg_stream_pageout(&stream, &page) != 0) write(page);
      }
    }
  }
  while (ogg_stream_flush(&stream, &page) != 0) write(page);

  ogg_stream_clear(&stream);
  vorbis_block_clear(&block);
  vorbis_dsp_clear(&encoder);
  vorbis_comment_clear(&comment);
  // Goes last, as the encoder refers to it until it is cleared.
  vorbis_info_clear(&info);
  // A failed open or write stays marked in the stream, so this one check catches them too.
  if (!file.flush()) throw std::runtime_error("cannot write " + path.string());
}

Audio ReadOgg(const std::filesystem::path& path) {
  OggVorbis_File file;
  if (ov_fopen(path.c_str(), &file) != 0) throw std::runtime_error(path.string() + " is no OGG file");
  Audio audio;
  float** channels = nullptr;
  int section = 0;
  for (long count = 0; (count = ov_read_float(&file, &channels, 4096, &section)) > 0;) {
    // Asked for each piece, since chained streams can differ. Mono goes to both sides; of more
    // than two channels the first two are kept.
    const int right = ov_info(&file, -1)->channels > 1 ? 1 : 0;
    for (long i = 0; i < count; ++i) audio.push_back({channels[0][i], channels[right][i]});
  }
  ov_clear(&file);
  return audio;
}
