import type { Text } from '#l10n/text.ts';
import type { Pictures } from '#platform/pictures.ts';
import { keepFailureText } from '#store/readings/failure-text.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { signPhotoLimit } from '#store/readings/sign-photos.ts';

/** What came of adding photos to a sign. */
export interface PhotoImportResult {
  /** Photos chosen before are still being stored. */
  readonly busy: boolean;
  readonly full: boolean;
  readonly pickerFailed: boolean;
  readonly added: number;
  readonly overLimit: number;
  readonly duplicates: number;
  readonly failed: number;
  /** Why the last one failed. */
  readonly failure?: unknown;
}

const nothing: PhotoImportResult = {
  busy: false,
  full: false,
  pickerFailed: false,
  added: 0,
  overLimit: 0,
  duplicates: 0,
  failed: 0,
};

type Outcome = 'added' | 'overLimit' | 'duplicates' | 'failed';

export interface PhotoImport {
  readonly readings: ScopeReadings;
  readonly signId: string;
  readonly pictures: Pick<Pictures, 'choose'>;
  readonly from: 'camera' | 'album';
  /** How many photos are on their way, whenever that changes. */
  readonly onPending: (count: number) => void;
  /** Has its say once photos were chosen. */
  readonly beforeStoring?: () => Promise<void>;
}

/** The signs whose photos are being stored. Whoever is only choosing may choose anew. */
const storing = new Set<string>();

/** Lets the user choose photos and puts them to the sign. To be called within a tap. */
export async function importSignPhotos(task: PhotoImport): Promise<PhotoImportResult> {
  const { readings, signId, pictures, from, onPending, beforeStoring } = task;
  if (storing.has(signId)) return { ...nothing, busy: true };
  const free = signPhotoLimit - readings.signPhotoRefs(signId).length;
  if (free <= 0) return { ...nothing, full: true };
  let chosen: readonly Blob[];
  try {
    chosen = await pictures.choose({ from, several: from === 'album' && free > 1 });
  } catch (error) {
    console.warn(`SignPhotosController picker failed: ${error}`);
    return { ...nothing, pickerFailed: true };
  }
  const counts = { ...nothing, overLimit: Math.max(0, chosen.length - free) };
  let failure: unknown;
  storing.add(signId);
  try {
    if (chosen.length > 0) await beforeStoring?.();
    const kept = chosen.slice(0, free);
    for (const [place, picture] of kept.entries()) {
      onPending(kept.length - place);
      let outcome: Outcome = 'failed';
      try {
        outcome = await storeOne(readings, signId, picture);
      } catch (error) {
        console.warn(`SignPhotosController import failed: ${error}`);
        failure = error;
      }
      counts[outcome] += 1;
    }
  } finally {
    storing.delete(signId);
    onPending(0);
  }
  return { ...counts, failure };
}

async function storeOne(readings: ScopeReadings, signId: string, picture: Blob): Promise<Outcome> {
  const before = readings.signPhotoRefs(signId).length;
  if (!(await readings.addSignPhoto(signId, picture))) return 'overLimit';
  return readings.signPhotoRefs(signId).length > before ? 'added' : 'duplicates';
}

/** What to say of an import; nothing when all went well. */
export function photoImportMessage(text: Text, result: PhotoImportResult): string | undefined {
  const { full, pickerFailed, failed, overLimit, duplicates, failure } = result;
  if (full) return text('photosPerCardLimit', { maxPhotos: signPhotoLimit });
  if (pickerFailed) return text('photoAccessDenied');
  const parts = [
    failed > 0 &&
      (keepFailureText(text, failure) ?? text('cardPhotosSaveFailed', { count: failed })),
    overLimit > 0 && text('cardPhotosOverLimit', { extra: overLimit }),
    duplicates > 0 && text('cardPhotosAlreadyOn', { count: duplicates }),
  ].filter((part) => part !== false);
  return parts.length > 0 ? parts.join(text('cardClauseSeparator')) : undefined;
}
