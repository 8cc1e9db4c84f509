const endMinute = 7 * 60;

/** Of the day, as all here. */
export const quietBeginMinute = 21 * 60;

/** What would come at night comes then, in the morning. */
export const afterQuietMinute = 7 * 60 + 30;

export const isQuietMinute = (minuteOfDay: number): boolean =>
  minuteOfDay < endMinute || minuteOfDay >= quietBeginMinute;
