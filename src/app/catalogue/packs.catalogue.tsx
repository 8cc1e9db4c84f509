/*
 * Shows which content packs are in use and what they lead to: for each cast scene, the daily
 * actions picked and the evening line. The three pack values are watched, so a newly arrived pack
 * updates the counts and the picks. Every scene is cast at the same instant and in the same zone,
 * which leaves the scene as the one difference between the requests.
 */
import { useState } from 'react';
import { attachDailyActions } from '#almanac/picks/attach-daily-actions.ts';
import { eveningLineOf } from '#almanac/picks/evening-line.ts';
import { appLanguageForLocale, appLanguageTag } from '#l10n/app-language.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { castScenes } from '#signs/engine/scenes.ts';
import { localizedPromptText } from '#signs/words/localized-prompt-text.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { useValue } from '#ui/use-value.ts';
import styles from './words.module.css';

function PacksPage() {
  const { packs, platform } = useServices();
  const text = useText();
  // A pack's value can be undefined, and its row then shows neither version nor count.
  const actions = useValue(packs.actions.current);
  const questions = useValue(packs.questions.current);
  const notes = useValue(packs.notes.current);
  // Read once, by the state's initialiser. Taking the clock at each render would move the instant,
  // and the picks could change without a change in the packs.
  const [instantMs] = useState(() => platform.clock.now());
  // The language is needed in two forms: prompts take the app language itself, while the picks and
  // the evening line take its tag.
  const language = appLanguageForLocale(text.localeName);
  const languageTag = appLanguageTag(language);
  return (
    <main className={styles.page}>
      <ul>
        <li>
          Actions {actions?.contentVersion}: {actions?.cards.length}
        </li>
        <li>
          Questions {questions?.contentVersion}: {questions?.questions.length}
        </li>
        <li>
          Notes {notes?.contentVersion}: {notes?.themes.size}
        </li>
      </ul>
      {castScenes.map(({ key, label }) => {
        // The offset is asked for at `instantMs`, not for today in general, since a zone's offset
        // can change over the year. The three conditions are the same for all scenes.
        const request = castingRequest({
          instantMs,
          tzOffsetMinutes: platform.zone.offsetMinutesAt(instantMs),
          tzLabel: platform.zone.id,
          scene: key,
          conditions: ['outdoor', 'child', 'companion'],
        });
        // The evening line below is worked out from this same sign, so both belong to one cast.
        const sign = attachDailyActions(request, '', packs.libraries, {
          displayLanguage: languageTag,
        });
        return (
          <section key={key}>
            <b>{label}</b>
            <ul className={styles.rows}>
              {sign.content.actions.map((action) => (
                <li key={action.id}>
                  {localizedPromptText(language, action, sign, packs.libraries.library)}
                </li>
              ))}
              <li>{eveningLineOf(sign, languageTag, questions)}</li>
            </ul>
          </section>
        );
      })}
    </main>
  );
}

export default {
  id: 'packs',
  title: 'Content packs and picks',
  Component: PacksPage,
} satisfies CataloguePage;
