/*
 * Shows movement in the catalogue: text and content that change, entrances, drags and pages that
 * open inside one pane of a split. Motion runs on two tracks. What React must redraw is kept in
 * state, while values that change with each frame or pointer move live in an AnimatedValue or a
 * closure and are written straight to the element's style. The split page gives its second pane a
 * layer stack of its own; pages are pushed to that stack by its owner or to the nearest one by a
 * page inside it, and a pushed page hands its answer back through the promise of the push.
 */
import { useEffect, useRef, useState } from 'react';
import { cssColor } from '../color/color.ts';
import { SettingsDetailTitleScope, SettingsPage } from '../controls/settings/settings-page.tsx';
import { useType } from '../controls/use-type.ts';
import { DetentDragTracker } from '../gestures/detent-drag-tracker.ts';
import { ringDragRecognizer } from '../gestures/drag-recognizers.ts';
import { trackDrag } from '../gestures/track-drag.ts';
import { AdaptiveSplit } from '../layout/adaptive-split.tsx';
import { AnimatedText } from '../motion/animated-text.tsx';
import { AnimatedValue } from '../motion/animated-value.ts';
import { ContentSwitcher, type SwitchStyle } from '../motion/content-switcher.tsx';
import { FadeSlideIn } from '../motion/fade-slide-in.tsx';
import { StaggeredReveal } from '../motion/staggered-reveal.tsx';
import { TimedReveal } from '../motion/timed-reveal.tsx';
import { LayerHost, useLayer, useLayers } from '../pages/layer-host.tsx';
import { LayerStack } from '../pages/layer-stack.ts';
import { pushAppPage } from '../pages/page-routes.tsx';
import { useSkin } from '../skin/use-skin.ts';
import styles from './sample.module.css';
import { SampleButton, Samples } from './sample.tsx';

const sayings = [
  'Wind over the earth.',
  'Water under the mountain: a spring that does not know yet where it will go.',
  'Fire in the lake.',
];

/**
 * Each button changes one input of the samples below it: the place picks the saying, the run
 * starts the entrances again, and the stages value drives the three reveals, each of which has its
 * own stretch of it.
 */
export function MotionSamples() {
  const type = useType();
  const [place, setPlace] = useState(0);
  const [look, setLook] = useState<SwitchStyle>('settle');
  const [run, setRun] = useState(0);
  // Made by an initialiser function so that one value lasts as long as the component; a new one at
  // each render would lose the stage reached. Tapped at rest, the stage button takes it from 0 to
  // 1, to 2 and back to 0.
  const [stages] = useState(() => new AnimatedValue());
  // Both updates come from one tap and are rendered together, so the new content already arrives
  // with the switch style of the button that asked for it.
  const next = (switchStyle: SwitchStyle) => {
    setLook(switchStyle);
    setPlace(place + 1);
  };
  // The place only grows, and just the lookup wraps round: with three sayings, place 3 shows the
  // first again. The switcher gets the unwrapped place as its identity, so each tap counts as new
  // content. The index is always in range, hence the assertion.
  const saying = sayings[place % sayings.length]!;
  const block = { ...type.plain(15), inlineSize: '100%' };
  return (
    <Samples title="Motion">
      <SampleButton onTap={() => next('settle')}>Settle</SampleButton>
      <SampleButton onTap={() => next('volume')}>Volume</SampleButton>
      <SampleButton onTap={() => next('none')}>At once</SampleButton>
      <SampleButton onTap={() => setRun(run + 1)}>Entrances again</SampleButton>
      <SampleButton
        onTap={() =>
          stages.animateTo(stages.value >= 2 ? 0 : Math.round(stages.value) + 1, {
            durationMs: 500,
          })
        }
      >
        Next stage
      </SampleButton>
      <div style={block}>
        <AnimatedText text={saying} />
      </div>
      <div style={block}>
        <ContentSwitcher identity={place} switchStyle={look}>
          <p style={{ margin: 0 }}>{saying}</p>
        </ContentSwitcher>
      </div>
      <div style={block}>
        <StaggeredReveal progress={stages} enter={0} leave={1}>
          <p>The first stage</p>
        </StaggeredReveal>
        <StaggeredReveal progress={stages} enter={1} leave={2} slidePixels={16}>
          <p>The second one, which stays</p>
        </StaggeredReveal>
        <StaggeredReveal progress={stages} enter={2} leave={3}>
          <p>The third</p>
        </StaggeredReveal>
      </div>
      <TimedReveal trigger={run}>
        {sayings.map((text, index) => (
          <FadeSlideIn key={text} index={index} replay style={block}>
            {text}
          </FadeSlideIn>
        ))}
      </TimedReveal>
    </Samples>
  );
}

