import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '../../readings/scope-readings.ts';
import type { SyncedDevice } from '../synced-devices.fixture.ts';
import type { TrialChance } from './trial-chance.fixture.ts';
import { photoIdOf, pictureOf, type TrialLedger } from './trial-ledger.fixture.ts';

const acts = {
  rewrite: 6,
  append: 5,
  type: 3,
  photo: 4,
  removePhoto: 1,
  tick: 2,
  favorite: 3,
  name: 5,
  cast: 2,
  wash: 4,
  undo: 3,
  leave: 2,
};
export type Act = keyof typeof acts;

/** A card that somebody does something with, and the word that they leave there. */
interface Occasion {
  readonly sign: SignResult;
  readonly word: string;
  readonly chance: TrialChance;
}

type Deed = (occasion: Occasion) => Promise<void>;

/** For so long a card that was washed away is offered back. */
const offeredMs = 5000;

interface PersonParts {
  readonly name: string;
  readonly device: SyncedDevice;
  /** What they can cast. */
  readonly signs: readonly SignResult[];
  readonly ledger: TrialLedger;
}

/** Somebody with a device in their hand, who does what the screens let them do. */
export class TrialPerson {
  readonly name: string;
  readonly device: SyncedDevice;
  readonly #ledger: TrialLedger;
  readonly #signs: readonly SignResult[];
  /** The card that is open, perhaps since before it was washed away elsewhere. */
  #open: SignResult | undefined;
  #typing: { readonly sign: SignResult; readonly text: string } | undefined;
  #washed = '';

  constructor({ name, device, signs, ledger }: PersonParts) {
    this.name = name;
    this.device = device;
    this.#signs = signs;
    this.#ledger = ledger;
    this.beginAnew();
  }

  /** Their app was opened. */
  beginAnew(): void {
    const { photos } = this.device.allReadings;
    Object.assign(photos, {
      async storeSignPhoto(picture: Blob) {
        const word = pictures.get(picture)!;
        const photoId = photoIdOf(word);
        await photos.writeSignPhotoFile(photoId, pictureOf(word));
        return { photoId };
      },
    });
    this.#open = undefined;
    this.#typing = undefined;
    this.#washed = '';
  }

  /** Does something, and says what. */
  act(chance: TrialChance, step: number, allowed: (act: Act) => boolean): string {
    const act = chance.weighted(acts);
    if (!allowed(act)) return 'nothing';
    const { shelfSigns } = this.device.readings;
    const isOpen = this.#open && chance.is(0.3);
    const sign = isOpen || shelfSigns.length === 0 ? this.#open : chance.oneOf(shelfSigns);
    const word = `${act}-${this.name}${step}`;
    if (act === 'cast') return this.#cast(chance.oneOf(this.#signs));
    if (act === 'undo') return this.#undo();
    if (act === 'leave') {
      void this.device.allReadings.flushPendingSignPurge();
      return act;
    }
    if (!sign) return 'nothing';
    this.#open = sign;
    void this.#deeds[act]({ sign, word, chance }).catch(() => {});
    return `${word} on ${sign.id.slice(-6)}`;
  }

  readonly #deeds: Readonly<Record<Exclude<Act, 'cast' | 'undo' | 'leave'>, Deed>> = {
    wash: (deed) => this.#wash(deed),
    type: (deed) => (this.#typing ? this.#save() : this.#type(deed, deed.chance.is(0.5))),
    rewrite: (deed) => this.#writeAtOnce(deed, true),
    append: (deed) => this.#writeAtOnce(deed, false),
    photo: (deed) => this.#addPhoto(deed),
    removePhoto: (deed) => this.#removePhoto(deed),
    name: (deed) => this.#name(deed),
    tick: async ({ sign, chance }) => {
      await this.#bringBack(sign);
      await this.#readings.toggleSignAction(sign.id, chance.oneOf(sign.content.actions).id);
    },
    favorite: async ({ sign }) => {
      await this.#bringBack(sign);
      await this.#readings.setSignFavorite(sign.id, !this.#readings.isSignFavorite(sign.id));
    },
  };

