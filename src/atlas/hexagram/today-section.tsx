/*
 * Offers something to do on the page of a hexagram. If the hexagram is the primary or the changed
 * one of the day's latest sign, that sign's own actions appear, with a row that opens the sign.
 * Otherwise the section lists the hexagram's themes and the fixed practices picked for them. Both
 * forms share one test id, as just one of them is rendered at a time.
 */
import type { DayContext } from '#days/day-context.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { joinTexts } from '#l10n/join-texts.ts';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { SealableActions } from '#reading/deep/today-actions.tsx';
import { openSignViewer } from '#services/sign-viewer.ts';
import { useReadings } from '#services/use-readings.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { hexagramChangeInText } from '#signs/tables/hexagram-meanings.ts';
import type { HexagramTheme } from '#signs/tables/hexagram-theme.ts';
import type { HexagramEntry } from '#signs/tables/hexagrams.ts';
import { keptMethodLabel } from '#signs/words/cast-method-label.ts';
import { localizedPromptText } from '#signs/words/localized-prompt-text.ts';
import { signListTitle } from '#signs/words/sign-texts.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { RowChevron } from '#ui/controls/row-chevron.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Facts } from '#ui/text/facts.tsx';
import { useValue } from '#ui/use-value.ts';
import { ActionList } from '../entry/action-list.tsx';
import { Section } from '../entry/section.tsx';
import { pickHexagramPractices } from './practices.ts';
import styles from './today-section.module.css';

/**
 * Typed as a Record over HexagramTheme, so a new theme fails to compile until it has a label here.
 */
const themeLabels: Readonly<Record<HexagramTheme, FixedMessageKey>> = {
  discover: 'hexagramActionDiscover',
  advance: 'hexagramActionAdvance',
  rest: 'hexagramActionRest',
  connect: 'hexagramActionConnect',
  clarify: 'hexagramActionClarify',
  create: 'hexagramActionCreate',
};

interface TodaySectionProps {
  readonly hexagram: HexagramEntry;
  readonly day: DayContext;
}

/** What to do with the hexagram today: the actions of today's sign, if it is in that, or others. */
export function TodaySection({ hexagram, day }: TodaySectionProps) {
  const sign = day.latestSignOfDay;
  // Without a sign, or with a sign that has no changed hexagram, entries here are undefined; they
  // equal no number and so never match.
  const shown = [sign?.reading.primary, sign?.reading.changed];
  const isTodays = shown.some((each) => each?.number === hexagram.number);
  // The check of sign is needed for the types: the compiler can't tell from isTodays that a sign
  // exists.
  return sign && isTodays ? <TodaysSign sign={sign} /> : <Practices hexagram={hexagram} />;
}

/**
 * Two components instead of one branch, so each calls just the hooks it needs and their order
 * stays fixed.
 */
function TodaysSign({ sign }: { readonly sign: SignResult }) {
  const text = useText();
  const type = useType();
  const readings = useReadings();
  const label = hexagramChangeInText(text, sign.reading);
  // A method without a label leaves the detail empty, since the message below takes a text.
  const detail = keptMethodLabel(text, sign.input.methodKind) ?? '';
  // Screen readers get the sign's list title, while the visible row shows the change of hexagrams;
  // both fill the same message.
  const spoken = { label: signListTitle(text, sign), detail };
  return (
    <Section title={text('complicationSignTitle')} testId="hex-detail-today">
      <Pressable
        className={styles.source}
        style={type.plain(11.5, { em: 0.06, height: 1.5 })}
        aria-label={text('hexagramActionFromTodaysCard', spoken)}
        testId="hex-detail-today-source"
        onTap={() => void openSignViewer(sign, { source: 'hall' })}
      >
        <span>
          <ChineseNames>{text('hexagramActionFromTodaysCard', { label, detail })}</ChineseNames>
        </span>
        <RowChevron />
      </Pressable>
      <SealableActions {...{ sign, readings }} />
    </Section>
  );
}

/**
 * The themes line names all of the hexagram's themes, though at most two practices follow it.
 */
function Practices({ hexagram }: Pick<TodaySectionProps, 'hexagram'>) {
  const text = useText();
  const type = useType();
  // Read through useValue, so the practices are worded again when the library changes.
  const { library } = useValue(useServices().readings.repository.libraries);
  const nowhere = { input: { companion: '', place: '' } } as SignResult;
  const practices = pickHexagramPractices(hexagram).map((practice) =>
    localizedPromptText(type.language, practice, nowhere, library),
  );
  return (
    <Section title={text('hexagramFavoredActionsTitle')} testId="hex-detail-today">
      <p className={styles.themes} style={type.display(15, { em: 0.12 })}>
        <Facts>
          {joinTexts(
            text,
            hexagram.themes.map((theme) => text(themeLabels[theme])),
          )}
        </Facts>
      </p>
      <ActionList actions={practices} />
    </Section>
  );
}
