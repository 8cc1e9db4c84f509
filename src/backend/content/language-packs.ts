import { Notifier } from '#base/notifier.ts';
import {
  type ContentHost,
  type ContentPack,
  ContentPackService,
  type PackKind,
} from './content-pack-service.ts';

/** Whose packs are read, best first, until a language has one of its own. */
const standInsFor = (languageTag: string): readonly string[] =>
  (languageTag === 'zh-Hant' ? ['zh-Hans', 'en'] : ['en']).filter((tag) => tag !== languageTag);

/**
 * A pack that comes in several languages, each kept up to date by itself: versions say nothing about
 * another language, and the reader's own goes before any that stands in for it. It tells its
 * listeners when `newest` may give another pack.
 */
export class LanguagePacks<Pack extends ContentPack> extends Notifier {
  readonly #kind: PackKind<Pack>;
  readonly #host: ContentHost;
  readonly #services = new Map<string, ContentPackService<Pack>>();

  constructor(kind: PackKind<Pack>, host: ContentHost) {
    super();
    this.#kind = kind;
    this.#host = host;
  }

  /**
   * The best pack on the device, for a page to keep as long as it is read. The host is asked beside
   * it, and waited for only if the device has none.
   */
  async load(languageTag: string): Promise<Pack | undefined> {
    const answers: Promise<Pack | undefined>[] = [];
    for (const service of this.#servicesFor(languageTag)) {
      const pack = await service.atHand();
      answers.push(service.refreshIfDue().then(() => service.current.value));
      if (pack) return pack;
    }
    for (const answer of answers) {
      const pack = await answer;
      if (pack) return pack;
    }
    return undefined;
  }

  /** What `load` would give now, as far as it was loaded before. */
  newest(languageTag: string): Pack | undefined {
    return this.#servicesFor(languageTag).find(({ current }) => current.value)?.current.value;
  }

  /** Whether the host only has packs that a newer app can read. */
  needsNewerApp(languageTag: string): boolean {
    return this.#servicesFor(languageTag).some(({ fetchStatus }) => fetchStatus === 'incompatible');
  }

  #servicesFor(languageTag: string): readonly ContentPackService<Pack>[] {
    return [languageTag, ...standInsFor(languageTag)].map((tag) => {
      const service =
        this.#services.get(tag) ?? new ContentPackService(this.#kind, this.#host, tag);
      if (!this.#services.has(tag)) service.current.listen(() => this.notify());
      this.#services.set(tag, service);
      return service;
    });
  }
}
