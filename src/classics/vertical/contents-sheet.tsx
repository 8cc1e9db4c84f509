import { useText } from '#l10n/use-text.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { pushOverlayRoute } from '#ui/pages/page-routes.tsx';
import { ReaderContents, type ReaderContentsProps } from '../reader/reader-contents.tsx';
import styles from './contents-sheet.module.css';

type Contents = Pick<ReaderContentsProps, 'book' | 'chapter' | 'languageTag'>;
/** A paragraph of the chapter, or another chapter of its book. */
type Destination = { readonly anchor: string } | { readonly chapterId: string };

/** What the chapter and its book hold, on a sheet from the side; it gives where people want to go. */
export const chooseFromContents = (contents: Contents): Promise<Destination | undefined> =>
  pushOverlayRoute<Destination>(<ContentsSheet {...contents} />, {
    screen: 'classicContents',
    opaque: false,
    enterMs: 240,
    exitMs: 160,
    fade: true,
  });

function ContentsSheet(contents: Contents) {
  const text = useText();
  const layer = useLayer();
  const choose = (destination: Destination) => layer?.close(destination);
  return (
    <>
      <button
        type="button"
        className={styles.scrim}
        aria-label={text('cancelAction')}
        tabIndex={-1}
        onClick={() => layer?.dismiss()}
      />
      <div className={styles.sheet} data-testid="classics-contents-sheet">
        <ReaderContents
          {...contents}
          back={null}
          onAnchor={(anchor) => choose({ anchor })}
          onChapter={(chapterId) => choose({ chapterId })}
        />
      </div>
    </>
  );
}
