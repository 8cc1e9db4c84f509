/*
 * Lays out the sheet on which a reader writes a message, adds images, chooses whether diagnostics
 * go along and may leave an address. One form object is made at the top and handed to the parts,
 * which read from it and write back through its methods, so that text, choice and contact have a
 * single owner. While a field has the focus, a hold is kept on the touchpoint service. The
 * keyboard and the height of the window decide whether the head or the foot carries the send
 * button and the error.
 */
import { type FocusEvent, useEffect, useId, useRef, useState } from 'react';
import type { Diagnostics } from '#backend/feedback/diagnostics.ts';
import { longestFeedback } from '#backend/feedback/feedback-service.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { useAnswer } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { GrowingField } from '#ui/controls/growing-field.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { inField, useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { PrimaryButton } from '#ui/sheets/sheet-controls.tsx';
import { SheetSurface } from '#ui/sheets/sheet-surface.tsx';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import styles from './feedback.module.css';
import { FeedbackImages } from './feedback-images.tsx';
import { useCaretInSight } from './use-caret-in-sight.ts';
import { type FeedbackForm, useFeedbackForm } from './use-feedback-form.ts';

/** Where people write to the makers. */
export function FeedbackSheet() {
  const answer = useAnswer<'feedback'>();
  // This callback is the one place where the sheet answers true; cancelling discards the form and
  // dismisses the layer instead.
  const form = useFeedbackForm(() => answer(true));
  const hold = useFeedbackHold();
  return (
    <SheetSurface head={<Head form={form} />} foot={<Foot form={form} />}>
      <div className={styles.form} data-testid="feedback-sheet" {...hold}>
        <MessageField form={form} />
        <FeedbackImages form={form} />
        <DiagnosticsRow form={form} />
        <ContactField form={form} />
      </div>
    </SheetSurface>
  );
}

/** Nobody is to be asked anything while they write. */
function useFeedbackHold() {
  const { touchpoints } = useServices();
  // Gives back the hold now in force, and is undefined when there is none. Nothing drawn depends
  // on it, so a ref does and no render is caused.
  const letGo = useRef<() => void>(undefined);
  // Gives the hold back when the sheet goes while a field still has the focus. Without this it
  // could outlast the sheet, as no blur is sure to come from a removed element.
  useEffect(() => () => letGo.current?.(), []);
  const isField = (element: EventTarget | null) =>
    element instanceof Element && element.matches('input, textarea');
  // Focus and blur bubble in React, so handlers on the wrapping div hear of the fields inside it.
  return {
    onFocus({ target }: FocusEvent) {
      // At most one hold is taken: a second focus finds letGo set and leaves it, since overwriting
      // it would lose the way to release the first. Without touchpoints it stays undefined.
      if (isField(target)) letGo.current ??= touchpoints?.service.hold('feedback-input');
    },
    onBlur({ relatedTarget }: FocusEvent) {
      // relatedTarget is what gets the focus next. From message to contact the hold stays; from
      // message to a button, or to nothing (null), it ends.
      if (isField(relatedTarget)) return;
      letGo.current?.();
      // Cleared so that the next focus takes a new hold, and unmounting does not release this one
      // again.
      letGo.current = undefined;
    },
  };
}

interface FormProps {
  readonly form: FeedbackForm;
}

/** With the keys of a phone on its side, hardly two lines are left beside them. */
const lowHeight = 480;

/**
 * Both conditions must hold: a window 400 high is low with the keyboard up, but not without it,
 * and one of exactly 480 is not low.
 */
function useRoom() {
  const { isKeyboardVisible, size } = useWindowData();
  return { isKeyboardVisible, isLow: isKeyboardVisible && size.height < lowHeight };
}

/**
 * In a low window the head takes over from the foot: it gets the send button, and an error stands
 * in place of the title. Foot tests the same isLow, so the two send buttons, which share a test
 * id, are not there together.
 */
function Head({ form }: FormProps) {
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const { isLow } = useRoom();
  return (
    <header className={styles.head} data-low={isLow || undefined}>
      <Pressable
        className={styles.cancel}
        style={type.plain(15, { height: 1.2 })}
        testId="feedback-cancel"
        onTap={() => {
          form.discard();
          layer?.dismiss();
        }}
      >
        {text('cancelAction')}
      </Pressable>
      {isLow && form.error ? (
        <ErrorLine form={form} />
      ) : (
        <h2 className={styles.title} style={type.display(17, { weight: 600, height: 1.3 })}>
          <FittedText>{text('feedbackTitle')}</FittedText>
        </h2>
      )}
      {isLow && (
        <Pressable
          className={styles.sendAbove}
          style={type.plain(15, { weight: 600, height: 1.2 })}
          enabled={form.canSend}
          testId="feedback-send"
          onTap={() => void form.send()}
        >
          {text('feedbackSend')}
        </Pressable>
      )}
    </header>
  );
}

