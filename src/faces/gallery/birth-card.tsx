/*
 * Shows one card with two faces, depending on whether a birth is kept. With one, it pictures that
 * birth and a tap opens its wallpaper in the gallery; without one, it shows a plus and a tap leads
 * to the natal editor. The thumbnail looks up the birth city itself and can ask for a picture only
 * once that is found.
 */
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import type { BirthWallpaperItem } from '#services/wallpaper-args.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { Facts } from '#ui/text/facts.tsx';
import { wallpaperStyleTraits } from '../wallpaper/wallpaper-style.ts';
import { birthRequestOf } from './birth-wallpaper.ts';
import styles from './gallery.module.css';
import type { Gallery } from './gallery.ts';
import { placeOfCity, wallpaperPlaceOf } from './places.ts';
import { Thumbnail } from './thumbnail.tsx';
import { useKeptBirth } from './use-kept-birth.ts';
import { foundIn, useBirthCity } from './use-places.ts';

interface BirthCardProps {
  readonly gallery: Gallery;
  /**
   * Becomes aria-current; when false the attribute is left out altogether.
   */
  readonly isSelected?: boolean;
}

/** Leads to the wallpaper of the user's own birth, or to where it is entered. */
export function BirthCard({ gallery, isSelected = false }: BirthCardProps) {
  const { natal } = useServices();
  const text = useText();
  const type = useType();
  const birth = useKeptBirth();
  // An entry can exist while no birth is kept. The card then asks for month and day instead of a
  // whole birthday, and the editor opens on the existing entry.
  const { entry } = natal;
  const small = type.plain(12, { height: 1.5 });
  return (
    <Pressable
      className={styles.card}
      radius={18}
      aria-current={isSelected || undefined}
      testId="wallpaper-mine"
      onTap={() =>
        birth
          ? gallery.open({ birth: 'kept' })
          : void openRoute('natalEdit', { editExisting: entry !== undefined })
      }
    >
      <span className={styles.cardPicture} data-empty={!birth || undefined}>
        {birth ? <BirthThumbnail birth={birth} gallery={gallery} /> : <Icon name="plus" />}
      </span>
      <span className={styles.cardTexts}>
        <span className={styles.name} style={type.display(17, { height: 1.3, em: 0.06 })}>
          {text('makeItMine')}
        </span>
        {birth ? (
          <>
            <span className={styles.caption} style={small}>
              <Facts>
                {joinTexts(text, [
                  text(wallpaperStyleTraits.n.title),
                  text(wallpaperStyleTraits.a.title),
                ])}
              </Facts>
            </span>
            <span className={styles.caption} style={small}>
              {text('birthDateSkySummary')}
            </span>
          </>
        ) : (
          <span className={styles.invitation} style={small}>
            {text(entry ? 'natalAddMonthDay' : 'natalAddBirthday')}
          </span>
        )}
      </span>
      <Icon name="forward" className={styles.chevron} />
    </Pressable>
  );
}

const pictureWidth = 50;

interface BirthThumbnailProps {
  readonly birth: BirthWallpaperItem;
  readonly gallery: Gallery;
}

/**
 * Always asks for style 'n', the one that needs a birthplace, whatever style the gallery shows.
 */
function BirthThumbnail({ birth, gallery: { queue, moment, skin } }: BirthThumbnailProps) {
  const { zone } = useServices().platform;
  const text = useText();
  const found = useBirthCity(birth);
  // Stays undefined until the lookup has a city.
  const city = foundIn(found)?.city;
  // Undefined as long as placeAt has no place to give; the thumbnail must cope with that.
  const request = birthRequestOf(birth, {
    ...{ text, moment, skin, style: 'n', device: zone },
    // Called back with the offset in force at the birth, which birthRequestOf works out first, so
    // the place is described by the clocks of that time and not by today's.
    placeAt: (offsetMinutes) => city && wallpaperPlaceOf(text, placeOfCity(city), offsetMinutes),
  });
  // A missing request alone doesn't tell whether a city may still come: isWaiting does, and turns
  // false once the lookup says 'unknown'.
  return (
    <Thumbnail
      queue={queue}
      request={request}
      width={pictureWidth}
      isWaiting={found !== 'unknown'}
    />
  );
}
