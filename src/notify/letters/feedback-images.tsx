/*
 * Shows the pictures of a feedback form as thumbnails, with a button for adding more while there
 * are fewer than three. The form owns the pictures: taps only call its functions, and the list is
 * drawn from what it holds. Each thumbnail makes a URL of its own from the bytes.
 */
import { useEffect, useState } from 'react';
import { identityOf } from '#base/identity.ts';
import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import styles from './feedback.module.css';
import type { FeedbackForm } from './use-feedback-form.ts';

/** The pictures that go along; a tap takes one out again. */
export function FeedbackImages({ form }: { readonly form: FeedbackForm }) {
  const text = useText();
  return (
    <div className={styles.images}>
      {form.images.map((image, place) => (
        <Pressable
          // Pictures have no names, and the same one may be there twice.
          key={identityOf(image)}
          className={styles.image}
          enabled={!form.isSending}
          aria-label={text('feedbackImageRemove', { number: place + 1 })}
          testId={`feedback-image-${place}`}
          onTap={() => form.removeImage(place)}
        >
          <Thumbnail image={image} />
          <span className={styles.remove}>
            <Icon name="close" size={12} />
          </span>
        </Pressable>
      ))}
      {form.images.length < 3 && (
        <Pressable
          className={styles.add}
          enabled={form.canAddImages}
          aria-label={text('feedbackImageAdd')}
          aria-busy={form.isLoading || undefined}
          testId="feedback-add-image"
          onTap={() => void form.addImages()}
        >
          <Icon name="plus" size={20} />
        </Pressable>
      )}
    </div>
  );
}

function Thumbnail({ image }: { readonly image: Uint8Array<ArrayBuffer> }) {
  const [url, setUrl] = useState<string>();
  useEffect(() => {
    const made = URL.createObjectURL(new Blob([image], { type: 'image/jpeg' }));
    setUrl(made);
    // An object URL keeps its bytes in memory until it is revoked, so it is given up when the
    // image changes or the thumbnail goes.
    return () => URL.revokeObjectURL(made);
  }, [image]);
  // The effect runs after the first render, so at first there is no URL and nothing to show.
  return url && <img src={url} alt="" />;
}
