/*
 * Reduces a record's text to a coarse length range, so the usage log gets its size but not its
 * words.
 */
import { logUsage } from '#base/usage-log.ts';

type RecordEvent = 'record_create' | 'record_edit' | 'record_delete';

interface RecordEventFields {
  readonly kind: 'note' | 'photo';
  readonly photos: number;
  /** Only its size is noted. */
  readonly text: string;
}

/**
 * Must ascend, since the first limit that fits wins: 50 gives `1_50`, 51 gives `51_200`.
 */
const textBuckets = [
  [0, '0'],
  [50, '1_50'],
  [200, '51_200'],
  [1000, '201_1000'],
] as const;

export function logRecordEvent(event: RecordEvent, fields: RecordEventFields): void {
  // Spreading counts code points, so a surrogate pair counts once.
  const length = [...fields.text].length;
  const bucket = textBuckets.find(([limit]) => length <= limit)?.[1] ?? '1001_plus';
  logUsage(event, { kind: fields.kind, text_bucket: bucket, photos: fields.photos });
}
