/** The star by which a lunar mansion is known, at its place of the year 2000. */
export interface LodgeStar {
  /**
   * One character such as 角. Code elsewhere knows a mansion by its place in the list, counted from
   * 0, not by this text.
   */
  readonly lodge: string;
  readonly designation: string;
  /**
   * Number in the Hipparcos catalogue. It identifies the star; lodgeStarPosition works from the
   * angles and motions alone.
   */
  readonly hipparcosNumber: number;
  /** In degrees. */
  readonly rightAscension: number;
  /**
   * Negative south of the celestial equator.
   */
  readonly declination: number;
  /** Its own motion in milliarcseconds a year; eastward it is measured along the sky. */
  readonly motionEast: number;
  /**
   * Positive northward. For 亢, 140.79 a year adds up to about 14 arcseconds in a century, or 0.004
   * degrees.
   */
  readonly motionNorth: number;
}

/**
 * The order must match the destructuring in lodgeStars. The last five are all plain numbers, so
 * the type checker can't notice two columns that were swapped.
 */
type Row = readonly [string, string, number, number, number, number, number];

/**
 * Right ascension must rise from row to row, wrapping once past 360, between 室 (346.19) and 壁
 * (3.31). checkOrder in meridian-lodge.ts throws otherwise. The narrowest gap is 觜 to 参, about 1.4
 * degrees. Moving a row also changes the index by which callers know its mansion.
 */
const rows: readonly Row[] = [
  ['角', '67Alp Vir', 65474, 201.298245, -11.161322, -42.5, -31.73],
  ['亢', '98Kap Vir', 69427, 213.223935, -10.273702, 8.04, 140.79],
  ['氐', '9Alp2Lib', 72622, 222.719655, -16.041778, -105.69, -69],
  ['房', '6Pi  Sco', 78265, 239.712975, -26.114105, -12, -25.71],
  ['心', '20Sig Sco', 80112, 245.297145, -25.592796, -10.03, -18.03],
  ['尾', 'Mu 1Sco', 82514, 252.967635, -38.04738, -8.84, -21.6],
  ['箕', '10Gam2Sgr', 88635, 271.452045, -30.424091, -55.75, -181.53],
  ['斗', '27Phi Sgr', 92041, 281.4141, -26.990778, 51.15, 0.45],
  ['牛', '9Bet Cap', 100345, 305.252805, -14.781367, 48.42, 14],
  ['女', '2Eps Aqr', 102618, 311.91897, -9.495776, 31.89, -35.32],
  ['虚', '22Bet Aqr', 106278, 322.88973, -5.571172, 22.79, -6.7],
  ['危', '34Alp Aqr', 109074, 331.445985, -0.319851, 17.9, -9.93],
  ['室', '54Alp Peg', 113963, 346.19022, 15.205264, 61.1, -42.56],
  ['壁', '88Gam Peg', 1067, 3.30897, 15.183596, 4.7, -8.24],
  ['奎', '38Eta And', 4463, 14.301675, 23.417648, -43.72, -46.06],
  ['娄', '6Bet Ari', 8903, 28.66002, 20.808035, 96.32, -108.8],
  ['胃', '35    Ari', 12719, 40.86297, 27.707146, 3.51, -9.97],
  ['昴', '17    Tau', 17499, 56.218905, 24.113339, 21.55, -44.92],
  ['毕', '74Eps Tau', 20889, 67.154145, 19.180431, 107.23, -36.77],
  ['觜', '39Lam Ori', 26207, 83.784495, 9.934158, -1.03, -1.86],
  ['参', '50Zet Ori', 26727, 85.189695, -1.942572, 3.99, 2.54],
  ['井', '13Mu  Gem', 30343, 95.740095, 22.513586, 56.84, -108.79],
  ['鬼', '31The Cnc', 41822, 127.89888, 18.09442, -60.05, -56.5],
  ['柳', '4Del Hya', 42313, 129.41403, 5.703782, -70.27, -6.99],
  ['星', '30Alp Hya', 46390, 141.89685, -8.658603, -14.49, 33.25],
  ['张', '39Ups1Hya', 48356, 147.86955, -14.846603, 18.68, -21.88],
  ['翼', '7Alp Crt', 53740, 164.94366, -18.298783, -462.39, 129.11],
  ['轸', '4Gam Crv', 59803, 183.951555, -17.541929, -159.58, 22.31],
];

/** In the order in which they cross the meridian, from 角 on. */
export const lodgeStars: readonly LodgeStar[] = rows.map(
  ([
    lodge,
    designation,
    hipparcosNumber,
    rightAscension,
    declination,
    motionEast,
    motionNorth,
  ]) => ({
    lodge,
    designation,
    hipparcosNumber,
    rightAscension,
    declination,
    motionEast,
    motionNorth,
  }),
);
