/*
 * Draws the heading, a subtitle that animates its changes and an optional note, all from props.
 * The title may take two lines and is fitted into them without breaking words.
 */
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { AnimatedText } from '#ui/motion/animated-text.tsx';
import styles from './detail-header.module.css';

interface DetailHeaderProps {
  readonly title: string;
  readonly subtitle: string;
  /**
   * In the units of useType; 12.5 when left out.
   */
  readonly subtitleSize?: number;
  /** The subtitle tells what is going on, where there is room for little else. */
  readonly accented?: boolean;
  /**
   * False is allowed so that a caller can write a condition followed by && and the text. False,
   * undefined and an empty string all draw no paragraph.
   */
  readonly note?: string | false;
}

/** How every page over the day's panel begins. */
export function DetailHeader(props: DetailHeaderProps) {
  const { title, subtitle, subtitleSize = 12.5, accented, note } = props;
  const type = useType();
  return (
    <header className={styles.header}>
      <h2 className={styles.title} style={type.display(21, { height: 1.3, em: 0.14 })}>
        <FittedText lines={2} wholeWords>
          {title}
        </FittedText>
      </h2>
      <div className={styles.subtitle} data-accented={accented || undefined}>
        <AnimatedText
          text={subtitle}
          style={type.plain(subtitleSize, { height: 1.4, em: 0.12 })}
          testId="home-detail-subtitle"
        />
      </div>
      {note && (
        <p
          className={styles.note}
          style={type.plain(11.5, { height: 1.4, em: 0.08 })}
          data-testid="home-coin-shake-hint"
        >
          {note}
        </p>
      )}
    </header>
  );
}
