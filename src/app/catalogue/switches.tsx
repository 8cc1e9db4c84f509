/*
 * Offers a row of selects that change skin, language, direction, text size, motion and the made-up
 * surroundings of the page. `openSwitches` builds the list and lets the address replace initial
 * options; `Switches` then applies just those replaced, after mounting, and `Field` applies each
 * later choice. State lives outside the components: in the services, the notifiers and the root
 * element of the document.
 */
import { useEffect } from 'react';
import { type AppLanguage, appLanguageNotifier, appLanguages } from '#l10n/app-language.ts';
import { pageAddress } from '#platform/page-address.ts';
import { browserWindow } from '#platform/window.ts';
import { chooseLanguage } from '#services/choose-language.ts';
import type { AppServices } from '#services/services.ts';
import { nightRedSkin, skinTypes } from '#ui/skin/skins.ts';
import styles from './catalogue.module.css';
import { type Surroundings, surroundings } from './surroundings.tsx';

type Option = string | number;

export interface Switch {
  readonly label: string;
  readonly options: readonly Option[];
  readonly initial: Option;
  /**
   * `never` lets switches whose options differ in type share one list. In return callers must
   * cast, and have to pass only an option of this same switch.
   */
  readonly choose: (option: never) => void;
  readonly isWanted?: boolean;
}

const page = () => document.documentElement;

const surroundingSwitch = <Name extends keyof Surroundings>(
  label: string,
  name: Name,
  options: readonly Surroundings[Name][],
): Switch => ({
  label,
  options,
  initial: surroundings.value[name],
  choose: (option: Surroundings[Name]) => {
    // Replaces the whole object and copies the other fields, so one switch leaves the others'
    // choices alone.
    surroundings.value = { ...surroundings.value, [name]: option };
  },
});

const switchesFor = (services: AppServices): readonly Switch[] => [
  {
    label: 'Skin',
    options: [...skinTypes, 'night red'],
    initial: services.appearance.skin.value.kind,
    choose: (kind: (typeof skinTypes)[number] | 'night red') => {
      // Not one of `skinTypes`, so it is set on the notifier directly, while the others go through
      // `setSkin`.
      if (kind === 'night red') services.appearance.skin.value = nightRedSkin;
      else services.appearance.setSkin(kind);
    },
  },
  {
    label: 'Language',
    options: appLanguages,
    initial: appLanguageNotifier.value,
    choose: (language: AppLanguage) => chooseLanguage(language, services),
  },
  {
    label: 'Direction',
    options: ['ltr', 'rtl'],
    initial: page().dir || 'ltr',
    choose: (direction: string) => {
      page().dir = direction;
    },
  },
  {
    label: 'Text size',
    options: [1, 1.15, 1.3, 2],
    initial: 1,
    choose: (scale: number) => {
      // Set on the root element, so sizes in rem grow with it: a scale of 2 becomes 200%.
      page().style.fontSize = `${scale * 100}%`;
    },
  },
  surroundingSwitch('Text length', 'textLength', ['normal', 'long']),
  {
    label: 'Motion',
    options: ['full', 'reduced'],
    initial: browserWindow.reducedMotion.value ? 'reduced' : 'full',
    choose: (motion: string) => {
      browserWindow.reducedMotion.value = motion === 'reduced';
      page().dataset.motion = motion;
    },
  },
  surroundingSwitch('Keyboard', 'keyboard', ['hidden', 'shown']),
  surroundingSwitch('Fold', 'fold', ['none', 'book', 'tabletop']),
];

/**
 * “Text size” becomes “text-size”. Only the first space is replaced, which is enough as long as no
 * label has more than two words.
 */
const nameInAddress = (label: string): string => label.toLowerCase().replace(' ', '-');

/** The address may set any of them: `?skin=jade&text-size=1.3&fold=book`. */
export function openSwitches(services: AppServices): readonly Switch[] {
  const wanted = new URLSearchParams(pageAddress().search);
  return switchesFor(services).map((entry) => {
    const named = wanted.get(nameInAddress(entry.label));
    // Compared as text, because the address holds only strings: “1.3” finds the number 1.3. A
    // missing or unknown value finds nothing and leaves the switch as it was.
    const option = entry.options.find((candidate) => `${candidate}` === named);
    return option === undefined ? entry : { ...entry, initial: option, isWanted: true };
  });
}

export function Switches({ switches }: { readonly switches: readonly Switch[] }) {
  // Once the page stands: it sets its own direction when it speaks its language.
  useEffect(() => {
    // Runs again whenever it is given another array, and `openSwitches` makes a new one at each
    // call, so the caller should hold on to its list; otherwise the address would override later
    // choices.
    for (const { isWanted, choose, initial } of switches) if (isWanted) choose(initial as never);
  }, [switches]);
  return (
    <details className={styles.switches}>
      <summary>Switches</summary>
      <div className={styles.fields}>
        {switches.map((entry) => (
          <Field key={entry.label} {...entry} />
        ))}
        <a href="/catalogue">All pages</a>
      </div>
    </details>
  );
}

/**
 * The select keeps its own state and starts from `initial`. The choice is looked up by index,
 * since the value of an option element is always a string and `choose` needs the original, such as
 * the number 1.3.
 */
function Field({ label, options, initial, choose }: Switch) {
  return (
    <>
      <span>{label}</span>
      <select
        aria-label={label}
        defaultValue={initial}
        onChange={(event) => choose(options[event.target.selectedIndex] as never)}
      >
        {options.map((option) => (
          <option key={option} value={option}>
            {option}
          </option>
        ))}
      </select>
    </>
  );
}
