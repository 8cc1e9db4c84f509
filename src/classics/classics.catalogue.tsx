/*
 * A catalogue page of buttons that open the classics shelf and a few passages, for trying the
 * reader by hand.
 */
import { openClassicsReader } from '#services/classics-reader.ts';
import { openRoute } from '#services/routes.ts';
import { Samples } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';

/**
 * Anchors of different depth: a whole hexagram, one line of it, and numbered passages of other
 * books. Each is both the button's label and the place it opens.
 */
const passages = ['zhouyi.hex.11', 'zhouyi.hex.11.yao.1', 'liji.m01.3', 'lunheng.wushi.11'];

function ClassicsPage() {
  return (
    <SettingsPage title="Classics">
      <Samples title="The shelf, and places in the old texts">
        <Pressable onTap={() => void openRoute('classicsShelf', {})}>Shelf</Pressable>
        {passages.map((anchor) => (
          <Pressable key={anchor} onTap={() => void openClassicsReader(anchor, 'Classics')}>
            {anchor}
          </Pressable>
        ))}
      </Samples>
    </SettingsPage>
  );
}

export default {
  id: 'classics',
  title: 'Classics',
  Component: ClassicsPage,
} satisfies CataloguePage;
