/*
 * Lays out the day as a column of its own that scrolls beside the plate. The cast method and
 * today's sign, both read from the view, choose the blocks: a dial reading for the dial method,
 * the things to do and the buttons once there is a sign, or the method footer while a daily draw
 * is still open. Ticking an action goes through home, and the count in the heading is worked out
 * anew from the readings at each render. A low window drops the roomy spacing and asks for compact
 * extras.
 */
import { useText } from '#l10n/use-text.tsx';
import { keepChange } from '#services/keep-change.ts';
import { useReadings } from '#services/use-readings.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { localizedPromptText } from '#signs/words/localized-prompt-text.ts';
import { ChecklistRow } from '#ui/controls/checklist-row.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { secondaryTextColor, skinControlPalette } from '#ui/skin/control-palette.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import { appTextStyle } from '#ui/text/styles.ts';
import { useValue } from '#ui/use-value.ts';
import { castModeOf, isPanelAtMethodOrFact } from '../state/home-view.ts';
import { QuestionContextRows } from './context-rows.tsx';
import { DialReading } from './dial-reading.tsx';
import { FullExtras } from './full-extras.tsx';
import { GuidanceCard } from './guidance-card.tsx';
import { useHome, useHomeView } from './home-context.ts';
import { HomeNews } from './home-news.tsx';
import { MethodFooter } from './method-footer.tsx';
import styles from './today-column.module.css';
import { TodaySignButtons } from './today-sign-buttons.tsx';

const lowWindow = 700;

/** The day beside the plate, where there is room for both. */
export function TodayColumn() {
  const home = useHome();
  const view = useHomeView();
  const { key } = castModeOf(view);
  const { todaySign } = view.guidance;
  // Without a layout the height counts as 0, so the column starts out in its low form.
  const isLow = (home.panel.layout?.screenHeight ?? 0) < lowWindow;
  // A sign for today rules the draw out, so the footer never stands together with the sign's
  // buttons.
  const offersDraw = !todaySign && key === 'daily' && !isPanelAtMethodOrFact(view);
  return (
    <div className={styles.column} data-home-scroller data-testid="home-wide-today-scroll">
      <div className={`${styles.blocks} ${isLow ? '' : styles.roomy}`}>
        {key === 'dial' && <DialReading />}
        <GuidanceCard />
        <HomeNews />
        {todaySign && <ThreeThings sign={todaySign} />}
        {todaySign && <TodaySignButtons sign={todaySign} />}
        {offersDraw && <MethodFooter />}
        <div className={styles.gap} />
        <QuestionContextRows />
        <FullExtras compact={isLow} showsDay />
      </div>
    </div>
  );
}

/** What today's sign proposes to do, and what of it is done. */
function ThreeThings({ sign }: { readonly sign: SignResult }) {
  const home = useHome();
  const readings = useReadings();
  const { library } = useValue(useServices().readings.repository.libraries);
  const skin = useSkin();
  const text = useText();
  const type = useType();
  const { actions } = sign.content;
  // Completion is looked up by sign and action together, so a tick belongs to this sign alone. The
  // count and the check marks both ask here and can't disagree.
  const isDone = (id: string) => readings.actionCompletion(sign.id, id).completed;
  const doneCount = actions.filter(({ id }) => isDone(id)).length;
  // This has to stay below the hooks: React needs the same hooks in the same order at each render,
  // also when a sign has no actions.
  if (actions.length === 0) return null;
  const palette = skinControlPalette(skin);
  return (
    <section className={styles.things} data-testid="home-wide-three-things">
      <h2 className={styles.heading} style={type.plain(12, { em: 0.1 })}>
        {text('threeForToday')} ·{' '}
        {text('sealProgressCount', { sealedCount: doneCount, sealTotal: actions.length })}
      </h2>
      {actions.map((action) => (
        <div key={action.id} className={styles.thing}>
          <ChecklistRow
            label={localizedPromptText(type.language, action, sign, library)}
            textStyle={appTextStyle(skin.ink, { language: type.language, height: 1.7 })}
            checked={isDone(action.id)}
            emphasisColor={secondaryTextColor(palette)}
            ringColor={secondaryTextColor(palette)}
            testId={`home-wide-action-${action.id}`}
            onTap={() => void keepChange(home.toggleDayAction(action.id))}
          />
        </div>
      ))}
    </section>
  );
}
