/** How wide a text may be that has to stay on one line, and the letters it is set in. */
interface Room {
  /** Where it stands, for whoever translates. */
  readonly place: string;
  /** At 360 wide, letters shrunk as far as they can be read well. */
  readonly widthPx: number;
  readonly letterPx: number;
  readonly weight: 400 | 500;
}

export const messageRooms = {
  dock: { place: 'below an icon of the dock', widthPx: 90, letterPx: 13, weight: 400 },
  method: { place: 'one of seven methods side by side', widthPx: 66, letterPx: 11.5, weight: 400 },
  cardAction: {
    place: 'below one of five round buttons',
    widthPx: 66,
    letterPx: 11,
    weight: 400,
  },
  roundButton: {
    place: 'on the round button below the dial',
    widthPx: 80,
    letterPx: 20,
    weight: 500,
  },
  mark: { place: 'a mark of one or two letters', widthPx: 20, letterPx: 10, weight: 400 },
} as const satisfies Readonly<Record<string, Room>>;

export type MessageRoom = keyof typeof messageRooms;