/** Said by a status, which was there before it. */
function ErrorLine({ form: { error } }: FormProps) {
  const text = useText();
  const type = useType();
  const { isKeyboardVisible } = useRoom();
  // Hidden from screen readers because Foot gives the same words to SpokenStatus, and they would
  // be met twice.
  return (
    error && (
      <p
        className={styles.error}
        style={type.plain(12.5, { height: 1.4 })}
        aria-hidden="true"
        data-testid="feedback-error"
      >
        <FittedText lines={isKeyboardVisible ? 2 : 5}>{error(text)}</FittedText>
      </p>
    )
  );
}

/**
 * SpokenStatus stays outside the isLow test, so it remains mounted when the footer goes and still
 * carries an error that Head displays. While canSend is false the button gets no onTap at all,
 * since spreading false adds no property.
 */
function Foot({ form }: FormProps) {
  const text = useText();
  const type = useType();
  const { isKeyboardVisible, isLow } = useRoom();
  const { error } = form;
  return (
    <>
      <SpokenStatus>{error?.(text)}</SpokenStatus>
      {!isLow && (
        <footer className={styles.foot}>
          <ErrorLine form={form} />
          {/* The line being written needs the room more than a note does. */}
          {!error && !isKeyboardVisible && (
            <p className={styles.note} style={type.plain(12.5, { height: 1.4 })}>
              {text('feedbackRepliesNote')}
            </p>
          )}
          <PrimaryButton
            label={text('feedbackSend')}
            testId="feedback-send"
            {...(form.canSend && { onTap: () => void form.send() })}
          />
        </footer>
      )}
    </>
  );
}

/**
 * While sending, the field is read-only rather than disabled, which would take the focus from it.
 * An empty field sets no dir, so the hint follows the page; once there is text, its own letters
 * decide the direction.
 */
function MessageField({ form }: FormProps) {
  const text = useText();
  const type = useType();
  const field = useRef<HTMLTextAreaElement>(null);
  const copy = useRef<HTMLSpanElement>(null);
  useCaretInSight(field, copy);
  return (
    <span className={styles.paper} style={inField(type.plain(16, { height: 1.875 }))}>
      <GrowingField
        ref={field}
        copy={copy}
        written={form.text}
        className={styles.message}
        value={form.text}
        maxLength={longestFeedback}
        readOnly={form.isSending}
        placeholder={text('feedbackBodyHint')}
        aria-label={text('feedbackBodyHint')}
        dir={form.text === '' ? undefined : 'auto'}
        data-testid="feedback-text"
        onChange={({ target }) => form.write(target.value)}
      />
    </span>
  );
}

const systemNames = { android: 'feedbackOnAndroid', ios: 'feedbackOnIos' } as const;

function diagnosticsSummary(text: Text, facts: Diagnostics): string {
  const { appVersion, platform, osVersion = '' } = facts;
  // Computers pass for Android, only that they have no version of it.
  const isNamed = platform !== 'android' || osVersion !== '';
  // On ios a missing version still leaves the system's name, and trim removes a space left at the
  // end. On android a missing version makes isNamed false, so joinTexts gets false in place of the
  // name.
  const system = text(systemNames[platform], { version: osVersion }).trim();
  return joinTexts(text, [appVersion, isNamed && system]);
}

function DiagnosticsRow({ form }: FormProps) {
  const { feedback } = useServices();
  const text = useText();
  const type = useType();
  // Undefined until the diagnostics arrive, and also if there is no feedback service or the call
  // fails. The checkbox works all the same, only without the line of facts.
  const [facts, setFacts] = useState<Diagnostics>();
  useEffect(() => {
    feedback?.diagnostics().then(setFacts, () => {});
  }, [feedback]);
  return (
    <Pressable
      className={styles.diagnostics}
      role="checkbox"
      aria-checked={form.includeDiagnostics}
      enabled={!form.isSending}
      testId="feedback-diag"
      onTap={form.turnDiagnostics}
    >
      <span className={styles.box}>
        {form.includeDiagnostics && <Icon name="check" size={14} />}
      </span>
      <span className={styles.label} style={type.plain(14, { height: 1.4 })}>
        {text('feedbackIncludeDiagnostics')}
        {facts && (
          <span className={styles.facts} style={type.plain(12, { height: 1.4 })}>
            {diagnosticsSummary(text, facts)}
          </span>
        )}
      </span>
    </Pressable>
  );
}

function ContactField({ form }: FormProps) {
  const text = useText();
  const type = useType();
  const id = useId();
  return (
    <div className={styles.contact} style={type.plain(14, { height: 1.4 })}>
      <label htmlFor={id}>{text('feedbackEmailLabel')}</label>
      <input
        id={id}
        type="email"
        inputMode="email"
        autoComplete="email"
        autoCapitalize="none"
        spellCheck={false}
        dir={form.contact === '' ? undefined : 'auto'}
        style={inField(type.plain(14, { height: 1.4 }))}
        value={form.contact}
        readOnly={form.isSending}
        placeholder={text('feedbackOptional')}
        data-testid="feedback-contact"
        onChange={({ target }) => form.setContact(target.value)}
      />
    </div>
  );
}
