/** One photo of a reading. Two references are the same photo when their keys are equal. */
export interface SignPhotoRef {
  /** SHA-256 of the file, in hex; it also names the file. */
  readonly photoId?: string | undefined;
  /** Where older data said the file was; used when there is no id. */
  readonly storedPath?: string | undefined;
  readonly width?: number | undefined;
  readonly height?: number | undefined;
  readonly bytes?: number | undefined;
  /** When the photo was taken into the app, in milliseconds since the epoch. */
  readonly createdAt?: number | undefined;
}

const photoPath = /^sign_photos\/([0-9a-f]{64})\.jpg$/;

export function isPhotoId(text: unknown): text is string {
  return typeof text === 'string' && /^[0-9a-f]{64}$/.test(text);
}

export function photoKey({ photoId, storedPath }: SignPhotoRef): string {
  return photoId ?? storedPath ?? '';
}

export function photoRefFromPath(path: string): SignPhotoRef {
  const photoId = photoPath.exec(path)?.[1];
  return photoId ? { photoId } : { storedPath: path };
}

export function photoFileName(photoId: string): string {
  return `${photoId}.jpg`;
}

export function photoPathOf(photoId: string): string {
  return `sign_photos/${photoFileName(photoId)}`;
}

/**
 * The id of the photo that a stored path names, wherever the folder was on another device. Paths
 * come from backups and from the server: one that names no photo leads to no file at all.
 */
export function photoIdOfPath(path: unknown): string | undefined {
  if (typeof path !== 'string') return undefined;
  const start = path.indexOf('sign_photos/');
  return start < 0 ? undefined : photoPath.exec(path.slice(start))?.[1];
}

/** Under which id the photo's file is kept; nothing when its reference names no such file. */
export function photoFileId({ photoId, storedPath }: SignPhotoRef): string | undefined {
  return isPhotoId(photoId) ? photoId : photoIdOfPath(storedPath);
}
