import type { SignResult } from '#casting/engine/sign-result.ts';
import { useType } from '#ui/controls/use-type.ts';
import { showPanelSheet } from '#ui/sheets/sheet-surface.tsx';
import type { OpenSignViewer } from './flow/cast-flow.ts';
import { HexagramLinesGlyph } from './inputs/hexagram-lines-glyph.tsx';
import styles from './sign-viewer.module.css';

/** A sign in short, until its card is there to be opened. */
function SignInShort({ sign }: { readonly sign: SignResult }) {
  const type = useType();
  const { reading, content, input } = sign;
  return (
    <div className={styles.sign} data-testid="opened-sign">
      <h2 style={type.serif(21, { height: 1.3, em: 0.08 })}>{content.transition}</h2>
      <HexagramLinesGlyph
        lines={reading.lines}
        moving={reading.movingLines}
        movingColor="var(--seal)"
        width={72}
        gap={7}
        thickness={6}
      />
      <p style={type.serif(15, { height: 1.6 })}>{content.theme}</p>
      {input.question && (
        <p className={styles.about} style={type.plain(13, { height: 1.5 })}>
          {input.question}
        </p>
      )}
    </div>
  );
}

export const openSignViewer: OpenSignViewer = async (sign) => {
  await showPanelSheet(<SignInShort sign={sign} />, { screen: 'signPaper' });
};