  get #readings(): ScopeReadings {
    return this.device.readings;
  }

  /** Begins to write, in place of what stands there or after it. */
  async #type({ sign, word }: Occasion, isNew: boolean): Promise<void> {
    const before = this.#readings.entryNoteBody(sign.id);
    const text = isNew ? word : `${before} ${word}`.trim();
    this.#ledger.write('note', word);
    if (isNew) this.#ledger.end(wordsIn(before), word);
    this.#typing = { sign, text };
    this.#readings.holdNoteDraft(sign.id, text, before);
  }

  async #save(): Promise<void> {
    const typing = this.#typing;
    this.#typing = undefined;
    if (!typing) return;
    await this.#bringBack(typing.sign);
    await this.#readings.saveSignNote(typing.sign.id, typing.text);
  }

  async #writeAtOnce(occasion: Occasion, isNew: boolean): Promise<void> {
    await this.#save();
    await this.#type(occasion, isNew);
    await this.#save();
  }

  async #addPhoto({ sign, word }: Occasion): Promise<void> {
    await this.#bringBack(sign);
    const picture = new Blob([]);
    pictures.set(picture, word);
    if (await this.#readings.addSignPhoto(sign.id, picture))
      this.#ledger.write('photo', photoIdOf(word));
  }

  async #removePhoto({ sign, word, chance }: Occasion): Promise<void> {
    const photos = this.#readings.signPhotoRefs(sign.id);
    if (photos.length === 0) return;
    const photo = chance.oneOf(photos);
    this.#ledger.end([photo.photoId!], word);
    await this.#readings.removeSignPhoto(sign.id, photo);
  }

  async #name({ sign, word }: Occasion): Promise<void> {
    await this.#bringBack(sign);
    const before = this.#readings.customEntryTitle(sign.id);
    this.#ledger.end(before ? [before] : [], word);
    await this.#readings.setEntryTitle(sign.id, word);
    // Where the app ends before that, nobody knows.
    this.#ledger.write('title', word);
  }

  async #bringBack(sign: SignResult): Promise<void> {
    const { pendingRemoval } = this.device.allReadings;
    if (pendingRemoval.value?.sign.id !== sign.id) await this.device.readings.bringBackSign(sign);
  }

  #cast(sign: SignResult): string {
    this.#open = sign;
    void this.device.readings.restoreSignEntry(sign);
    return `casts ${sign.id.slice(-6)}`;
  }

  async #wash({ sign, word: by }: Occasion): Promise<void> {
    const { readings, allReadings } = this.device;
    const { id } = sign;
    if (!readings.shelfSigns.some((shown) => shown.id === id)) return;
    const typed = this.#typing?.sign.id === id ? this.#typing : undefined;
    const words = wordsIn(`${readings.entryNoteBody(id)} ${typed?.text ?? ''}`);
    const title = readings.customEntryTitle(id);
    const photos = readings.signPhotoRefs(id).flatMap(({ photoId }) => photoId ?? []);
    this.#ledger.end([...words, ...photos, ...(title ? [title] : [])], by);
    this.#washed = by;
    this.#open = undefined;
    const washing = allReadings.washSignFromShelf(sign);
    const removal = allReadings.pendingRemoval.value;
    setTimeout(() => {
      if (allReadings.pendingRemoval.value === removal) void allReadings.flushPendingSignPurge();
    }, offeredMs);
    // The card closes, and keeps what was being typed.
    if (typed) await this.#save();
    await washing;
  }

  #undo(): string {
    const { allReadings } = this.device;
    const by = this.#washed;
    if (!allReadings.pendingRemoval.value || !by) return 'nothing';
    this.#washed = '';
    void allReadings.undoSignRemoval().then(
      () => this.#ledger.takeBack(by),
      () => {},
    );
    return `takes back ${by}`;
  }
}

/** What stands for a picture that was chosen. */
const pictures = new WeakMap<Blob, string>();

const wordsIn = (text: string): string[] => text.split(/\s+/).filter(Boolean);
