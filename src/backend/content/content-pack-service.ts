import { ValueNotifier } from '#base/notifier.ts';
import type { UsageWord } from '#base/usage-log.ts';
import { utf8Bytes } from '#base/utf8-bytes.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import type { Clock } from '#platform/clock.ts';
import type { Files } from '#platform/files.ts';
import type { Http, HttpResponse } from '#platform/http.ts';
import { compareVersions } from './compare-versions.ts';
import { type LoadFailure, logContentLoadFail } from './content-load-fail.ts';

export interface ContentPack {
  readonly contentVersion: string;
}

/** What came of asking the host; it is no success unless a newer pack was taken. */
export type RemoteFetchStatus = 'success' | 'notModified' | 'incompatible' | 'failure';

/** What differs from pack to pack. */
export interface PackKind<Pack extends ContentPack> {
  readonly name: string;
  /** The folder on the content host and among the app's own files: "actions/v2". */
  readonly path: string;
  readonly timeoutMs: number;
  /**
   * Nothing for a text that is damaged, forged, of another format or in another language than its
   * file's name says; `tooNew` for one that only a newer app can read.
   */
  readonly parse: (text: string, file: string) => Pack | 'tooNew' | undefined;
  /** When the host is asked: once a start or at each visit, instead of once a day. */
  readonly freshness?: 'start' | 'visit';
  /** The app brings no copy along, so whoever asks first waits for the host. */
  readonly onlyOnHost?: boolean;
  /** Another text of the same version replaces the one at hand. */
  readonly hostWinsTies?: boolean;
  /** A tag counts only beside the download it came with. */
  readonly tagNeedsDownload?: boolean;
  /** As what its failures are told, if they are. */
  readonly toldAs?: UsageWord<'content_load_fail', 'what'>;
}

export interface ContentHost {
  /** Empty where there is none, and nothing is asked: then all content comes with the app. */
  readonly address: string;
  readonly http: Pick<Http, 'send'>;
  readonly files: Files;
  readonly clock: Clock;
  /** A file that the app brought along, such as "actions/v2/zh-Hans", or nothing if it has none. */
  readonly readPackaged: (path: string) => Promise<string | undefined>;
  /** In place of the kind's own `parse`, which keeps the page busy. */
  readonly parse?: <Pack extends ContentPack>(
    kind: PackKind<Pack>,
    text: string,
    file: string,
  ) => Promise<Pack | 'tooNew' | undefined>;
}

const checkEveryMs = msPerDay;

/**
 * Keeps one file of content: what came with the app, until the content host has a newer one.
 * Whatever the host answers, a pack stays in use.
 */
export class ContentPackService<Pack extends ContentPack> {
  /** Replaced only when a newer pack is taken. */
  readonly current = new ValueNotifier<Pack | undefined>(undefined);
  readonly #kind: PackKind<Pack>;
  readonly #host: ContentHost;
  readonly #file: string;
  #reading: Promise<void> | undefined;
  #refreshing: Promise<boolean> | undefined;
  #fetchStatus: RemoteFetchStatus | undefined;

  /** `file` is the language of the pack, or its name where a kind has many. */
  constructor(kind: PackKind<Pack>, host: ContentHost, file = 'zh-Hans') {
    this.#kind = kind;
    this.#host = host;
    this.#file = file;
  }

  /** How the host answered last; nothing before the first time. */
  get fetchStatus(): RemoteFetchStatus | undefined {
    return this.#fetchStatus;
  }

  /** The newest pack on the device. */
  async atHand(): Promise<Pack | undefined> {
    this.#reading ??= this.#readDevice();
    await this.#reading;
    return this.current.value;
  }

