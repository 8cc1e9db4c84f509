import type { SignResult } from '#signs/engine/sign-result.ts';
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

  constructor(
    name: string,
    device: SyncedDevice,
    signs: readonly SignResult[],
    ledger: TrialLedger,
  ) {
    this.name = name;
    this.device = device;
    this.#signs = signs;
    this.#ledger = ledger;
  }

  /** The app begins anew. */
  restarted(): void {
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
    void this.#do(act, sign, word, chance).catch(() => {});
    return `${word} on ${sign.id.slice(-6)}`;
  }

  async #do(act: Act, sign: SignResult, word: string, chance: TrialChance): Promise<void> {
    const { readings } = this.device;
    const { id } = sign;
    if (act === 'wash') return this.#wash(sign, word);
    if (act === 'type') {
      if (this.#typing) return this.#save();
      const before = readings.entryNoteBody(id);
      const isNew = chance.is(0.5);
      this.#write('note', word, isNew ? wordsIn(before) : []);
      const text = isNew ? word : `${before} ${word}`.trim();
      this.#typing = { sign, text };
      return readings.holdNoteDraft(id, text, before);
    }
    if (act === 'rewrite' || act === 'append') {
      if (this.#typing) await this.#save();
      const before = readings.entryNoteBody(id);
      const isNew = act === 'rewrite';
      this.#write('note', word, isNew ? wordsIn(before) : []);
      const text = isNew ? word : `${before} ${word}`.trim();
      readings.holdNoteDraft(id, text, before);
      await this.#bringBack(sign);
      return readings.saveSignNote(id, text);
    }
    const refs = readings.signPhotoRefs(id);
    if (act === 'removePhoto') {
      const photo = refs.length > 0 ? chance.oneOf(refs) : undefined;
      if (!photo) return;
      this.#ledger.end([photo.photoId!], word);
      return readings.removeSignPhoto(id, photo);
    }
    await this.#bringBack(sign);
    if (act === 'photo') {
      if (refs.length >= 4) return;
      const picture = new Blob([]);
      pictures.set(picture, word);
      if (await readings.addSignPhoto(id, picture)) this.#ledger.write('photo', photoIdOf(word));
    } else if (act === 'tick') {
      await readings.toggleSignAction(id, chance.oneOf(sign.content.actions).id);
    } else if (act === 'favorite') {
      await readings.setSignFavorite(id, !readings.isSignFavorite(id));
    } else if (act === 'name') {
      const before = readings.customEntryTitle(id);
      this.#ledger.end(before ? [before] : [], word);
      await readings.setEntryTitle(id, word);
      // Where the app ends before that, nobody knows.
      this.#ledger.write('title', word);
    }
  }

  #write(kind: 'note' | 'title', word: string, over: readonly string[]): void {
    this.#ledger.write(kind, word);
    this.#ledger.end(over, word);
  }

  async #bringBack(sign: SignResult): Promise<void> {
    const { pendingRemoval } = this.device.allReadings;
    if (pendingRemoval.value?.sign.id !== sign.id) await this.device.readings.bringBackSign(sign);
  }

  async #save(): Promise<void> {
    const typing = this.#typing;
    this.#typing = undefined;
    if (!typing) return;
    await this.#bringBack(typing.sign);
    await this.device.readings.saveSignNote(typing.sign.id, typing.text);
  }

  #cast(sign: SignResult): string {
    this.#open = sign;
    void this.device.readings.restoreSignEntry(sign);
    return `casts ${sign.id.slice(-6)}`;
  }

  async #wash(sign: SignResult, by: string): Promise<void> {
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
