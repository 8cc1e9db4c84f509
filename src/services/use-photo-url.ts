import { useEffect, useRef, useState } from 'react';
import type { SignPhotoRef } from '#store/photos/photo-ref.ts';
import { photoKey } from '#store/photos/photo-ref.ts';
import { useValue } from '#ui/use-value.ts';
import { useServices } from './use-services.ts';

/**
 * An address for the photo's picture; `missing` when its file isn't on this device, and nothing
 * while that isn't known yet.
 */
export function usePhotoUrl(photo: SignPhotoRef): string | 'missing' | undefined {
  const { photos } = useServices().readings;
  const [url, setUrl] = useState<string>();
  const key = photoKey(photo);
  const [arrivals, setArrivals] = useState(0);
  useArrival(url === 'missing' ? photo : undefined, () => setArrivals((count) => count + 1));
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key says which photo it is
  useEffect(() => {
    let made: string | undefined;
    let isShown = true;
    const show = (file?: Blob) => {
      if (!isShown) return;
      made = file && URL.createObjectURL(file);
      setUrl(made ?? 'missing');
    };
    photos.signPhotoFileIfExists(photo).then(show, (error) => {
      console.warn(`A photo could not be read: ${error}`);
      show();
    });
    return () => {
      isShown = false;
      if (made) URL.revokeObjectURL(made);
    };
  }, [photos, key, arrivals]);
  return url;
}

/** Tells when the file of a photo that is waited for has come. */
export function useArrival(awaited: SignPhotoRef | undefined, onArrival: () => void): void {
  const { accountScope, readings } = useServices();
  const { signPhotos } = useValue(accountScope.current).members;
  const latest = useRef(onArrival);
  latest.current = onArrival;
  const key = awaited && photoKey(awaited);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key says which photo it is
  useEffect(() => {
    if (!awaited) return;
    const look = () => {
      if (readings.photos.hasPhoto(awaited)) latest.current();
    };
    look();
    return signPhotos.revision.listen(look);
  }, [signPhotos, readings, key]);
}
