import { textOf, valueInBytes } from '#base/json.ts';
import { logUsage, type UsageWord } from '#base/usage-log.ts';
import { requestLanguageCode } from '#l10n/request-language.ts';
import type { Files } from '#platform/files.ts';
import { StoreError } from '#platform/store-error.ts';
import { randomUrlSafeToken } from '../account/flow/random-token.ts';
import { toBackend } from '../to-backend.ts';
import type { Diagnostics } from './diagnostics.ts';
import { type PendingFeedback, pendingRecords, sentRecords } from './feedback-records.ts';
import { keepOutboxImages, removeOutboxImages } from './outbox-images.ts';
import { ReplyPoll, type ReplyPollParts } from './reply-poll.ts';

interface FeedbackParts extends ReplyPollParts {
  readonly files: Files;
  readonly installId: string;
  /** In which the app asks for texts. */
  readonly languageTag: () => string;
  readonly diagnostics: () => Promise<Diagnostics>;
}

export interface FeedbackInput {
  readonly text: string;
  readonly contact: string;
  /** JPEG files. */
  readonly images: readonly Uint8Array<ArrayBuffer>[];
  readonly includeDiagnostics: boolean;
  /** Told when the device has it, and will send it whatever comes. */
  readonly onKept?: () => void;
}

export type FeedbackSubmitStatus = 'sent' | 'queued' | 'rateLimited' | 'rejected';
type Outcome = 'sent' | 'retry' | 'rateLimited' | 'rejected';

export const longestFeedback = 4000;
export const mostFeedbackImages = 3;

const answerMs = 40_000;
const refusals: readonly number[] = [400, 409, 413];

const toldOutcomes = {
  sent: 'ok',
  queued: 'queued',
  rateLimited: 'rate_limited',
  rejected: 'rejected',
} as const;

/** What a guest has written goes with the account that signs in next. */
const isWrittenBy = (writerId: string | null | undefined, accountId: string | undefined) =>
  (writerId ?? accountId) === accountId;

const toldOf = (
  { images }: FeedbackInput,
  outcome: UsageWord<'feedback_submit', 'outcome'>,
): void => logUsage('feedback_submit', { outcome, has_image: Number(images.length > 0) });

/** Keeps what people write to the makers until it has arrived, and brings them the answers. */
export class FeedbackService {
  readonly #parts: FeedbackParts;
  readonly #pending;
  readonly #sent;
  readonly #uploads = new Map<string, Promise<Outcome>>();
  readonly #replies: ReplyPoll;
  #isFlushing = false;

  constructor(parts: FeedbackParts) {
    this.#parts = parts;
    this.#pending = pendingRecords(parts.preferences);
    this.#sent = sentRecords(parts.preferences);
    this.#replies = new ReplyPoll(parts);
  }

  /** What goes along with a message, if its writer wants that. */
  diagnostics(): Promise<Diagnostics> {
    return this.#parts.diagnostics();
  }

  /** Fails when the device can't keep the message; nothing of it is then left. */
  async submit(input: FeedbackInput): Promise<FeedbackSubmitStatus> {
    try {
      const status = await this.#submit(input);
      toldOf(input, toldOutcomes[status]);
      return status;
    } catch (error) {
      toldOf(input, 'fail');
      throw error;
    }
  }

