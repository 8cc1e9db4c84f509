import { type CSSProperties, useEffect } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import type { SignPhotoRef } from '#store/photos/photo-ref.ts';
import type { SignPhotoSync } from '#store/sync/sign-photo-sync.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { useRetry } from '#ui/use-retry.ts';
import { useListenable, useValue } from '#ui/use-value.ts';
import styles from './photos.module.css';

type Reason = 'photoNotOnDevice' | 'photoNotReachable' | 'photoLoadFailed';

interface PhotoWordsProps {
  readonly reason: Reason;
  readonly style?: CSSProperties | undefined;
  readonly className?: string | undefined;
}

/** Words in the place of a photo that can't be shown. */
export function PhotoWords({ reason, style, className }: PhotoWordsProps) {
  const text = useText();
  return (
    <span className={classNames(styles.missing, className)} style={style}>
      <span className={styles.words}>{text(reason)}</span>
    </span>
  );
}

export interface MissingPhotoProps extends Omit<PhotoWordsProps, 'reason'> {
  readonly photo: SignPhotoRef;
  /** It was opened, by somebody who won't wait until it is tried again by itself. */
  readonly isWanted?: boolean | undefined;
}

/** The place of a photo whose file isn't on this device: it is asked for, and pulses while it comes. */
export function MissingPhoto({ photo: { photoId }, isWanted, ...look }: MissingPhotoProps) {
  const { signPhotos } = useValue(useServices().accountScope.current).members;
  const text = useText();
  useListenable(signPhotos.revision);
  const reason = whyMissing(signPhotos, photoId);
  const canCome = reason === undefined;
  useRetry(reason === 'photoNotReachable', () => {
    if (photoId) void signPhotos.retry(photoId);
  });
  useEffect(() => {
    if (photoId && isWanted) void signPhotos.retry(photoId);
  }, [signPhotos, photoId, isWanted]);
  useEffect(() => {
    if (photoId && canCome) void signPhotos.fetchSignPhotoIfMissing(photoId);
  }, [signPhotos, photoId, canCome]);
  if (reason) return <PhotoWords reason={reason} {...look} />;
  return (
    <span
      role="img"
      aria-label={text('syncingStatus')}
      className={classNames(styles.missing, styles.coming, look.className)}
    />
  );
}

/** Nothing for a photo that is on its way. */
function whyMissing(signPhotos: SignPhotoSync, photoId: string | undefined): Reason | undefined {
  if (!photoId || !signPhotos.isSignedIn) return 'photoNotOnDevice';
  const isComing = signPhotos.stateOf(photoId) === 'downloading';
  return !isComing && signPhotos.isFetchBlocked(photoId) ? 'photoNotReachable' : undefined;
}