/**
 * How far down the panel sits at its stops, in pixels. The panel is as high as its frame, 190, and
 * the frame clips it, so 40 pixels of it show at 150 and 180 at 10.
 */
const panelOffsets = [150, 90, 10] as const;

/** A panel with three stops and a ring that turns. */
export function GestureSamples() {
  const skin = useSkin();
  const panel = useRef<HTMLDivElement>(null);
  const ring = useRef<HTMLDivElement>(null);
  const [stop, setStop] = useState(0);

  // Sets the panel up once per mount. The value counts in stops and the tracker turns it into
  // pixels, so a tolerance of 0.001 is at most 0.08 pixels over the widest gap of 80. Only the
  // stop aimed at goes into React state; the moves themselves cause no render.
  useEffect(() => {
    const value = new AnimatedValue({ tolerance: { distance: 0.001, velocity: 0.01 } });
    const tracker = new DetentDragTracker(value, () => panelOffsets);
    const element = panel.current!;
    const paint = () => {
      element.style.transform = `translateY(${tracker.currentOffset}px)`;
    };
    // Puts the panel at its first stop. The listener alone would leave it at the top of the frame
    // until the value changes for the first time.
    paint();
    value.listen(paint);
    // Moves arrive as the distance from the start of the drag, but the tracker wants the step
    // since the last one. Distances of 5, 12 and 9 become steps of 5, 7 and -3. It has to go back
    // to 0 at each start, or the first step would carry the end of the previous drag.
    let last = 0;
    const stopTracking = trackDrag(element, {
      // Takes the drag only if it is more upright than level: 3 across and 4 down is accepted, 4
      // and 4 is not.
      accept: ({ x, y }) => Math.abs(y) > Math.abs(x),
      onStart() {
        last = 0;
        tracker.begin();
      },
      onMove({ y }) {
        tracker.dragBy(y - last);
        last = y;
      },
      onEnd({ velocity, dragged }) {
        // Without a drag there is nothing to settle, and the stop shown stays as it was.
        if (!dragged) return;
        const target = tracker.settle(velocity.y);
        setStop(target.detent);
        // Uses the speed that settle returns, not the pointer's own, because the spring runs in
        // stops and not in pixels. The note already names the target while the panel is still on
        // its way.
        void value.springTo(target.detent, { velocity: target.velocity });
      },
    });
    // Tracking ends first, so that no late move can reach a value that is already disposed of.
    return () => {
      stopTracking();
      value.dispose();
    };
  }, []);

  useEffect(() => {
    const element = ring.current!;
    // Measured anew at each use, since scrolling or layout may have moved the ring. Half the width
    // serves for both directions because the ring is square; turning makes its bounding box
    // larger, but the box stays square around the same centre.
    const centre = () => {
      const { left, top, width } = element.getBoundingClientRect();
      return { x: left + width / 2, y: top + width / 2 };
    };
    // Screen y grows downwards, so this angle grows clockwise, the same way as the CSS rotation it
    // is used for.
    const angleAt = ({ x, y }: { x: number; y: number }) =>
      Math.atan2(y - centre().y, x - centre().x);
    let turned = 0;
    // The pointer's angle less the turn already made, taken at the start of a drag so that the
    // ring goes on from where it was left. With 0.3 turned and a start at 1.0 this is 0.7, and a
    // move to 1.2 turns the ring to 0.5. Where atan2 jumps by a full circle, the ring looks the
    // same.
    let from = 0;
    return trackDrag(element, {
      accept: ringDragRecognizer(() => ({ centre: centre(), hubRadius: 0.18 * 140 })),
      onStart(start) {
        from = angleAt(start) - turned;
      },
      onMove(_, place) {
        turned = angleAt(place) - from;
        element.style.rotate = `${turned}rad`;
      },
      onEnd() {},
    });
  }, []);

  return (
    <Samples title="Drags" note={`The panel rests at stop ${stop}.`}>
      <div
        style={{
          position: 'relative',
          overflow: 'clip',
          width: 140,
          height: 190,
          borderRadius: 12,
          background: cssColor(skin.panel),
        }}
      >
        <div
          ref={panel}
          data-testid="panel"
          style={{ height: 190, borderRadius: 12, background: cssColor(skin.accent) }}
        />
      </div>
      <div
        ref={ring}
        data-testid="ring"
        style={{
          width: 140,
          height: 140,
          margin: 'auto',
          borderRadius: '50%',
          border: '26px solid var(--panel)',
          borderInlineStartColor: 'var(--accent)',
        }}
      />
    </Samples>
  );
}

