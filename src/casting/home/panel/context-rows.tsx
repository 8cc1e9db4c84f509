/*
 * Shows three tappable rows for the scene, the place and the companion that go with a question.
 * The values are read from castInput, and a tap opens the matching picker with the shared home
 * object. A picked scene is stored from here, while the place and companion pickers are started
 * and their results left alone. The rows take no props and are memoised, so a render of the parent
 * doesn't redraw them; changes reach them through the hooks.
 */
import { memo, type ReactNode } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { keepChange } from '#services/keep-change.ts';
import { castSceneFor } from '#signs/engine/scenes.ts';
import { sceneLabel } from '#signs/words/scene-label.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import { Chevron } from '../inputs/chevron.tsx';
import { LocationOffer } from '../inputs/place-row.tsx';
import { companionLabel, pickCompanion, pickPlace, pickScene } from '../inputs/question-context.ts';
import styles from './context-rows.module.css';
import { useHome, useHomeViewLater } from './home-context.ts';

/** What the next question is about: its scene, the place, the company. */
export const QuestionContextRows = memo(function QuestionContextRows() {
  const home = useHome();
  const { castInput } = useHomeViewLater();
  const text = useText();
  const { place, scene, companion } = castInput;
  // An empty label counts as not set too, which is why this is || and not ??.
  const placeLabel = place.label || text('notSet');
  // Undefined from the picker means that nothing was chosen, and the stored scene stays as it is.
  // The test is against undefined, so any other value is taken as a choice.
  const changeScene = async () => {
    const picked = await pickScene(home, text);
    if (picked !== undefined) await keepChange(home.inputs.chooseScene(picked));
  };
  return (
    <div className={styles.rows} data-testid="home-mid-settings">
      <ContextRow
        label={text('sceneFieldLabel')}
        value={sceneLabel(text, castSceneFor(scene).key)}
        onTap={changeScene}
      />
      <ContextRow
        label={text('placeTitle')}
        value={placeLabel}
        tag={place.kind === 'auto' ? text('placeFromLocation') : undefined}
        beside={<LocationOffer />}
        onTap={() => void pickPlace(home)}
      />
      <ContextRow
        label={text('companionTitle')}
        value={companionLabel(text, companion)}
        onTap={() => void pickCompanion(home, text)}
      />
    </div>
  );
});

interface ContextRowProps {
  readonly label: string;
  readonly value: string;
  /**
   * Small words after the value, left out when undefined or empty. The place row uses it when its
   * kind is 'auto'.
   */
  readonly tag?: string | undefined;
  /** Another control at the row's end. */
  readonly beside?: ReactNode;
  readonly onTap: () => void;
}

/**
 * The whole line up to the chevron is one control, and what stands beside it keeps its own taps
 * because it lies outside the Pressable.
 */
function ContextRow({ label, value, tag, beside, onTap }: ContextRowProps) {
  const type = useType();
  // A least width, so that values start at the same edge under one another as long as the labels
  // fit in it. A longer label widens its own column instead of being cut.
  const labelWidth = isCjkLanguage(type.language) ? 44 : 72;
  return (
    <div className={styles.row}>
      <Pressable className={styles.content} press={{ scale: 1 }} onTap={onTap}>
        <span
          className={styles.label}
          style={{ ...type.plain(13, { em: 0.12 }), minInlineSize: labelWidth }}
        >
          {label}
        </span>
        <span className={styles.value}>
          <span style={type.plain(14, { em: 0.06 })}>{value}</span>
          {tag && (
            <span className={styles.tag} style={type.plain(11.5)}>
              {tag}
            </span>
          )}
        </span>
        <Chevron className={styles.chevron} style={type.plain(13)} />
      </Pressable>
      {beside}
    </div>
  );
}
