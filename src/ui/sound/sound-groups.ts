/*
 * Holds the table of voices a person can pick for each sound group and looks options up in it. A
 * stored id goes through `validSoundOptionId` to `soundVariantById`, which ends at an option of
 * the group, at silence, or at the group's first option, so callers never handle a missing
 * variant. Silence is one shared variant kept outside the table and added only when the options
 * are listed.
 */
import type { FixedMessageKey } from '#l10n/text.ts';
import { canVibrate } from '#platform/haptics.ts';

/** The parts of the app's sound that a person can voice separately, in the order of the page. */
export const soundGroups = ['dial', 'cast', 'flip', 'card', 'coin', 'seal'] as const;

/**
 * Derived from the array, so a group added there fails to compile until `soundGroupTexts` and
 * `variants` have an entry for it.
 */
export type SoundGroup = (typeof soundGroups)[number];

/** What the settings call a group, and what it is heard at. */
export const soundGroupTexts: Record<
  SoundGroup,
  { readonly title: FixedMessageKey; readonly description: FixedMessageKey }
> = {
  dial: { title: 'soundGroupDialLabel', description: 'soundGroupDialHint' },
  cast: { title: 'soundGroupCastLabel', description: 'soundGroupCastHint' },
  flip: { title: 'soundGroupTurnLabel', description: 'soundGroupTurnHint' },
  card: { title: 'soundGroupCardsLabel', description: 'soundGroupCardsHint' },
  coin: { title: 'soundGroupCoinsLabel', description: 'soundGroupCoinsHint' },
  seal: { title: 'soundGroupSealLabel', description: 'soundGroupSealHint' },
};

/** The option that silences a group; its pulses go on. */
export const soundOff = 'off';

/** One way to voice a group: which rendition it takes for each sound key. */
export interface SoundVariant {
  /**
   * Unique only within its group: `brass` is an option of both dial and coin, and `book` of both
   * flip and card. Stored choices are matched against it, so renaming one sends those who chose it
   * back to the default.
   */
  readonly id: string;
  readonly title: FixedMessageKey;
  readonly description?: FixedMessageKey;
  /**
   * Maps a sound key to a rendition id, which need not equal the option's own id: `boxwood` takes
   * `oak` for `wood_settle`.
   */
  readonly renditions: Readonly<Record<string, string>>;
}

