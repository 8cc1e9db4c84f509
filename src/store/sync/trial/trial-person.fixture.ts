import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '../../readings/scope-readings.ts';
import { guestScope } from '../../records/user-scope.ts';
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
  /** Of whoever was signed in when it began. */
  readonly readings: ScopeReadings;
}

type Card = Pick<Occasion, 'sign' | 'readings'>;

interface Typing extends Card {
  readonly text: string;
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
  /** What somebody else writes who has the device now and then. */
  readonly guestbook: TrialLedger;
}

/** Somebody with a device in their hand, who does what the screens let them do. */
export class TrialPerson {
  readonly name: string;
  readonly device: SyncedDevice;
  readonly #ledger: TrialLedger;
  readonly #guestbook: TrialLedger;
  readonly #signs: readonly SignResult[];
  /** The cards that a guest has cast here and the account was promised. */
  readonly #promised = new Set<string>();
  /** The card that is open, perhaps since before it was washed away elsewhere. */
  #open: Card | undefined;
  #typing: Typing | undefined;
  #washed = '';
  /** The scope of somebody else who has the device now and then. */
  #visitor = '';
  #wasVisited = false;

  constructor({ name, device, signs, ledger, guestbook }: PersonParts) {
    this.name = name;
    this.#guestbook = guestbook;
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

  /** All cards were deleted: the same one, cast again, is another. */
  forgetPromises(): void {
    this.#promised.clear();
  }

  /** Signs out, or in again. Now and then somebody else does so in between. */
  async changeAccount(chance: TrialChance): Promise<string> {
    const { device } = this;
    if (device.readings.scope !== guestScope) {
      device.signOut();
      return 'signs out';
    }
    const isPromised = (await this.#guestCards()).every((id) => this.#promised.has(id));
    // What a guest has cast since would be theirs.
    if (!isPromised || chance.is(0.6)) {
      await this.signIn();
      return 'signs in';
    }
    await this.#closeCard();
    await device.signIn('visitor');
    this.#visitor = device.readings.scope;
    this.#wasVisited = true;
    return 'lets somebody else sign in';
  }

  async signIn(): Promise<void> {
    // What one account had open is not for the next.
    if (this.#wasVisited) await this.#closeCard();
    this.#wasVisited = false;
    for (const id of await this.#guestCards()) this.#promised.add(id);
    await this.device.signIn();
  }

  async #guestCards(): Promise<readonly string[]> {
    const { allReadings } = this.device;
    await allReadings.inTurn(async () => {});
    return allReadings.ofScope(guestScope).storedSigns.map(({ id }) => id);
  }

  /** Does something, and says what. */
  act(chance: TrialChance, step: number, allowed: (act: Act) => boolean): string {
    const act = chance.weighted(acts);
    if (!allowed(act)) return 'nothing';
    const { readings } = this.device;
    const { shelfSigns } = readings;
    const open = this.#openCard();
    const isOpen = open && chance.is(0.3);
    const card =
      isOpen || shelfSigns.length === 0 ? open : { sign: chance.oneOf(shelfSigns), readings };
    const word = `${act}-${this.name}${step}`;
    if (act === 'cast') return this.#cast(chance.oneOf(this.#signs));
    if (act === 'undo') return this.#undo();
    if (act === 'leave') {
      void this.device.allReadings.flushPendingSignPurge();
      return act;
    }
    if (!card) return 'nothing';
    this.#open = card;
    void this.#deeds[act]({ ...card, word, chance }).catch(() => {});
    return `${word} on ${card.sign.id.slice(-6)} of ${card.readings.scope.slice(0, 5)}`;
  }

  /** As the viewer has it, whoever has signed in or out since it was opened. */
  #openCard(): Card | undefined {
    const card = this.#open;
    if (!card) return undefined;
    const { sign, readings: opened } = card;
    const readings = this.device.allReadings.goingOn(sign.id, opened);
    if (readings !== opened) {
      readings.takeNoteDraft(sign.id, opened);
      if (this.#typing?.sign === sign) this.#typing = { ...this.#typing, readings };
    }
    return { sign, readings };
  }

  readonly #deeds: Readonly<Record<Exclude<Act, 'cast' | 'undo' | 'leave'>, Deed>> = {
    wash: (deed) => this.#wash(deed),
    type: (deed) => (this.#typing ? this.#save() : this.#type(deed, deed.chance.is(0.5))),
    rewrite: (deed) => this.#writeAtOnce(deed, true),
    append: (deed) => this.#writeAtOnce(deed, false),
    photo: (deed) => this.#addPhoto(deed),
    removePhoto: (deed) => this.#removePhoto(deed),
    name: (deed) => this.#name(deed),
    tick: async (deed) => {
      const { sign, chance, readings } = deed;
      await this.#bringBack(deed);
      await readings.toggleSignAction(sign.id, chance.oneOf(sign.content.actions).id);
    },
    favorite: async (deed) => {
      const { sign, readings } = deed;
      await this.#bringBack(deed);
      await readings.setSignFavorite(sign.id, !readings.isSignFavorite(sign.id));
    },
  };

  #ledgerOf({ scope }: ScopeReadings): TrialLedger {
    return scope === this.#visitor ? this.#guestbook : this.#ledger;
  }

  /** Begins to write, in place of what stands there or after it. */
  async #type({ sign, word, readings }: Occasion, isNew: boolean): Promise<void> {
    const before = readings.entryNoteBody(sign.id);
    const text = isNew ? word : `${before} ${word}`.trim();
    const ledger = this.#ledgerOf(readings);
    ledger.write('note', word);
    if (isNew) ledger.end(wordsIn(before), word);
    this.#typing = { sign, text, readings };
    readings.holdNoteDraft(sign.id, text, before);
  }

  async #save(): Promise<void> {
    const typing = this.#typing;
    this.#typing = undefined;
    if (!typing) return;
    await this.#bringBack(typing);
    await typing.readings.saveSignNote(typing.sign.id, typing.text);
  }