  async #submit(input: FeedbackInput): Promise<FeedbackSubmitStatus> {
    const text = input.text.trim();
    if (text === '' || text.length > longestFeedback) return 'rejected';
    const record = await this.#keep({ ...input, text });
    input.onKept?.();
    const outcome = await this.upload(record);
    if (outcome === 'rateLimited') await this.#drop(record);
    return outcome === 'retry' ? 'queued' : outcome;
  }

  async #keep(input: FeedbackInput): Promise<PendingFeedback> {
    const { accountId, clock, languageTag, diagnostics } = this.#parts;
    const nowMs = clock.now();
    const microseconds = Math.floor(nowMs * 1000).toString(36);
    const clientOpId = `op_${microseconds}_${randomUrlSafeToken().slice(0, 24)}`;
    try {
      const record: PendingFeedback = {
        clientOpId,
        replyToken: randomUrlSafeToken(),
        accountId: accountId() ?? null,
        text: input.text,
        contact: input.contact.trim() || null,
        locale: languageTag(),
        diag: input.includeDiagnostics ? await diagnostics().catch(() => null) : null,
        imagePaths: await keepOutboxImages(
          this.#parts.files,
          clientOpId,
          input.images.slice(0, mostFeedbackImages),
        ),
        createdAt: Math.floor(nowMs),
      };
      if (!(await this.#pending.change((records) => [...records, record])))
        throw new StoreError('files', 'full', 'the message was not stored');
      return record;
    } catch (error) {
      if (input.images.length > 0) await this.#removeImages(clientOpId);
      throw error;
    }
  }

  async #removeImages(clientOpId: string): Promise<void> {
    try {
      await removeOutboxImages(this.#parts.files, clientOpId);
    } catch (error) {
      console.warn(`Pictures of a message stay behind: ${error}`);
    }
  }

  /** Takes a message out of the outbox, with its pictures. */
  async #drop({ clientOpId, imagePaths }: PendingFeedback): Promise<void> {
    await this.#pending.change((records) =>
      records.filter((record) => record.clientOpId !== clientOpId),
    );
    if (imagePaths.length > 0) await this.#removeImages(clientOpId);
  }

  /** Brings answers, if it hasn't just looked for them; gives how many there are. */
  pollReplies(): Promise<number> {
    return this.#replies.poll();
  }

  /** One try. Whoever asks for the same message meanwhile waits for the same try. */
  upload(record: PendingFeedback): Promise<Outcome> {
    const { clientOpId } = record;
    const running = this.#uploads.get(clientOpId);
    if (running) return running;
    const upload = this.#upload(record)
      .catch((error): Outcome => {
        console.warn(`feedback send: ${error}`);
        return 'retry';
      })
      .finally(() => this.#uploads.delete(clientOpId));
    this.#uploads.set(clientOpId, upload);
    return upload;
  }

  async #upload(record: PendingFeedback): Promise<Outcome> {
    const { status, body } = await this.#post(record);
    if (status === 201) {
      await this.#noteSent(record, body);
      return 'sent';
    }
    if (status === 429) return 'rateLimited';
    if (!refusals.includes(status)) return 'retry';
    console.warn(`feedback rejected ${status}: ${new TextDecoder().decode(body)}`);
    await this.#drop(record);
    return 'rejected';
  }

  async #post(record: PendingFeedback) {
    const { address, http, accessToken, installId } = this.#parts;
    const { clientOpId, replyToken, text, contact, locale, diag } = record;
    const payload = {
      clientOpId,
      installId,
      replyToken,
      text,
      ...(contact && { contact }),
      locale: requestLanguageCode(locale),
      ...(diag && { diag }),
    };
    const form = new FormData();
    form.set('payload', JSON.stringify(payload));
    for (const [place, path] of record.imagePaths.entries()) {
      const image = await this.#parts.files.read(path);
      if (image)
        form.set(`image${place}`, new Blob([image], { type: 'image/jpeg' }), `${place}.jpg`);
    }
    // Whoever has signed in since is somebody else, and would get the answer.
    const isTheirs = isWrittenBy(record.accountId, this.#parts.accountId());
    const token = isTheirs ? await accessToken() : undefined;
    const encoded = new Response(form);
    const request = {
      method: 'POST',
      path: '/api/v2/app/feedback',
      accessToken: token,
      headers: { 'Content-Type': encoded.headers.get('content-type')! },
      body: new Uint8Array(await encoded.arrayBuffer()),
      timeoutMs: answerMs,
    };
    return http.send(toBackend(address, request));
  }

  /** Only what can be answered leaves the outbox: its key would be lost otherwise. */
  async #noteSent(record: PendingFeedback, body: Uint8Array): Promise<void> {
    const { clientOpId, replyToken, accountId, text } = record;
    // Its writer's account was deleted here while it was on its way.
    if (!this.#pending.read().some((waiting) => waiting.clientOpId === clientOpId)) return;
    const id = textOf((valueInBytes(body) as { id?: unknown } | undefined)?.id) ?? clientOpId;
    const sentAt = Math.floor(this.#parts.clock.now());
    const isNoted = await this.#sent.change((records) => [
      ...records.filter((sent) => sent.replyToken !== replyToken),
      { id, replyToken, accountId, text, sentAt, closed: false },
    ]);
    if (isNoted) await this.#drop(record);
  }

  /** Sends what waits, the oldest first, until something doesn't get through. */
  async flush(): Promise<void> {
    if (this.#isFlushing) return;
    this.#isFlushing = true;
    try {
      const ids = this.#pending.read().map(({ clientOpId }) => clientOpId);
      for (const id of ids) {
        // A submission may have brought it there in the meantime.
        const record = this.#pending.read().find(({ clientOpId }) => clientOpId === id);
        const outcome = record && (await this.upload(record));
        if (outcome === 'retry' || outcome === 'rateLimited') return;
      }
    } catch (error) {
      console.warn(`feedback flush: ${error}`);
    } finally {
      this.#isFlushing = false;
    }
  }
}