  /** The same; what the host has to say meanwhile is for whoever comes next. */
  async load(): Promise<Pack | undefined> {
    const pack = await this.atHand();
    const refreshed = this.refreshIfDue();
    if (!pack && this.#kind.onlyOnHost) await refreshed;
    return this.current.value;
  }

  /** Whether a newer pack was taken. It never fails. */
  async refreshIfDue(): Promise<boolean> {
    if (!(await this.#isDue())) return false;
    this.#refreshing ??= this.refresh().finally(() => {
      this.#refreshing = undefined;
    });
    return this.#refreshing;
  }

  async refresh(): Promise<boolean> {
    this.#fetchStatus = await this.#fetch();
    return this.#fetchStatus === 'success';
  }

  async #isDue(): Promise<boolean> {
    const { freshness } = this.#kind;
    if (freshness === undefined) {
      const checkedMs = Number.parseInt((await this.#read('checked')) ?? '', 10);
      return !(this.#host.clock.now() - checkedMs < checkEveryMs);
    }
    const isAnswered = this.#fetchStatus !== undefined && this.#fetchStatus !== 'failure';
    return freshness === 'visit' || !isAnswered || !this.current.value;
  }

  async #fetch(): Promise<RemoteFetchStatus> {
    if (!this.#host.address) return 'failure';
    try {
      const tag = await this.#usableTag();
      const response = await this.#host.http.send({
        url: `${this.#host.address.replace(/\/$/, '')}/${this.#kind.path}/${this.#file}.json`,
        headers: tag === undefined ? {} : { 'If-None-Match': tag },
        timeoutMs: this.#kind.timeoutMs,
      });
      return await this.#take(response);
    } catch (error) {
      this.#report({ error });
      return 'failure';
    }
  }

  async #take(response: HttpResponse): Promise<RemoteFetchStatus> {
    const { status, body } = response;
    if (status !== 304 && (status < 200 || status > 299)) {
      this.#report({ status });
      return 'failure';
    }
    const text = status === 304 ? '' : new TextDecoder('utf-8', { fatal: true }).decode(body);
    const pack = text === '' ? undefined : await this.#parse(text);
    if (!this.#kind.freshness)
      await this.#write('checked', String(Math.floor(this.#host.clock.now())));
    if (status === 304) return 'notModified';
    if (!pack || pack === 'tooNew') {
      this.#report('format_error');
      return pack ? 'incompatible' : 'failure';
    }
    const tag = response.header('etag')?.trim();
    if (!(await this.#isNews(pack, text))) {
      if (await this.#tagCounts()) await this.#write('etag', tag);
      return 'notModified';
    }
    // Nobody waits for the device to keep it.
    this.current.value = pack;
    // Without its text there a tag would keep the next start from ever getting it.
    if (await this.#write('json', text)) await this.#write('etag', tag);
    return 'success';
  }

  async #isNews(pack: Pack, text: string): Promise<boolean> {
    if (!this.#replaces(pack, this.current.value)) return false;
    const isSameVersion = pack.contentVersion === this.current.value?.contentVersion;
    return !isSameVersion || text !== (await this.#read('json'));
  }

  #replaces(pack: Pack, held: Pack | undefined): boolean {
    if (!held) return true;
    const order = compareVersions(pack.contentVersion, held.contentVersion);
    return order > 0 || (order === 0 && this.#kind.hostWinsTies === true);
  }

  async #parse(text: string): Promise<Pack | 'tooNew' | undefined> {
    return this.#host.parse
      ? this.#host.parse(this.#kind, text, this.#file)
      : this.#kind.parse(text, this.#file);
  }

  async #readDevice(): Promise<void> {
    const [packaged, download] = await Promise.all([this.#readPackaged(), this.#readDownload()]);
    this.current.value = download && this.#replaces(download, packaged) ? download : packaged;
  }

  async #readPackaged(): Promise<Pack | undefined> {
    const { name, path, onlyOnHost } = this.#kind;
    if (onlyOnHost) return undefined;
    try {
      const text = await this.#host.readPackaged(`${path}/${this.#file}`);
      if (text === undefined) return undefined;
      const pack = await this.#parse(text);
      if (pack && pack !== 'tooNew') return pack;
      this.#report('format_error');
    } catch (error) {
      console.warn(`${name}: baseline unreadable:`, error);
      // The app's own files come over the network, too, until the device has them all.
      this.#reading = undefined;
      this.#report({ error });
    }
    return undefined;
  }

  async #readDownload(): Promise<Pack | undefined> {
    const text = await this.#read('json');
    if (text === undefined) return undefined;
    const pack = await this.#parse(text);
    if (pack && pack !== 'tooNew') return pack;
    this.#report('format_error');
    for (const suffix of ['json', 'etag', 'checked'] as const) await this.#write(suffix, undefined);
    return undefined;
  }

  async #usableTag(): Promise<string | undefined> {
    const tag = this.current.value && (await this.#read('etag'))?.trim();
    return tag && (await this.#tagCounts()) ? tag : undefined;
  }

  async #tagCounts(): Promise<boolean> {
    return !this.#kind.tagNeedsDownload || (await this.#read('json')) !== undefined;
  }

  async #fileOf(suffix: 'json' | 'etag' | 'checked'): Promise<string | undefined> {
    const documents = await this.#host.files.documentsFolder();
    return documents && `${documents}/${this.#kind.path}/${this.#file}.${suffix}`;
  }

  async #read(suffix: 'json' | 'etag' | 'checked'): Promise<string | undefined> {
    try {
      const file = await this.#fileOf(suffix);
      return file && (await (await this.#host.files.read(file))?.text());
    } catch {
      return undefined;
    }
  }

  /** Whether it is kept now; nothing to keep removes what was there. */
  async #write(suffix: 'json' | 'etag' | 'checked', text: string | undefined): Promise<boolean> {
    try {
      const file = await this.#fileOf(suffix);
      if (!file) return false;
      if (text) await this.#host.files.write(file, utf8Bytes(text));
      else await this.#host.files.remove(file);
      return true;
    } catch {
      return false;
    }
  }

  #report(failure: LoadFailure): void {
    if (this.#kind.toldAs) logContentLoadFail(this.#kind.toldAs, failure);
  }
}