  async #closeCard(): Promise<void> {
    this.#open = undefined;
    await this.#save().catch(() => {});
  }

  async #writeAtOnce(occasion: Occasion, isNew: boolean): Promise<void> {
    await this.#save();
    await this.#type(occasion, isNew);
    await this.#save();
  }

  async #addPhoto(deed: Occasion): Promise<void> {
    const { sign, word, readings } = deed;
    await this.#bringBack(deed);
    const picture = new Blob([]);
    pictures.set(picture, word);
    const ledger = this.#ledgerOf(readings);
    if (await readings.addSignPhoto(sign.id, picture)) ledger.write('photo', photoIdOf(word));
  }

  async #removePhoto({ sign, word, chance, readings }: Occasion): Promise<void> {
    const photos = readings.signPhotoRefs(sign.id);
    if (photos.length === 0) return;
    const photo = chance.oneOf(photos);
    this.#ledgerOf(readings).end([photo.photoId!], word);
    await readings.removeSignPhoto(sign.id, photo);
  }

  async #name(deed: Occasion): Promise<void> {
    const { sign, word, readings } = deed;
    await this.#bringBack(deed);
    const before = readings.customEntryTitle(sign.id);
    const ledger = this.#ledgerOf(readings);
    ledger.end(before ? [before] : [], word);
    await readings.setEntryTitle(sign.id, word);
    // Where the app ends before that, nobody knows.
    ledger.write('title', word);
    // The account keeps a name that it has got in the meantime.
    if (readings.scope === guestScope) ledger.end([word], 'guest');
  }

  async #bringBack({ sign, readings }: Card): Promise<void> {
    const removal = this.device.allReadings.pendingRemoval.value;
    const isWashed = removal?.sign.id === sign.id && removal.readings === readings;
    if (!isWashed) await readings.bringBackSign(sign);
  }

  #cast(sign: SignResult): string {
    const { readings } = this.device;
    this.#open = { sign, readings };
    void readings.restoreSignEntry(sign);
    return `casts ${sign.id.slice(-6)}`;
  }

  async #wash({ sign, word: by, readings }: Occasion): Promise<void> {
    const { allReadings } = this.device;
    const { id } = sign;
    if (!readings.shelfSigns.some((shown) => shown.id === id)) return;
    const typed = this.#typing?.sign.id === id ? this.#typing : undefined;
    const words = wordsIn(`${readings.entryNoteBody(id)} ${typed?.text ?? ''}`);
    const title = readings.customEntryTitle(id);
    const photos = readings.signPhotoRefs(id).flatMap(({ photoId }) => photoId ?? []);
    this.#ledgerOf(readings).end([...words, ...photos, ...(title ? [title] : [])], by);
    this.#washed = by;
    this.#open = undefined;
    const washing = allReadings.washSignFromShelf(sign, readings);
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
      () => {
        for (const ledger of [this.#ledger, this.#guestbook]) ledger.takeBack(by);
      },
      () => {},
    );
    return `takes back ${by}`;
  }
}

/** What stands for a picture that was chosen. */
const pictures = new WeakMap<Blob, string>();

const wordsIn = (text: string): string[] => text.split(/\s+/).filter(Boolean);