export function LayoutSamples() {
  return (
    <Samples title="Layout">
      <SampleButton onTap={() => pushAppPage(<SplitPage />, { screen: 'settings' })}>
        Two panes
      </SampleButton>
    </Samples>
  );
}

function SplitPage() {
  // Kept in state so that the stack, and with it the pages opened in the second pane, outlives a
  // render. The button of the first pane pushes to it too, which is how a tap on one side opens a
  // page on the other.
  const [details] = useState(() => new LayerStack());
  const openDetail = () =>
    pushAppPage(<PanePage title="A page in this pane" />, { screen: 'kbTopic', stack: details });
  return (
    <AdaptiveSplit
      kind="list"
      first={<PanePage title="One pane" onOpen={openDetail} />}
      second={
        <SettingsDetailTitleScope value="Back to the other">
          <LayerHost stack={details}>
            <PanePage title="The other" onOpen={openDetail} />
          </LayerHost>
        </SettingsDetailTitleScope>
      }
    />
  );
}

/**
 * Content for either pane. The question goes to the stack that useLayers finds around this page,
 * so it opens in the pane where it was asked, not over both.
 */
function PanePage({ title, onOpen }: { readonly title: string; readonly onOpen?: () => void }) {
  const layers = useLayers();
  const [answer, setAnswer] = useState('not asked');
  const ask = async () => {
    const screen = 'kbEntry';
    const said = await pushAppPage<string>(<QuestionPage />, { screen, stack: layers });
    // Closing with a value gives that value; a page that went away without one gives undefined,
    // which is shown as dismissed.
    setAnswer(said ?? 'dismissed');
  };
  return (
    <SettingsPage title={title}>
      <p className={styles.text}>A pane is a window of its own: it shows what a phone shows.</p>
      {onOpen && <SampleButton onTap={onOpen}>Page in the other pane</SampleButton>}
      <SampleButton onTap={ask}>{`Question in this pane: ${answer}`}</SampleButton>
      <MotionSamples />
    </SettingsPage>
  );
}

function QuestionPage() {
  // The layer this page was pushed as. Closing it with 'yes' is what ends the wait in ask.
  const layer = useLayer();
  return (
    <SettingsPage title="Question">
      <SampleButton onTap={() => layer?.close('yes')}>Yes</SampleButton>
    </SettingsPage>
  );
}
