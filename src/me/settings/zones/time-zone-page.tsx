/*
 * Lets people choose the home time zone: that of the device, or one from a list that can be
 * searched. The list starts with the named zones, while the others are worked out in small batches
 * and added in one go. A letter stays in the search field for a frame, then goes to the page's
 * state and from there to the list, which filters what it has so far. A choice closes the layer
 * once it is kept; the row for the place closes it with an answer for whoever opened the page.
 */
import { useEffect, useMemo, useRef, useState } from 'react';
import { canonicalZoneId } from '#calendar/time-zones.ts';
import { resolveZoneOffset } from '#calendar/zone-clock.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import {
  formatUtcOffsetMinutes,
  timeZoneFallbackName,
  timeZoneLabel,
  zoneSummary,
} from '#l10n/words/zone-labels.ts';
import { keepChange } from '#services/keep-change.ts';
import { useServices } from '#services/use-services.ts';
import { RadioGroup } from '#ui/controls/radio-group.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import {
  SettingsChoiceRow,
  SettingsNavRow,
  SettingsSection,
} from '#ui/controls/settings/settings-rows.tsx';
import { inField, useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import styles from './time-zone-page.module.css';
import {
  findZones,
  inOrder,
  namedZoneIds,
  otherZoneIds,
  type ZoneChoice,
  zoneChoicesOf,
} from './zone-choices.ts';

/** Set when somebody would rather choose a place. */
export type TimeZonePageAnswer = 'openLocation';

/**
 * How many zones one timer turn works out. Of 30 zones the turns take 12, 12 and 6, and the page
 * can react to input in between.
 */
const zonesInOneGo = 12;

/** The rules of each zone take a while to be spelled out, so those shown first come first. */
function useZoneChoices(instantMs: number) {
  const { zone: device } = useServices().platform;
  // Worked out within the first render, so that the page has rows to show before any timer has
  // run.
  const [zones, setZones] = useState(() =>
    inOrder(zoneChoicesOf(namedZoneIds(), instantMs, device)),
  );
  const [areAll, setAreAll] = useState(false);
  useEffect(() => {
    const ids = otherZoneIds();
    const found: ZoneChoice[] = [];
    let next = 0;
    // The function has a name so that it can queue itself again; the browser test also finds it by
    // that name.
    let timer = setTimeout(function readOn() {
      found.push(...zoneChoicesOf(ids.slice(next, next + zonesInOneGo), instantMs, device));
      next += zonesInOneGo;
      // While zones are left, the batch just read stays in `found` and nothing is drawn.
      if (next < ids.length) {
        timer = setTimeout(readOn);
        return;
      }
      // Added all at once, so that the rows change places one time and not with every batch.
      // `areAll` is set along with it, and from then on an empty result means that nothing
      // matches.
      setZones((named) => inOrder([...named, ...found]));
      setAreAll(true);
    });
    // `timer` is set anew for each batch, so this calls off the one that is waiting now, not just
    // the first.
    return () => clearTimeout(timer);
  }, [instantMs, device]);
  return { zones, areAll };
}

/** These know the English names anyway. */
const withoutEnglishNames = new Set(['en', 'tr', 'nl']);

/**
 * The second line of a row: the English name, left out where the language is in the set above or
 * where the title already says the same.
 */
function subtitleOf(text: Text, id: string, title: string): string | undefined {
  if (id === 'UTC') return text('timeZoneUtcName');
  const english = timeZoneFallbackName(id);
  return withoutEnglishNames.has(text.localeName) || english === title ? undefined : english;
}

interface TimeZonePageProps {
  /** The place by which solar time goes, in words. */
  readonly place: string;
}

/** Whose clock decides the day: one zone for good, or that of the device. */
export function TimeZonePage({ place }: TimeZonePageProps) {
  const text = useText();
  const layer = useLayer();
  const [typed, setTyped] = useState('');
  return (
    <SettingsPage title={text('homeTimeZoneTitle')}>
      <SearchField onTyped={setTyped} />
      <ZoneChoices typed={typed} />
      <SettingsSection>
        <SettingsNavRow
          testId="tzLocationEntry"
          title={text('placeTitle')}
          subtitle={text('solarSetLocalDoubleHour')}
          value={place}
          chevron
          onTap={() => layer?.close('openLocation' satisfies TimeZonePageAnswer)}
        />
      </SettingsSection>
    </SettingsPage>
  );
}

function ZoneChoices({ typed }: { readonly typed: string }) {
  const text = useText();
  const layer = useLayer();
  const { settings, platform } = useServices();
  // One moment for as long as the list is open. A new one at each render would restart the effect
  // that reads the zones, and offsets in the list could stem from different moments.
  const [nowMs] = useState(() => platform.clock.now());
  const { zones, areAll } = useZoneChoices(nowMs);
  const found = useMemo(() => findZones(text, zones, typed), [text, zones, typed]);
  const stored = settings.storedHomeTimezone;
  // The stored id is brought to its canonical form before it is compared with the rows, so that
  // another name of the same zone can still mark one. With nothing stored this stays undefined and
  // the device's row is the selected one.
  const selected = stored && canonicalZoneId(stored);
  const isSearching = typed !== '';

  // Undefined stands for the zone of the device. If the change can't be kept, the page stays open.
  const choose = async (zoneId: string | undefined) => {
    if (await keepChange(settings.setHomeTimezone(zoneId))) layer?.close();
  };
  const deviceZone = resolveZoneOffset(platform.zone.id, nowMs, platform.zone);
  return (
    <>
      <RadioGroup label={text('homeTimeZoneTitle')} arrowsOnlyMove>
        {!isSearching && (
          <SettingsSection>
            <SettingsChoiceRow
              testId="zone-device"
              title={text('timeZoneMatchDevice')}
              subtitle={zoneSummary(text, deviceZone)}
              selected={stored === undefined}
              onTap={() => void choose(undefined)}
            />
          </SettingsSection>
        )}
        {found.length > 0 && (
          <SettingsSection>
            {found.map(({ id, offsetMinutes }, place) => {
              // Also handed to the subtitle, which is dropped when it would repeat the title.
              const title = timeZoneLabel(text, id);
              return (
                // Rows change their words with each letter, which is quicker than new rows.
                <SettingsChoiceRow
                  key={place}
                  testId={id}
                  title={title}
                  subtitle={subtitleOf(text, id, title)}
                  value={<span dir="ltr">{formatUtcOffsetMinutes(offsetMinutes)}</span>}
                  selected={id === selected}
                  onTap={() => void choose(id)}
                />
              );
            })}
          </SettingsSection>
        )}
      </RadioGroup>
      <FoundLine
        // Those that are still to come may match.
        count={areAll || found.length > 0 ? found.length : undefined}
        isSearching={isSearching}
      />
    </>
  );
}

/** Calls once the next frame is drawn, unless it is called off. */
function afterNextFrame(call: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>;
  const frame = requestAnimationFrame(() => {
    // The frame callback itself runs before painting; the timer lets the frame be drawn first.
    timer = setTimeout(call);
  });
  // Either step may be the one still waiting, so both are called off. Before the frame has come
  // `timer` is undefined, which clearTimeout ignores.
  return () => {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
  };
}

interface SearchFieldProps {
  /** Told one frame later, so that a letter shows before anything is looked for. */
  readonly onTyped: (typed: string) => void;
}

/** It keeps its text itself: a letter would wait for the whole page. */
function SearchField({ onTyped }: SearchFieldProps) {
  const text = useText();
  const type = useType();
  // Calls off the message that is still waiting; at first there is none, so it does nothing.
  const callOff = useRef(() => {});
  // Looks up the ref on leaving, not on mounting, so that it reaches the latest message and none
  // arrives after the field is gone.
  useEffect(() => () => callOff.current(), []);
  return (
    <label className={styles.field}>
      <Icon name="search" size={20} />
      <input
        type="search"
        className={styles.input}
        style={inField(type.plain(16))}
        placeholder={text('timeZoneInputHint')}
        aria-label={text('timeZoneInputHint')}
        autoComplete="off"
        autoCapitalize="off"
        spellCheck={false}
        data-testid="zone-search"
        onInput={({ currentTarget }) => {
          // A letter typed before the last one was passed on replaces it, so quick typing leads to
          // one search instead of several.
          callOff.current();
          // The value is read when the call runs, not when it is queued. Trimmed, a field with
          // nothing but blanks counts as empty, and the page isn't searching.
          callOff.current = afterNextFrame(() => onTyped(currentTarget.value.trim()));
        }}
      />
    </label>
  );
}

function FoundLine({
  count,
  isSearching,
}: {
  /**
   * Undefined while nothing was found but zones are still to come: then no count is spoken and no
   * lack of matches is shown.
   */
  readonly count: number | undefined;
  readonly isSearching: boolean;
}) {
  const text = useText();
  const type = useType();
  return (
    <>
      <SpokenStatus>
        {isSearching && count !== undefined ? text('searchHitCount', { count }) : undefined}
      </SpokenStatus>
      {count === 0 && (
        <p className={styles.nothing} style={type.plain(14)}>
          {text('timeZoneNoMatch')}
        </p>
      )}
    </>
  );
}
