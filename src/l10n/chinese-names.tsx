import { readsHan } from './language-traits.ts';
import { useText } from './use-text.tsx';
import { languageOfText } from './words/calendar-names.ts';

const hanRun = /(\p{Script=Han}+)/u;

/**
 * A text in which Chinese names may stand. Inside another language they are marked as Chinese, for
 * the voice that reads them and the right forms of their characters.
 */
export function ChineseNames({ children }: { readonly children: string }) {
  const language = languageOfText(useText());
  if (readsHan(language) || !hanRun.test(children)) return children;
  return children.split(hanRun).map((part, index) =>
    index % 2 === 0 ? (
      part
    ) : (
      <span key={index} lang="zh-Hans">
        {part}
      </span>
    ),
  );
}
