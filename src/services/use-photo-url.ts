import { useEffect, useState } from 'react';
import type { SignPhotoRef } from '#store/photos/photo-ref.ts';
import { photoKey } from '#store/photos/photo-ref.ts';
import { useServices } from './use-services.ts';

/**
 * An address for the photo's picture; `missing` when its file isn't on this device, and nothing
 * while that isn't known yet.
 */
export function usePhotoUrl(photo: SignPhotoRef): string | 'missing' | undefined {
  const { photos } = useServices().readings;
  const [url, setUrl] = useState<string>();
  const key = photoKey(photo);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key says which photo it is
  useEffect(() => {
    let made: string | undefined;
    let isShown = true;
    photos.signPhotoFileIfExists(photo).then((file) => {
      if (!isShown) return;
      made = file && URL.createObjectURL(file);
      setUrl(made ?? 'missing');
    });
    return () => {
      isShown = false;
      if (made) URL.revokeObjectURL(made);
    };
  }, [photos, key]);
  return url;
}
