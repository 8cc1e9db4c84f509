import { useText } from '#l10n/use-text.tsx';
import { PhotoPicture } from '#reading/card/photos/photo-picture.tsx';
import type { SignPhotoRef } from '#store/photos/photo-ref.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import styles from './question-thumbnail.module.css';

interface QuestionThumbnailProps {
  readonly photo: SignPhotoRef;
  readonly onRemove: () => void;
}

/** A photo that goes with the question, and the way to leave it out. */
export function QuestionThumbnail({ photo, onRemove }: QuestionThumbnailProps) {
  const text = useText();
  return (
    <div className={styles.thumbnail} data-testid="paper-dock-thumb">
      <div className={styles.picture}>
        <PhotoPicture photo={photo} />
      </div>
      <Pressable
        className={styles.remove}
        shape="circle"
        aria-label={text('askRemovePhoto')}
        testId="paper-dock-remove-photo"
        onTap={onRemove}
      >
        <Icon name="remove" size={9} />
      </Pressable>
    </div>
  );
}

/** Stands in for a photo that is still being taken in. */
export const ComingThumbnail = () => (
  <div className={styles.thumbnail}>
    <div className={styles.picture} />
  </div>
);
