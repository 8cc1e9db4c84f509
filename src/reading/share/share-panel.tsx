/*
 * Lets the user choose what a shared picture contains, previews it and sends or saves it. Each
 * choice makes a new `ShareChoices`; `useSharePicture` draws for it and hands the canvas to the
 * `PictureShare`, whose state in turn enables the button. The previewed canvas is the very one
 * that is handed over.
 */
import { useLayoutEffect, useRef, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { PictureShare } from '#services/sharing/picture-share.ts';
import { type ShareChoices, type ShareItem, withOption } from '#services/sharing/share-item.ts';
import { tellOfPicture } from '#services/sharing/tell-of-picture.ts';
import { useServices } from '#services/use-services.ts';
import { ChoiceRow } from '#ui/controls/choice-row.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { SettingsSwitchRow } from '#ui/controls/settings/settings-rows.tsx';
import { RoundCloseButton } from '#ui/controls/small-buttons.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { isShortWindow } from '#ui/layout/device-layout.ts';
import { useDeviceLayout } from '#ui/layout/use-device-layout.tsx';
import { AnimatedText } from '#ui/motion/animated-text.tsx';
import { SwitchingContent } from '#ui/motion/switching-content.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { useValue } from '#ui/use-value.ts';
import styles from './share-panel.module.css';
import { type DrawnPicture, useSharePicture } from './use-share-picture.ts';

/** Shows a picture as it will be sent, with what may be in it. */
export function SharePanel({ item }: { readonly item: ShareItem }) {
  const { platform } = useServices();
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const isLow = isShortWindow(useDeviceLayout());
  // Read on the first render only, so a different item needs a newly mounted panel to start from
  // its own choices.
  const [choices, setChoices] = useState<ShareChoices>(item.firstChoices);
  // The function itself is passed as the initializer: React calls it on mounting, without a
  // `this`, and the answer holds while the panel is open.
  const [takesPictures] = useState(platform.sharing.takesPictures);
  // Kept in state because the drawing effect depends on it. A new object in each render would
  // start another drawing after every picture that is set.
  const [share] = useState(
    () => new PictureShare({ platform, kind: item.kind, ...tellOfPicture() }),
  );
  const state = useValue(share.state);
  const picture = useSharePicture({ item, choices, share });
  const faces = item.faces(text);
  const options = item.options(text);

  const action = takesPictures ? text('shareImageAction') : text('saveToAlbumAction');
  return (
    <div className={styles.panel} data-low={isLow || undefined}>
      <header className={styles.header}>
        <h2 className={styles.title} style={type.plain(12.5, { em: 0.16 })} data-first-focus>
          {item.title(text)}
        </h2>
        <RoundCloseButton onTap={() => layer?.dismiss()} testId="share-close" />
      </header>
      <div className={styles.controls}>
        {faces.length > 0 && (
          <ChoiceRow
            label={item.title(text)}
            choices={faces.map((face) => ({ ...face, testId: `share-seg-${face.value}` }))}
            chosen={choices.face}
            onChoose={(face) => setChoices({ ...choices, face })}
            className={styles.faces}
            choiceClass={styles.face}
            choiceStyle={type.plain(12.5, { em: 0.14 })}
            radius={15}
          />
        )}
        {options.length > 0 && (
          <div className={styles.options}>
            {options.map(({ key, label, description }) => (
              <SettingsSwitchRow
                key={key}
                title={label}
                subtitle={description}
                value={choices.on.has(key)}
                onChanged={(isOn) => setChoices(withOption(choices, key, isOn))}
                testId={`share-${key}`}
              />
            ))}
          </div>
        )}
      </div>
      <div className={styles.preview}>
        <Preview picture={picture} choices={choices} />
      </div>
      <div className={styles.footer}>
        <Pressable
          className={styles.go}
          radius={24}
          enabled={state === 'ready'}
          testId="share-go"
          onTap={({ currentTarget }) => {
            const { left, top, right, bottom } = currentTarget.getBoundingClientRect();
            // Sharing gets the button's edges in viewport pixels; saving takes no position.
            void (takesPictures ? share.share({ left, top, right, bottom }) : share.save());
          }}
        >
          <AnimatedText
            text={state === 'ready' ? action : text('imagePreparing')}
            alignment="center center"
            style={type.plain(15, { em: 0.2, height: 1.2 })}
          />
        </Pressable>
      </div>
      <SpokenStatus>{picture?.spoken}</SpokenStatus>
    </div>
  );
}

interface PreviewProps {
  readonly picture: DrawnPicture | undefined;
  readonly choices: ShareChoices;
}

/** What was switched off is gone at once; what comes fades in. */
function Preview({ picture, choices }: PreviewProps) {
  // Compared while rendering, so the fade is settled before the new picture comes. That picture
  // arrives in a later render, when the sets are equal again, which is why the answer is kept in a
  // ref.
  const before = useRef(choices.on);
  const isLess = useRef(false);
  if (before.current !== choices.on) {
    // From two options to one, 1 < 2 and the fade takes 0 ms; from one to two it takes 200 ms. A
    // change of face keeps the same set and doesn't get here.
    isLess.current = choices.on.size < before.current.size;
    before.current = choices.on;
  }
  const fadeMs = isLess.current ? 0 : 200;
  // Nothing is shown until the first drawing is done. This has to stay below the hooks, which must
  // run in every render.
  if (!picture) return null;
  return (
    <div
      className={styles.card}
      style={{ inlineSize: picture.width, blockSize: picture.height }}
      role="img"
      aria-label={picture.spoken}
      data-testid="share-panel-card"
    >
      <SwitchingContent identity={picture.choices} slide={0} inMs={fadeMs} outMs={fadeMs}>
        <Picture {...picture} />
      </SwitchingContent>
    </div>
  );
}

/**
 * Puts a canvas made outside React into the page. React renders only the empty div, so it doesn't
 * touch the child placed there.
 */
function Picture({ canvas, width }: DrawnPicture) {
  const place = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    // The canvas has three pixels for each unit, so without a width a card of 236 units would show
    // 708 px wide. Setting `cssText` also clears any inline style from its last turn.
    canvas.style.cssText = `display:block;inline-size:${width}px`;
    // An element has only one parent: if the canvas still hangs in another `Picture`, this moves
    // it here.
    place.current!.replaceChildren(canvas);
  }, [canvas, width]);
  return <div ref={place} />;
}
