import { openIndexedValues, valuesTable } from './indexed-values.ts';

/** A notification that is to come. */
export interface PlannedNotice {
  readonly id: number;
  /** By the device's clock, in whatever zone it is then: 2026-03-17T08:00 */
  readonly when: string;
  /** Until when it may come late, on the same day; else until that ends. */
  readonly until?: string | undefined;
  readonly title: string;
  readonly body: string;
  /** The address of the picture beside the text, and of the shape in a phone's status bar. */
  readonly icon: string;
  readonly badge: string;
  /** What a tap hands back. */
  readonly payload: string;
}

type Planned = readonly PlannedNotice[];

/** Where page and service worker both find what is planned. */
export interface NoticeTable {
  /** Reads and writes in one go: of two who want to show a notice, only one gets it. */
  change<Answer>(work: (planned: Planned) => readonly [next: Planned, Answer]): Promise<Answer>;
}

/** What the device's clock shows: 2026-03-17T08:00 */
export const deviceClockText = (nowMs: number): string => {
  const wallMs = nowMs - new Date(nowMs).getTimezoneOffset() * 60_000;
  return new Date(wallMs).toISOString().slice(0, 16);
};

/** Without a zone in it, such a text is read by the device's own. */
export const instantOfClockText = (text: string): number => Date.parse(text);

const dayOf = (clockText: string): string => clockText.slice(0, 10);

/** What its time has come for today. What nobody could show in time is left out. */
const dueOf = (planned: Planned, now: string): Planned =>
  planned.filter(
    ({ when, until }) =>
      when <= now && dayOf(when) === dayOf(now) && (until === undefined || now < until),
  );

/** Gives what is due, to be shown by the caller and nobody else. */
export const takeDue = (table: NoticeTable, now: string): Promise<Planned> =>
  table.change((planned) => [planned.filter(({ when }) => when > now), dueOf(planned, now)]);

/** The same with other plans for the time to come. */
export const replacePlanned = (table: NoticeTable, next: Planned, now: string): Promise<Planned> =>
  table.change((planned) => [next, dueOf(planned, now)]);

const plannedKey = 'planned';

let opening: Promise<IDBDatabase> | undefined;

function openTable(): Promise<IDBDatabase> {
  opening ??= openIndexedValues('tessavel-notices');
  opening.then(
    (database) => {
      database.onclose = forget;
    },
    () => forget(),
  );
  return opening;
}

function forget(): void {
  opening = undefined;
}

export const browserNoticeTable: NoticeTable = {
  async change(work) {
    const transaction = (await openTable()).transaction(valuesTable, 'readwrite');
    const table = transaction.objectStore(valuesTable);
    const reading = table.get(plannedKey);
    return new Promise((resolve, reject) => {
      let answer: ReturnType<typeof work>[1];
      reading.onsuccess = () => {
        const [next, found] = work(reading.result ?? []);
        answer = found;
        table.put(next, plannedKey);
      };
      transaction.oncomplete = () => resolve(answer);
      transaction.onabort = () => reject(transaction.error);
    });
  },
};

/** How a notification looks and behaves once it is there. */
export const noticeOptions = ({ id, when, payload, body, icon, badge }: PlannedNotice) => ({
  body,
  icon,
  badge,
  tag: String(id),
  timestamp: instantOfClockText(when),
  data: payload,
});
