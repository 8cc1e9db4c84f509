import { useText } from '#l10n/use-text.tsx';
import type { TabName } from '#services/tabs.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import styles from './activity.module.css';
import { activityKinds } from './kinds.ts';
import type { MeTimelineKind } from './timeline.ts';

/** Says what is missing and leads to where it is made. */
export function ActivityEmptyPanel({ kind }: { readonly kind: MeTimelineKind | undefined }) {
  const { shell } = useServices();
  const text = useText();
  const type = useType();
  const { empty, icon } = (kind && activityKinds[kind]) ?? {};
  const target: TabName = empty ? 'shelf' : 'home';
  return (
    <div className={styles.empty} data-testid="me-empty">
      {icon && <Icon name={icon} size={64} stroke={0.5} />}
      {empty && <p style={type.plain(13, { height: 1.8 })}>{text(empty)}</p>}
      <Pressable
        className={styles.emptyAction}
        style={type.plain(14)}
        onTap={() => shell.goToTab(target)}
      >
        {text(empty ? 'daybookTitle' : 'castACard')} <ForwardChevron />
      </Pressable>
    </div>
  );
}
