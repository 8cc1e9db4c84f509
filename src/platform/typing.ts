/**
 * Keyboards of some phones hold each word until it is written, also where its letters are the word;
 * elsewhere only those do that look for another word meanwhile.
 */
export const holdsEachWord = (): boolean => /android/i.test(navigator.userAgent);
