import { type CSSProperties, useState } from 'react';
import { usePhotoUrl } from '#services/use-photo-url.ts';
import { photoKey, type SignPhotoRef } from '#store/photos/photo-ref.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { MissingPhoto, type MissingPhotoProps, PhotoWords } from './missing-photo.tsx';
import styles from './photos.module.css';

interface PhotoPictureProps extends Pick<MissingPhotoProps, 'isWanted'> {
  readonly photo: SignPhotoRef;
  /** How it fills its box. */
  readonly fit?: 'cover' | 'contain';
  readonly captionStyle?: CSSProperties;
  readonly className?: string;
  /** Left out where the control around it says the same. */
  readonly label?: string;
}

/** A photo, or words in its place where its file isn't on this device or can't be read. */
export function PhotoPicture(props: PhotoPictureProps) {
  const { photo, fit = 'cover', captionStyle, className, label = '', isWanted } = props;
  const url = usePhotoUrl(photo);
  const [failedUrl, setFailedUrl] = useState<string>();
  if (url === undefined) return <span className={classNames(styles.picture, className)} />;
  if (url === 'missing')
    return (
      <MissingPhoto photo={photo} isWanted={isWanted} style={captionStyle} className={className} />
    );
  if (url === failedUrl)
    return <PhotoWords reason="photoLoadFailed" style={captionStyle} className={className} />;
  return (
    <img
      className={classNames(styles.picture, className)}
      style={{ objectFit: fit }}
      src={url}
      alt={label}
      draggable={false}
      data-photo={photoKey(photo)}
      onError={() => setFailedUrl(url)}
    />
  );
}
