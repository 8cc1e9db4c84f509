import { ValueNotifier } from '#base/notifier.ts';
import type { Clock } from '#platform/clock.ts';
import type { Files } from '#platform/files.ts';
import type { Http, HttpResponse } from '#platform/http.ts';
import type { ServiceZone } from '#platform/service-zone.ts';
import { compareVersions } from './compare-versions.ts';
import { type LoadFailure, logContentLoadFail } from './content-load-fail.ts';

export interface ContentPack {
  readonly contentVersion: string;
}

/** What differs from pack to pack. */
export interface PackKind<Pack extends ContentPack> {
  readonly name: string;
  /** On the content host and among the app's own files: "actions/v2". */
  readonly path: string;
  readonly timeoutMs: number;
  /** Nothing for a text that is damaged, forged or of another format. */
  readonly parse: (text: string) => Pack | undefined;
  /** A tag counts only beside the download it came with. */
  readonly tagNeedsDownload?: boolean;
  readonly reportsFailures?: boolean;
}

export interface ContentHost {
  readonly address: string;
  readonly http: Http;
  readonly files: Files;
  readonly clock: Clock;
  readonly zone: ServiceZone;
  /** The pack as the app brought it along. */
  readonly readPackaged: (path: string) => Promise<string>;
  /** In place of the kind's own `parse`, which keeps the page busy. */
  readonly parse?: <Pack extends ContentPack>(
    kind: PackKind<Pack>,
    text: string,
  ) => Promise<Pack | undefined>;
}

const checkEveryMs = 24 * 60 * 60 * 1000;

const newerPack = <Pack extends ContentPack>(first?: Pack, second?: Pack): Pack | undefined =>
  first && (!second || compareVersions(second.contentVersion, first.contentVersion) <= 0)
    ? first
    : second;

/**
 * Keeps one pack of content: what came with the app, until the content host has a newer one. The
 * host is asked once a day at most, and whatever it answers, a pack stays in use.
 */
export class ContentPackService<Pack extends ContentPack> {
  /** Replaced only when a newer pack is taken. */
  readonly current = new ValueNotifier<Pack | undefined>(undefined);
  readonly #kind: PackKind<Pack>;
  readonly #host: ContentHost;
  #refreshing: Promise<boolean> | undefined;

  constructor(kind: PackKind<Pack>, host: ContentHost) {
    this.#kind = kind;
    this.#host = host;
  }

  async load(): Promise<Pack | undefined> {
    const [packaged, downloaded] = await Promise.all([this.#readPackaged(), this.#readDownload()]);
    this.current.value = newerPack(packaged, downloaded);
    void this.refreshIfDue();
    return this.current.value;
  }

  /** Whether a newer pack was taken. It never fails. */
  async refreshIfDue(): Promise<boolean> {
    const checkedMs = Number.parseInt((await this.#read('checked')) ?? '', 10);
    if (this.#host.clock.now() - checkedMs < checkEveryMs) return false;
    this.#refreshing ??= this.refresh().finally(() => {
      this.#refreshing = undefined;
    });
    return this.#refreshing;
  }

  async refresh(): Promise<boolean> {
    if (this.#host.zone === 'cn') return false;
    try {
      const tag = await this.#usableTag();
      const response = await this.#host.http.get({
        url: `${this.#host.address}/${this.#kind.path}/zh-Hans.json`,
        headers: tag === undefined ? {} : { 'If-None-Match': tag },
        timeoutMs: this.#kind.timeoutMs,
      });
      return await this.#take(response);
    } catch (error) {
      this.#report({ error });
      return false;
    }
  }

  async #take(response: HttpResponse): Promise<boolean> {
    const { status, body } = response;
    if (status !== 304 && (status < 200 || status > 299)) {
      this.#report({ status });
      return false;
    }
    const text = status === 304 ? '' : new TextDecoder('utf-8', { fatal: true }).decode(body);
    const pack = text === '' ? undefined : await this.#parse(text);
    await this.#write('checked', String(Math.floor(this.#host.clock.now())));
    if (!pack) {
      if (status !== 304) this.#report('format_error');
      return false;
    }
    const tag = response.header('etag')?.trim();
    if (newerPack(this.current.value, pack) !== pack) {
      if (await this.#tagCounts()) await this.#write('etag', tag);
      return false;
    }
    // Without its text on the device a tag would keep the next start from ever getting it.
    if (await this.#write('json', text)) await this.#write('etag', tag);
    this.current.value = pack;
    return true;
  }

  async #parse(text: string): Promise<Pack | undefined> {
    return this.#host.parse ? this.#host.parse(this.#kind, text) : this.#kind.parse(text);
  }

  async #readPackaged(): Promise<Pack | undefined> {
    const { name, path } = this.#kind;
    try {
      const pack = await this.#parse(await this.#host.readPackaged(path));
      if (!pack) this.#report('format_error');
      return pack;
    } catch (error) {
      console.warn(`${name}: baseline unreadable:`, error);
      this.#report({ error });
      return undefined;
    }
  }

  async #readDownload(): Promise<Pack | undefined> {
    const text = await this.#read('json');
    if (text === undefined) return undefined;
    const pack = await this.#parse(text);
    if (pack) return pack;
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
    return documents && `${documents}/${this.#kind.path}/zh-Hans.${suffix}`;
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
      if (text) await this.#host.files.write(file, new TextEncoder().encode(text));
      else await this.#host.files.remove(file);
      return true;
    } catch {
      return false;
    }
  }

  #report(failure: LoadFailure): void {
    if (this.#kind.reportsFailures) logContentLoadFail(this.#kind.name, failure);
  }
}