/** The first option of each group is the suggested one. */
const variants: Record<SoundGroup, readonly [SoundVariant, ...SoundVariant[]]> = {
  dial: [
    {
      id: 'boxwood',
      title: 'soundDialBoxwoodLabel',
      description: 'soundDialBoxwoodHint',
      renditions: { wood_tick: 'boxwood', wood_settle: 'oak' },
    },
    {
      id: 'pine',
      title: 'soundDialPineLabel',
      description: 'soundDialPineHint',
      renditions: { wood_tick: 'pine', wood_settle: 'pine' },
    },
    {
      id: 'brass',
      title: 'soundDialBrassLabel',
      description: 'soundDialBrassHint',
      renditions: { wood_tick: 'brass', wood_settle: 'walnut' },
    },
  ],
  cast: [
    {
      id: 'bowl',
      title: 'soundCastBronzeBowlLabel',
      description: 'soundCastBronzeBowlHint',
      renditions: { bell_strike: 'bowl', paper_rise: 'xuan' },
    },
    {
      id: 'qing',
      title: 'soundCastStoneChimeLabel',
      description: 'soundCastStoneChimeHint',
      renditions: { bell_strike: 'qing', paper_rise: 'bamboo' },
    },
  ],
  flip: [
    {
      id: 'xuan',
      title: 'soundTurnXuanLabel',
      description: 'soundTurnXuanHint',
      renditions: {
        paper_flip: 'xuan',
        paper_shuffle: 'card',
        paper_sink: 'card',
        ink_wash: 'basin',
      },
    },
    {
      id: 'bamboo',
      title: 'soundTurnBambooLabel',
      description: 'soundTurnBambooHint',
      renditions: {
        paper_flip: 'bamboo',
        paper_shuffle: 'bamboo',
        paper_sink: 'bamboo',
        ink_wash: 'basin',
      },
    },
    {
      id: 'book',
      title: 'soundTurnBookLabel',
      description: 'soundTurnBookHint',
      renditions: {
        paper_flip: 'book',
        paper_shuffle: 'stiff',
        paper_sink: 'xuan',
        ink_wash: 'basin',
      },
    },
  ],
  card: [
    {
      id: 'book',
      title: 'soundCardsTomeLabel',
      description: 'soundCardsTomeHint',
      renditions: { paper_settle: 'book' },
    },
    {
      id: 'board',
      title: 'soundCardsBoardLabel',
      description: 'soundStiffBoardDescription',
      renditions: { paper_settle: 'board' },
    },
    {
      id: 'card',
      title: 'soundCardsCardLabel',
      description: 'soundCardsCardHint',
      renditions: { paper_settle: 'card' },
    },
  ],
  coin: [
    {
      id: 'cupronickel',
      title: 'soundCoinsCupronickelLabel',
      description: 'soundCoinsCupronickelHint',
      renditions: {
        coin_toss: 'cupronickel',
        coin_rattle: 'cupronickel',
        coin_land: 'cupronickel',
      },
    },
    {
      id: 'bronze',
      title: 'soundCoinsBronzeLabel',
      description: 'soundCoinsBronzeHint',
      renditions: { coin_toss: 'bronze', coin_rattle: 'bronze', coin_land: 'bronze' },
    },
    {
      id: 'brass',
      title: 'soundCoinsBrassLabel',
      description: 'soundCoinsBrassHint',
      renditions: { coin_toss: 'brass', coin_rattle: 'brass', coin_land: 'mixed' },
    },
  ],
  seal: [
    {
      id: 'stone',
      title: 'soundSealStoneLabel',
      description: 'soundSealStoneHint',
      renditions: { seal_press: 'stone' },
    },
    {
      id: 'slate',
      title: 'soundSealBluestoneLabel',
      description: 'soundSealBluestoneHint',
      renditions: { seal_press: 'slate' },
    },
    {
      id: 'wood',
      title: 'soundSealWoodLabel',
      description: 'soundSealWoodHint',
      renditions: { seal_press: 'wood' },
    },
  ],
};

/**
 * Built once when the module loads, so `canVibrate` is asked a single time. Where it gives false,
 * the spread adds nothing and the option has no description, since there are no pulses to promise.
 */
const offVariant: SoundVariant = {
  id: soundOff,
  title: 'soundSilent',
  ...(canVibrate() && { description: 'soundHapticsStayOn' }),
  renditions: {},
};

/** The options of a group as the settings show them, silence at the end. */
export function soundChoicesFor(group: SoundGroup): readonly SoundVariant[] {
  return [...variants[group], offVariant];
}

export function defaultSoundVariant(group: SoundGroup): SoundVariant {
  // The tuple type demands at least one option per group, so index 0 is there without a check.
  // Putting another option first changes the group's default.
  return variants[group][0];
}

export function soundVariantById(group: SoundGroup, id: string): SoundVariant {
  // Silence must be tested first: it isn't in `variants`, so the search below would miss it and
  // turn it into the default voice.
  if (id === soundOff) return offVariant;
  // Ids are compared within this group only, so `bronze` for the dial finds nothing and gives
  // `boxwood`.
  return variants[group].find((variant) => variant.id === id) ?? defaultSoundVariant(group);
}

/** An option id as it may be stored, made one that the group has. */
export function validSoundOptionId(group: SoundGroup, text: string | undefined): string {
  // Spaces around the text are dropped, so ' pine ' gives `pine` for the dial. Undefined text
  // matches no option and gives the default id.
  return soundVariantById(group, text?.trim() ?? '').id;
}
