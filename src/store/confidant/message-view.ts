/*
 * Turns stored message records into the plain values that are shown. Payloads are treated as loose
 * JSON: each part is parsed by itself and left out if it doesn't fit, so one bad citation can't
 * spoil an answer. A question takes its state and fault from its intent, while an answer is always
 * done and takes its parts from its reading. In a crisis, support resources replace the
 * follow-ups. Nothing here reads a store or keeps state; callers pass in the intent, photos,
 * sources and step action.
 */
import { integerOf, type JsonObject, objectIn, objectsIn, textOf } from '#base/json.ts';
import { isActionCompleted } from '../readings/sign-actions.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import type { RecordMap } from '../records/scope-records.ts';
import { faultOfCode } from './ask-faults.ts';
import type { AskIntent, IntentState } from './ask-intent.ts';
import type { AskFault } from './vocabulary.ts';

export type MessageRole = 'user' | 'assistant';
export type MessageState = 'queued' | 'sending' | 'done' | 'stopped' | 'failed';

/** Something of the old text that an answer points at. */
export interface Citation {
  readonly kind: 'hexagram' | 'line';
  readonly hexagram: number;
  /**
   * Undefined when the citation means the hexagram as a whole; 7 occurs only for hexagrams 1 and
   * 2.
   */
  readonly line: number | undefined;
  readonly title: string;
}

/** The next step that an answer proposes. */
export interface StepView {
  readonly text: string;
  readonly reason: string;
  /** It was taken over, and is done. */
  readonly isAdopted: boolean;
}

export interface SupportResource {
  readonly kind: 'emergency' | 'helpline' | 'directory';
  readonly name: string | undefined;
  readonly phone: string | undefined;
  readonly url: string | undefined;
  readonly isAllDay: boolean;
}

/** Help that stands in the place of an answer. */
export interface CrisisSupport {
  readonly resources: readonly SupportResource[];
}

/** What an answer drew on beside the old text. */
export interface SourceChip {
  readonly kind: 'asked' | 'note' | 'photo';
  /**
   * The time of the question, for each kind of source.
   */
  readonly atMs: number;
}

export interface AttachmentView {
  readonly photoId: string;
  readonly width: number | undefined;
  readonly height: number | undefined;
  readonly bytes: number | undefined;
}

/** A question or an answer, as it is shown. */
export interface MessageView {
  readonly id: string;
  readonly role: MessageRole;
  readonly body: string;
  readonly state: MessageState;
  /**
   * May differ from the stored date, since inOrderAsked can move a question ahead of its answer.
   */
  readonly createdAtMs: number;
  readonly replyTo: string | undefined;
  /**
   * The question is stopped here, but its cancellation isn't finished; until then canRetryMessage
   * refuses every question of the conversation.
   */
  readonly isCancelPending: boolean;
  readonly photos: readonly AttachmentView[];
  readonly citations: readonly Citation[];
  readonly step: StepView | undefined;
  readonly fault: AskFault | undefined;
  readonly sources: readonly SourceChip[];
  readonly pathTitles: readonly string[];
  readonly crisisSupport: CrisisSupport | undefined;
  readonly followUps: readonly string[];
  readonly isHelpful: boolean;
  readonly safety: string | undefined;
}

/**
 * Only states that aren't failures are listed; messageStateOf turns any other, such as 'withheld'
 * or 'retryable_failed', into 'failed'.
 */
const messageStates: Readonly<Partial<Record<IntentState, MessageState>>> = {
  queued: 'queued',
  accepted: 'sending',
  succeeded: 'done',
  completed: 'done',
  cancelled: 'stopped',
  canceled: 'stopped',
};

/** The state of a question; its intent may have gone long ago. */
const messageStateOf = (state: IntentState | undefined): MessageState =>
  state === undefined ? 'done' : (messageStates[state] ?? 'failed');

function messageFaultOf(
  intent: Pick<AskIntent, 'state' | 'failureStage' | 'error'> | undefined,
): AskFault | undefined {
  // The order matters: being withheld outranks the stage, and the stage outranks the error code. A
  // queued question can carry an error as well, so a fault alone doesn't mean that the question
  // has failed.
  if (intent?.state === 'withheld') return 'withheld';
  if (intent?.failureStage === 'records') return 'recordSyncFailed';
  return intent?.error === undefined ? undefined : faultOfCode(intent.error);
}

/**
 * Keeps the trimmed texts; an empty result gives way to an empty list, which flatMap drops.
 */
const filledTexts = (values: readonly unknown[]): readonly string[] =>
  values.flatMap((value) => textOf(value)?.trim() || []);

/**
 * 'hex-12-reading' gives 12 and no line, 'hex-12-line-3' gives 12 and 3. The anchors and the lower
 * case are part of the rule.
 */
const citationId = /^hex-(\d+)-(?:reading|line-(\d+))$/;

/** The first two hexagrams have a text for all their lines together, too. */
const isInOldText = (hexagram: number, line = 1): boolean =>
  hexagram >= 1 && hexagram <= 64 && line >= 1 && line <= (hexagram <= 2 ? 7 : 6);

function parseCitation({ id, title, source }: JsonObject): Citation | undefined {
  const parts = citationId.exec(String(id));
  // An id that doesn't match gives NaN, which fails every comparison in isInOldText, so this needs
  // no check of its own.
  const hexagram = Number(parts?.[1]);
  const line = parts?.[2] === undefined ? undefined : Number(parts[2]);
  if (!isInOldText(hexagram, line)) return undefined;
  return {
    kind: line === undefined ? 'hexagram' : 'line',
    hexagram,
    line,
    title: textOf(title) ?? textOf(source) ?? '',
  };
}

