/*
 * Blocks the app with a modal dialog when an update is required, and starts that update from its
 * one button. The gate combines the platform status, whether the manifest was fetched, and the
 * install channel, and mounts the dialog only if all three agree. While mounted, the dialog
 * resists Escape and the app's own back handling. A failed start is shown and spoken, and the
 * button can be tapped again.
 */
import { useEffect, useRef, useState } from 'react';
import { logUsage } from '#base/usage-log.ts';
import { useText } from '#l10n/use-text.tsx';
import { isStoreInstallChannel } from '#platform/app-store.ts';
import type { Touchpoints } from '#services/touchpoints/touchpoints.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { focusStart } from '#ui/pages/focus.ts';
import { appBackLevels } from '#ui/pages/layer-stack.ts';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { useValue } from '#ui/use-value.ts';
import styles from './must-update.module.css';

/** Covers the app while its version is too old to go on, once the backend has confirmed that. */
export function MustUpdateGate() {
  const { touchpoints } = useServices();
  // Without touchpoints there is nothing to judge the version by, so nothing is covered.
  return touchpoints && <Gate touchpoints={touchpoints} />;
}

function Gate({ touchpoints }: { readonly touchpoints: Touchpoints }) {
  const { manifest, channel, service } = touchpoints;
  const { mustUpdate } = useValue(manifest.platformStatus);
  const isConfirmed = useValue(manifest.fetched);
  // A status that says mustUpdate before anything was fetched doesn't cover the app yet, nor does
  // it outside a store install.
  const isRequired = mustUpdate && isConfirmed && isStoreInstallChannel(channel);
  // Recorded when the requirement begins to hold, not on each render.
  useEffect(() => {
    if (isRequired) service.recordOutcome('mustUpdate', 'shown');
  }, [isRequired, service]);
  return isRequired && <MustUpdate touchpoints={touchpoints} />;
}

/** Nothing leads out of it but the update. */
export function MustUpdate({ touchpoints }: { readonly touchpoints: Touchpoints }) {
  const { manifest, update, version } = touchpoints;
  const status = useValue(manifest.platformStatus);
  const text = useText();
  const type = useType();
  const cover = useRef<HTMLDialogElement>(null);
  const [state, setState] = useState<'still' | 'busy' | 'failed'>('still');

  useEffect(() => logUsage('update_prompt', { kind: 'must', action: 'view' }), []);
  useEffect(() => {
    const dialog = cover.current!;
    // Also the listener for close, so a dialog that the browser has closed opens again. The check
    // of open matters because showModal throws on a dialog that is already open without being
    // modal.
    const show = () => {
      if (!dialog.open) dialog.showModal();
      focusStart(dialog);
    };
    const stay = (event: Event) => event.preventDefault();
    // Browsers close a dialog on the second Escape, whatever the page says to it.
    dialog.addEventListener('cancel', stay);
    dialog.addEventListener('close', show);
    show();
    // Its leave answers false, so going back doesn't take the cover away; it is removed when the
    // cover unmounts.
    const level = { leave: () => false };
    appBackLevels().open(level);
    return () => {
      // Must come before close(), or the listener would try to show the dialog again as it leaves.
      dialog.removeEventListener('close', show);
      dialog.close();
      appBackLevels().remove(level);
    };
  }, []);

  async function begin() {
    // The button stays tappable while busy, so a second tap is ignored here.
    if (state === 'busy') return;
    logUsage('update_prompt', { kind: 'must', action: 'update' });
    setState('busy');
    // A rejection counts as false, so both ways of failing end in 'failed'.
    const hasBegun = await update.start(status, { immediate: true }).catch(() => false);
    // After a successful start the button is ready again, for someone who comes back without
    // having updated.
    setState(hasBegun ? 'still' : 'failed');
  }

  // The failure text appears twice: the visible one is hidden from screen readers, and
  // SpokenStatus speaks it, so it isn't read out double.
  return (
    <dialog ref={cover} className={styles.cover} aria-labelledby="must-update-title">
      <div className={styles.card}>
        <span className={styles.ring} aria-hidden="true" />
        <p className={styles.eyebrow} style={type.plain(12.5, { em: 0.12 })}>
          {text('updateReadyVersion', { version: status.targetVersion ?? version })}
        </p>
        <h1
          id="must-update-title"
          className={styles.title}
          style={type.display(22, { height: 1.3, em: 0.08 })}
        >
          {text('updateRequired')}
        </h1>
        <p className={styles.body} style={type.plain(13.5, { height: 1.6, em: 0.04 })}>
          {text('dataKeptNotice')}
        </p>
        <Pressable
          className={styles.button}
          press={{ scale: 0.96, opacity: 0.82 }}
          style={type.plain(15, { weight: 600, em: 0.1 })}
          aria-busy={state === 'busy' || undefined}
          testId="must-update-action-btn"
          onTap={() => void begin()}
        >
          {text(state === 'busy' ? 'updateDownloading' : 'updateNow')}
        </Pressable>
        {state === 'failed' && (
          <p
            className={styles.failed}
            style={type.plain(12.5)}
            aria-hidden="true"
            data-testid="must-update-retry"
          >
            {text('updateStartFailed')}
          </p>
        )}
        <SpokenStatus>{state === 'failed' ? text('updateStartFailed') : undefined}</SpokenStatus>
      </div>
    </dialog>
  );
}
