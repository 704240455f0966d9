#include "views/heroes/roster/hero_library_screen.h"

#include <set>

#include "foundation/base/random.h"
#include "rules/dungeon/game_rules.h"
#include "rules/heroes/fusing/hero_fusing_maker.h"
#include "ui/controls/localizable_text.h"
#include "ui/screens/screen_controller.h"
#include "views/heroes/openers.h"

namespace morvane::views {

void OpenHeroLibrary(OnClosed closed) { Menu().PushScreen(HeroScreens().libraryScreen, {}, std::move(closed)); }

// The player sees each kind as it is when it is new, and pages through all of them.
static void OpenKind(const HeroConfig& kind) {
  HeroList all;
  HeroRef shown;
  for (const AssetRef<HeroConfig>& type : Rules().heroes.characters.OrderedHeroConfigs()) {
    all.push_back(std::make_shared<HeroData>(Random::Instance()->Guid(), type->heroId, 1, type->baseRarity));
    if (!shown && type->heroId == kind.heroId) shown = all.back();
  }
  OpenHero(shown, all, HeroScreenMode::View);
}

HeroCard& LibraryCard::Show(const HeroConfig& type) {
  const HeroManager& heroes = Rules().heroes;
  const HeroRarityConfig* rarity = heroes.tables.GetConfig(HighestRarity(heroes, type));
  if (rarity) highestRarity_->SetText(rarity->name.LocalizedText());
  HeroCard& card = *Object().Get<HeroCard>();
  card.OnShow(&type);
  return card;
}

void HeroClassSection::Show(const HeroClassTypeConfig& heroClass, TemplateRef<LibraryCard> heroCardPrefab) {
  classText_->SetText(heroClass.name.LocalizedText());
  classIcon_->sprite = heroClass.icon;
  heroCardInfoButton_->Object().SetActive(static_cast<bool>(heroClass.infoScreen));
  Listen(heroCardInfoButton_->Clicked, [screen = heroClass.infoScreen] { Menu().PushScreen(screen); });

  const HeroManager& heroes = Rules().heroes;
  const InventoryHeroes& owned = heroes.db.Live().inventory.heroes;
  for (const AssetRef<HeroConfig>& type : heroes.characters.OrderedHeroConfigs()) {
    if (type->classType != heroClass.heroClassType) continue;
    HeroCard& card = Templates::Instance()->Copy(heroCardPrefab, *heroCardContainer_).Show(*type);
    card.SetGreyscale(owned.IsInHeroCollection(type->heroId) ? 0 : 1);
    Listen(card.Clicked, [](HeroCard& tapped, const HeroRef&) { OpenKind(*tapped.Type()); });
  }
}

void HeroClassSection::Serialize(Archive& ar) {
  ar("classText", classText_);
  ar("classIcon", classIcon_);
  ar("heroCardInfoButton", heroCardInfoButton_);
  ar("heroCardContainer", heroCardContainer_);
}

void HeroLibraryScreen::OnShow(bool firstTime) {
  HeroManager& heroes = Rules().heroes;
  heroes.UpdateHeroCollection();
  if (!firstTime) return;
  std::set<std::string> kinds;
  for (const HeroData& hero : heroes.db.Live().inventory.heroes.heroes) kinds.insert(hero.heroId);
  header_->SetText(static_cast<int32_t>(kinds.size()),
                   static_cast<int32_t>(heroes.characters.characterConfigList.size()));
  for (const HeroClassTypeConfig& heroClass : heroes.tables.classes) {
    if (heroClass.heroClassType == HeroClassType::Unknown) continue;
    Templates::Instance()->Copy(classTypePrefab_, *container_).Show(heroClass, heroCardPrefab_);
  }
}

void HeroLibraryScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("heroCardPrefab", heroCardPrefab_);
  ar("container", container_);
  ar("classTypePrefab", classTypePrefab_);
  ar("header", header_);
}

}  // namespace morvane::views