const mostFollowUps = 3;

const isCrisis = (reading: JsonObject | undefined): boolean => reading?.safety === 'crisis';

/**
 * The limit comes after the blank texts are gone, so these don't use up any of the three places.
 */
const parseFollowUps = (reading: JsonObject | undefined): readonly string[] =>
  isCrisis(reading)
    ? []
    : filledTexts(objectsIn(reading?.followUps).map(({ text }) => text)).slice(0, mostFollowUps);

function parseSupportResource(json: JsonObject): SupportResource | undefined {
  const { kind } = json;
  if (kind !== 'emergency' && kind !== 'helpline' && kind !== 'directory') return undefined;
  // Blank text counts as missing, but filled text is returned as it came, with its outer spaces.
  const filled = (value: unknown) => (textOf(value)?.trim() ? textOf(value) : undefined);
  const [name, phone, url] = [json.name, json.phone, json.url].map(filled);
  // A name alone helps nobody: without a phone number or a URL the resource is left out.
  if (phone === undefined && url === undefined) return undefined;
  return { kind, name, phone, url, isAllDay: json.allDay === true };
}

function parseCrisisSupport(reading: JsonObject | undefined): CrisisSupport | undefined {
  // Undefined means that there is no crisis. In a crisis the object exists even when no resource
  // could be read, so test for the object and not for the length of its list.
  if (!isCrisis(reading)) return undefined;
  const listed = objectsIn(objectIn(reading?.support)?.resources);
  return { resources: listed.flatMap((resource) => parseSupportResource(resource) ?? []) };
}

function stepIn(
  reading: JsonObject | undefined,
  action: RecordEntity | undefined,
): StepView | undefined {
  const step = objectIn(reading?.step);
  const text = textOf(step?.text);
  // A reason without a text makes no step, whereas a text without a reason does.
  if (text === undefined) return undefined;
  const isAdopted = action !== undefined && isActionCompleted(action);
  return { text, reason: textOf(step?.reason) ?? '', isAdopted };
}

export function messageAttachments(
  records: RecordMap,
  message: RecordEntity,
): readonly AttachmentView[] {
  return readAs('message', message).assetIds.flatMap((id) => {
    // An asset that isn't loaded is read as an empty payload; it has no sha256 and so drops out of
    // the list.
    const asset = records.get(id);
    const { sha256, width, height, bytes } = readAs('asset', asset ?? { payload: {} });
    if (sha256 === undefined) return [];
    // Fractions are cut off before integerOf sees the number, so 1023.7 becomes 1023.
    const whole = (value: number | undefined) =>
      integerOf(value === undefined ? undefined : Math.trunc(value));
    const [w, h, size] = [width, height, bytes].map(whole);
    // The photo is known by the hash of its content, not by the id of its asset record.
    return [{ photoId: sha256, width: w, height: h, bytes: size }];
  });
}

interface MessageParts {
  readonly intent?: AskIntent | undefined;
  readonly photos?: readonly AttachmentView[];
  readonly isHelpful?: boolean;
  readonly sources?: readonly SourceChip[];
  readonly stepAction?: RecordEntity | undefined;
}

/** What only answers have. */
export const questionParts = {
  citations: [],
  step: undefined,
  sources: [],
  pathTitles: [],
  crisisSupport: undefined,
  followUps: [],
  isHelpful: false,
  safety: undefined,
} as const;

export function messageViewOf(
  record: RecordEntity,
  { intent, photos = [], isHelpful = false, sources = [], stepAction }: MessageParts = {},
): MessageView {
  const { role, body = '', replyTo, reading, legacyReading } = readAs('message', record);
  const common = { id: record.id, body, createdAtMs: record.createdAt, replyTo, photos };
  // Any role other than 'assistant', even a missing one, is shown as a question. The parts of an
  // answer get their neutral values here, whatever sources or votes the caller passed.
  if (role !== 'assistant')
    return {
      ...common,
      ...questionParts,
      role: 'user',
      state: messageStateOf(intent?.state),
      isCancelPending: intent?.cancelPending ?? false,
      fault: messageFaultOf(intent),
    };
  // The older reading steps in as a whole when there is no new one, and only for the path titles
  // and safety; the other parts need the new reading.
  const oldOrNew = reading ?? legacyReading;
  return {
    ...common,
    role,
    state: 'done',
    isCancelPending: false,
    fault: undefined,
    citations: objectsIn(reading?.citations).flatMap((citation) => parseCitation(citation) ?? []),
    step: stepIn(reading, stepAction),
    sources,
    pathTitles: filledTexts(objectsIn(oldOrNew?.paths).map(({ title }) => title)),
    crisisSupport: parseCrisisSupport(reading),
    followUps: parseFollowUps(reading),
    isHelpful,
    safety: textOf(oldOrNew?.safety),
  };
}

/** Whether the question may be asked again: the last one, while nothing else is on its way. */
export function canRetryMessage(message: MessageView, all: readonly MessageView[]): boolean {
  // The message itself is among those checked, so a stopped question with a pending cancellation
  // can't be asked again yet.
  const isOpen = all.some(
    ({ state, isCancelPending }) => state === 'queued' || state === 'sending' || isCancelPending,
  );
  const hasEnded = message.state === 'failed' || message.state === 'stopped';
  return hasEnded && !isOpen && all.findLast(({ role }) => role === 'user')?.id === message.id;
}
