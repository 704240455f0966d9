#include "rules/modes/labyrinth/config/artifacts_config.h"

#include <algorithm>
#include <stdexcept>

#include "foundation/base/to_int.h"
#include "foundation/content/problems.h"
#include "foundation/text/number_format.h"
#include "rules/battle/config/description.h"

namespace morvane::rules {

using ArtifactRarity = LabyrinthArtifactConfig::Rarity;
static constexpr size_t kOffers = 3;

// ---- one artifact

EnumNames NamesOf(LabyrinthModifierType) {
  static constexpr const char* kNames[] = {"Unknown", "HealNodeBonus", "ResurrectNodeHealBonus",
                                           "ResurrectNodeCountBonus"};
  return MakeNames(kNames);
}

EnumNames NamesOf(ArtifactRarity) {
  static constexpr const char* kNames[] = {"Common", "Rare", "Epic"};
  return MakeNames(kNames);
}

void LabyrinthModifier::Serialize(Archive& ar) {
  ar("type", type);
  ar("bonus", bonus);
}

std::string PercentText(float share) { return ToFormattedString(double{share} * 100 + 0.001, false, false); }

std::string LabyrinthArtifactConfig::Desc(const BattleTables& tables) const {
  std::string text = desc.LocalizedText();
  for (const auto& modifier : battleModifiers) modifier->FillPlaceholders(text, "", tables);
  for (const LabyrinthModifier& modifier : labyrinthModifiers) {
    Fill(text, "bonusPercentage", PercentText(modifier.bonus));
    Fill(text, "bonusCount", std::to_string(ToInt(modifier.bonus)));
  }
  return text;
}

float LabyrinthArtifactConfig::GetBonus(LabyrinthModifierType type) const {
  float sum = 0;
  for (const LabyrinthModifier& modifier : labyrinthModifiers) sum += modifier.type == type ? modifier.bonus : 0;
  return sum;
}

void LabyrinthArtifactConfig::Serialize(Archive& ar) {
  ar.Id("artifactId", artifactId);
  ar("header", header);
  ar("desc", desc);
  ar("sprite", sprite);
  ar("rarityType", rarityType);
  ar("battleModifiers", battleModifiers);
  ar("labyrinthModifiers", labyrinthModifiers);
}

// ---- the catalogue

const LabyrinthArtifactConfig* LabyrinthArtifactsConfig::GetArtifactConfig(std::string_view artifactId) const {
  const auto found = std::ranges::find_if(artifacts, [&](const auto& each) { return each->artifactId == artifactId; });
  return found == artifacts.end() ? nullptr : found->Get();
}

std::vector<const LabyrinthArtifactConfig*> LabyrinthArtifactsConfig::GetArtifactConfigs(const Ids& ids) const {
  std::vector<const LabyrinthArtifactConfig*> found;
  for (const std::string& id : ids) {
    if (const LabyrinthArtifactConfig* artifact = GetArtifactConfig(id)) found.push_back(artifact);
  }
  return found;
}

TemplateRef<views::LabyrinthArtifactCard> LabyrinthArtifactsConfig::GetCard(ArtifactRarity rarity) const {
  switch (rarity) {
    case ArtifactRarity::Common: return artifactUi_common;
    case ArtifactRarity::Rare: return artifactUi_rare;
    case ArtifactRarity::Epic: return artifactUi_epic;
  }
  throw std::logic_error("Rarity not supported!");
}

void LabyrinthArtifactsConfig::Draw(Ids& offer, size_t count, std::initializer_list<ArtifactRarity> rarities,
                                    const Ids& owned, Random& random) const {
  Ids left;
  for (const auto& artifact : artifacts) {
    const std::string& id = artifact->artifactId;
    const bool isTaken = std::ranges::count(owned, id) || std::ranges::count(offer, id);
    if (!isTaken && std::ranges::count(rarities, artifact->rarityType)) left.push_back(id);
  }
  random.Shuffle(left);
  left.resize(std::min(left.size(), count));
  offer.insert(offer.end(), left.begin(), left.end());
}

LabyrinthArtifactsConfig::Ids LabyrinthArtifactsConfig::RollRandomArtifacts(int32_t floorNumber, const Ids& owned,
                                                                            Random& random) const {
  const auto rareChance = static_cast<float>(artifactRareChance.GetValue(floorNumber));
  size_t rares = 0;
  for (size_t i = 0; i < kOffers; ++i) rares += random.Unit() <= rareChance;
  Ids offer;
  Draw(offer, rares, {ArtifactRarity::Rare}, owned, random);
  Draw(offer, kOffers - rares, {ArtifactRarity::Common}, owned, random);
  Draw(offer, kOffers - offer.size(), {ArtifactRarity::Common, ArtifactRarity::Rare}, owned, random);
  return offer;
}

LabyrinthArtifactsConfig::Ids LabyrinthArtifactsConfig::RollRandomEpicArtifacts(const Ids& owned,
                                                                                Random& random) const {
  Ids offer;
  Draw(offer, kOffers, {ArtifactRarity::Epic}, owned, random);
  return offer;
}

void LabyrinthArtifactsConfig::Serialize(Archive& ar) {
  ar("artifactUi_common", artifactUi_common);
  ar("artifactUi_rare", artifactUi_rare);
  ar("artifactUi_epic", artifactUi_epic);
  ar("artifacts", artifacts);
  ar("artifactRareChance", artifactRareChance);
}

// Artifacts that share an id all report the same line, and `Problems` keeps it once.
void LabyrinthArtifactsConfig::Check(Problems& problems) const {
  for (const auto& artifact : artifacts) {
    const auto hasItsId = [&](const auto& other) { return other->artifactId == artifact->artifactId; };
    if (std::ranges::count_if(artifacts, hasItsId) == 1) continue;
    problems.Add("artifacts", "Found duplicate ArtifactId: " + artifact->artifactId +
                                  "\n Eg:" + GetArtifactConfig(artifact->artifactId)->header.LocalizedText());
  }
}

}  // namespace morvane::rules
